namespace Loom.Drawing;

/// <summary>
/// Where pictures are drawn, one frame after the other. All positions are screen pixels counted from the lower left corner; y grows upwards
/// here as everywhere in the game, and only hosts and picture files count it from the top.
/// </summary>
public interface ICanvas
{
    Vector2Int Size { get; }

    void Draw(Sprite sprite, Rect target, Color tint, bool flipped = false, Material? material = null);

    /// <summary>Draws a piece of a texture; <paramref name="source"/> counts from the texture's upper left.</summary>
    void Draw(Texture texture, Rect source, Rect target, Color tint);

    void Fill(Rect target, Color color);

    void Line(Vector2 start, Vector2 end, float width, Color color);

    /// <summary>Until the matching <see cref="PopClip"/> nothing is drawn outside this and all outer clips.</summary>
    void PushClip(Rect area);

    void PopClip();

    /// <summary>Until <see cref="EndShadows"/> all is shadow: where two overlap they don't add up, the darker one counts.</summary>
    void BeginShadows();

    void EndShadows();
}
