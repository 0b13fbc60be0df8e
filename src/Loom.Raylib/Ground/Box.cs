namespace Loom.Raylib.Ground;

/// <summary>A piece of a picture, in pixels, or of the map, in tiles or cells. Right and bottom lie just outside.</summary>
readonly record struct Box(int Left, int Top, int Right, int Bottom)
{
    public int Width => Right - Left;
    public int Height => Bottom - Top;
    public bool IsEmpty => Right <= Left || Bottom <= Top;
    public long Area => (long)Width * Height;
    public Box Grow(int n) => new(Left - n, Top - n, Right + n, Bottom + n);
    public Box Clip(Box o) =>
        new(Math.Max(Left, o.Left), Math.Max(Top, o.Top), Math.Min(Right, o.Right), Math.Min(Bottom, o.Bottom));
    public Box Join(Box o) => IsEmpty ? o
        : new(Math.Min(Left, o.Left), Math.Min(Top, o.Top), Math.Max(Right, o.Right), Math.Max(Bottom, o.Bottom));
    public bool Holds(Box o) => o.Left >= Left && o.Top >= Top && o.Right <= Right && o.Bottom <= Bottom;
}
