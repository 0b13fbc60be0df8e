/*
 * Compares drawing from a field of 100,000 trees with drawing from one that holds only those near
 * the middle. SetUp fills both fields from the same random places, and Run and Baseline make the
 * same Draw call on them. What the large field costs beyond the small one is therefore the price
 * of the trees far away.
 */
using System.Numerics;
using Loom;
using Loom.Drawing;
using Loom.Frames;

namespace Benchmarks.Cases;

/// <summary>
/// Culling: of a large map full of trees one screen is drawn. The baseline has only trees near that screen.
/// </summary>
sealed class SpriteFieldPicture() : Case("sprites: one screen of 100,000 things", 1)
{
    const int Size = 1024;

    /// <summary>
    /// Draws nothing, so only the work of the field itself is measured. Its size is all that it
    /// tells the field.
    /// </summary>
    sealed class Blind : ICanvas
    {
        public Vector2Int Size => new(1280, 720);
        public void Draw(Sprite sprite, Rect target, Color tint, bool flipped = false, Material? material = null) { }
        public void Draw(Texture texture, Rect source, Rect target, Color tint) { }
        public void Fill(Rect target, Color color) { }
        public void Line(Vector2 start, Vector2 end, float width, Color color) { }
        public void PushClip(Rect area) { }
        public void PopClip() { }
        public void BeginShadows() { }
        public void EndShadows() { }
    }

    readonly Blind canvas = new();
    readonly Vector2 center = new(Size / 2);
    SpriteField all = null!, seen = null!;

    public override void SetUp()
    {
        var tree = new Sprite("tree", new Texture("tree", 24, 24), new(0, 0, 24, 24), new(12, 0));
        all = new(new Clock(), [tree]);
        seen = new(new Clock(), [tree]);
        // The fixed seed gives the same wood each time, so that results can be compared.
        var chance = new Random(1);
        for (int i = 0; i < 100_000; i++)
        {
            var place = new Vector2(chance.Next(Size), chance.Next(Size));
            all.Add(place, tree);
            // The circle has about 7,854 of 1,048,576 tiles, so roughly 750 trees get into the
            // small field.
            if (Vector2.Distance(place, center) < 50) seen.Add(place, tree);
        }
    }

    public override void Run() => all.Draw(canvas, center, 16, blend: 0.5f);
    public override Action Baseline => () => seen.Draw(canvas, center, 16, blend: 0.5f);
}
