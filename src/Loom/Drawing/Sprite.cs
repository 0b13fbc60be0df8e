namespace Loom.Drawing;

/// <summary>The rims of a nine-patch in art pixels: corners keep their size, edges and middle are repeated or stretched.</summary>
public readonly record struct Border(int left, int bottom, int right, int top);

/// <summary>A piece of a texture. Its area counts from the texture's upper left, its pivot from its own lower left.</summary>
public sealed class Sprite(string name, Texture texture, RectInt area, Vector2 pivot = default, Border border = default)
{
    Sprite? part;

    /// <summary>All of a texture.</summary>
    public Sprite(Texture texture) : this(texture.Name, texture, new(0, 0, texture.Width, texture.Height)) { }

    public string Name => name;
    public Texture Texture => texture;
    public RectInt Area => area;
    public Vector2 Pivot => pivot;
    public Border Border => border;
    public Vector2Int Size => new(area.width, area.height);

    /// <summary>Whether it has a colour at this pixel, counted from its own lower left.</summary>
    public bool Covers(int x, int y) =>
        x >= 0 && y >= 0 && x < area.width && y < area.height
        && texture.Pixels[(area.x + x + (area.yMax - 1 - y) * texture.Width) * 4 + 3] > 0;

    /// <summary>Some of its rows, counted from below. The last piece that was asked for is kept.</summary>
    public Sprite Rows(int from, int count)
    {
        var rows = new RectInt(area.x, area.yMax - from - count, area.width, count);
        if (part is null || part.Area != rows) part = new(name, texture, rows, pivot - new Vector2(0, from));
        return part;
    }

    /// <summary>Some of its columns, counted from the left.</summary>
    public Sprite Columns(int from, int count) =>
        new(name, texture, new(area.x + from, area.y, count, area.height), pivot - new Vector2(from, 0));

    public override string ToString() => name;
}
