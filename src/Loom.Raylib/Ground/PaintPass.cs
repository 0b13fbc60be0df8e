using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Loom.Raylib.Ground;

/// <summary>
/// One pass over the ground. A processor that stands in for a graphics card (software rendering) runs all branches of a shader for each
/// pixel, but most of the world is open sea, or land of one kind. So there is a shader for each of these that has no branches for anything
/// else.
/// </summary>
sealed class PaintPass : IDisposable
{
    readonly PaintShader[] shaders;           // the cheapest first; the last one can paint everything
    readonly List<Box>[] pieces;         // by shader

    public PaintPass(string name, string code, ReadOnlySpan<Contents> sorts, (string Name, Texture2D Texture)[] textures)
    {
        shaders = new PaintShader[sorts.Length];
        for (int i = 0; i < sorts.Length; i++) shaders[i] = new(name, code, sorts[i], textures);
        pieces = [.. shaders.Select(_ => new List<Box>())];
    }

    /// <summary>Whether nothing was added that is still to be painted.</summary>
    public bool IsEmpty => Array.TrueForAll(pieces, own => own.Count == 0);

    /// <summary>Takes a piece of the picture, to be painted by <see cref="Draw"/>.</summary>
    public void Add(Box piece, Contents contents)
    {
        int i = 0;
        while ((contents & ~shaders[i].Sort) != 0) i++;
        var own = pieces[i];
        // Pieces that lie side by side become one
        if (own.Count > 0 && own[^1] is var last && last.Right == piece.Left && last.Top == piece.Top && last.Bottom == piece.Bottom)
            own[^1] = last with { Right = piece.Right };
        else own.Add(piece);
    }

    /// <summary>Takes a piece that each shader paints, whatever is seen there.</summary>
    public void AddToAll(Box piece)
    {
        foreach (var own in pieces) own.Add(piece);
    }

    public void Prepare(Box painted, int width, int height, float scale, bool isFresh, double seconds)
    {
        foreach (var shader in shaders) shader.Prepare(painted, width, height, scale, isFresh, seconds);
    }

    /// <summary>Paints all pieces that were added.</summary>
    /// <param name="place">Says where in the target a piece lies.</param>
    public void Draw(Texture2D source, Func<Box, Rectangle> place)
    {
        for (int i = 0; i < shaders.Length; i++)
        {
            if (pieces[i].Count == 0) continue;
            shaders[i].Begin();
            foreach (var piece in pieces[i])
                DrawTexturePro(source, new Rectangle(0, 0, 1, 1), place(piece), Vector2.Zero, 0, Raylib_cs.Color.White);
            EndShaderMode();
            pieces[i].Clear();
        }
    }

    public void Dispose()
    {
        foreach (var shader in shaders) shader.Dispose();
    }
}
