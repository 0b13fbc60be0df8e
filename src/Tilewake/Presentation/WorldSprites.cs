using Loom.Drawing;

namespace Tilewake.Presentation;

/// <summary>How one thing in the world looks at the moment.</summary>
public struct WorldSprite
{
    public Sprite? Sprite;

    /// <summary>Where its foot stands.</summary>
    public Vector2 Position;
    public Color Tint;
    public Material? Material;
    public bool IsFlipped;
    public float Scale;

    /// <summary>Art pixels that it is moved from its place, for shaking and hopping.</summary>
    public Vector2 Offset;

    internal int Next, Previous, Chunk;
}

/// <summary>All sprites of the world in one array, linked chunk by chunk, so that a picture asks only what it shows.</summary>
public sealed class WorldSprites
{
    const int ChunkSize = 16, None = -1;

    readonly Dictionary<int, int> firstOf = [];
    readonly Stack<int> free = new();
    WorldSprite[] sprites = new WorldSprite[256];
    int count;

    public int Count => count - free.Count;

    public ref WorldSprite this[int id] => ref sprites[id];

    public int Add(Vector2 position)
    {
        if (!free.TryPop(out int id))
        {
            if (count == sprites.Length) Array.Resize(ref sprites, count * 2);
            id = count++;
        }
        sprites[id] = new() { Position = position, Tint = Color.white, Scale = 1 };
        Enter(id, ChunkOf(position));
        return id;
    }

    public void Move(int id, Vector2 position)
    {
        sprites[id].Position = position;
        int chunk = ChunkOf(position);
        if (chunk == sprites[id].Chunk) return;
        Leave(id);
        Enter(id, chunk);
    }

    public void Remove(int id)
    {
        Leave(id);
        sprites[id] = default;
        free.Push(id);
    }

    static int ChunkOf(Vector2 position) => Key((int)MathF.Floor(position.X / ChunkSize), (int)MathF.Floor(position.Y / ChunkSize));
    static int Key(int x, int y) => (x & 0xffff) | y << 16;

    void Enter(int id, int chunk)
    {
        int next = firstOf.GetValueOrDefault(chunk, None);
        if (next != None) sprites[next].Previous = id;
        (sprites[id].Next, sprites[id].Previous, sprites[id].Chunk) = (next, None, chunk);
        firstOf[chunk] = id;
    }

    void Leave(int id)
    {
        var (next, previous, chunk) = (sprites[id].Next, sprites[id].Previous, sprites[id].Chunk);
        if (next != None) sprites[next].Previous = previous;
        if (previous != None) sprites[previous].Next = next;
        else if (next != None) firstOf[chunk] = next;
        else firstOf.Remove(chunk);
    }

    /// <summary>Appends all in the chunks that an area touches.</summary>
    public void Find(Rect area, List<int> found)
    {
        for (int y = (int)MathF.Floor(area.y / ChunkSize); y <= (int)MathF.Floor(area.yMax / ChunkSize); y++)
            for (int x = (int)MathF.Floor(area.x / ChunkSize); x <= (int)MathF.Floor(area.xMax / ChunkSize); x++)
                for (int id = firstOf.GetValueOrDefault(Key(x, y), None); id != None; id = sprites[id].Next) found.Add(id);
    }
}
