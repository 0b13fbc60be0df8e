namespace Artwork.Display;

/// <summary>
/// Shows sprites on real ground, to judge them: dotnet run --project tools/Artwork -- look FILE ZOOM GROUNDS NAME...
/// GROUNDS are letters of the ground kinds (Gs5f is grass, sand, snow and forest soil); a NAME is how the sprites' names begin.
/// </summary>
public static class Preview
{
    const int Gap = 4, Width = 1500;

    public static void Draw(string[] args)
    {
        int zoom = int.Parse(args[1]);
        var all = WorldSheet.Collect().Sprites.Concat(FarSheet.Collect().Sprites.Select(s => s with { Name = "far/" + s.Name })).ToList();
        var sprites = args[3..].SelectMany(name => all.Where(s => s.Name.StartsWith(name, StringComparison.Ordinal))
            .OrderBy(s => s.Name.Length).ThenBy(s => s.Name, StringComparer.Ordinal)).ToList();
        int width = Math.Min(Width / zoom, sprites.Sum(s => s.Canvas.Width + Gap) + Gap);
        var rows = new List<List<AtlasSprite>> { new() };
        int x = Gap;
        foreach (var sprite in sprites)
        {
            if (x + sprite.Canvas.Width + Gap > width && rows[^1].Count > 0)
            {
                x = Gap;
                rows.Add([]);
            }
            rows[^1].Add(sprite);
            x += sprite.Canvas.Width + Gap;
        }
        int high = rows.Sum(r => r.Max(s => s.Canvas.Height) + Gap) + Gap;
        var picture = new Canvas(width, high * args[2].Length);
        for (int i = 0; i < args[2].Length; i++)
        {
            var ground = GroundTextures.Draw(args[2][i]);
            int top = i * high;
            for (int a = 0; a < width; a++)
                for (int b = top; b < top + high; b++)
                    picture[a, b] = ground[a % ground.Width, b % ground.Height] is { A: > 0 } color ? color : '2';
            int y = top + Gap;
            foreach (var row in rows)
            {
                int foot = y + row.Max(s => s.Canvas.Height);
                x = Gap;
                foreach (var sprite in row)
                {
                    picture.Shine(sprite.Canvas, x, foot - sprite.Canvas.Height);
                    x += sprite.Canvas.Width + Gap;
                }
                y = foot + Gap;
            }
        }
        picture.Scaled(zoom).Save(args[0]);
        Console.WriteLine($"{sprites.Count} sprites");
    }
}
