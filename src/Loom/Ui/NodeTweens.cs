using Loom.Motion;

namespace Loom.Ui;

/// <summary>
/// Tweens of nodes. Move, Scale and Fade start from the value that the node has when their turn comes, and end when it is disposed.
/// </summary>
public static class NodeTweens
{
    public static Tween Move(this Tweens tweens, UiNode node, Vector2 position, float duration) =>
        tweens.To(node, static n => n.Position, static (n, value) => n.Position = value, position, duration);

    public static Tween Scale(this Tweens tweens, UiNode node, float scale, float duration) =>
        tweens.To(node, static n => n.Scale, static (n, value) => n.Scale = value, scale, duration);

    public static Tween Fade(this Tweens tweens, UiNode node, float opacity, float duration) =>
        tweens.To(node, static n => n.Opacity, static (n, value) => n.Opacity = value, opacity, duration);

    /// <param name="strength">In units.</param>
    public static Tween Shake(this Tweens tweens, UiNode node, float strength, float duration, int swings = 8) =>
        tweens.Shake(node.Position, strength, duration, value => node.Position = value, swings);
}
