namespace Artwork.Display;

/// <summary>The name of the game in large letters of earth and grass over a wave.</summary>
public static class Logo
{
    const int Size = 4;

    public static Canvas Draw()
    {
        const string name = "Tilewake";
        int width = Font.Width(name) * Size + 8, height = 9 * Size + 14;
        var letters = new Canvas(width, height);
        Font.Write(name, (x, y) => letters.Fill(4 + x * Size, 4 + y * Size, Size, Size, Palette.Of('W')));

        var logo = new Canvas(width, height);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                if (letters[x, y].A == 0) continue;
                // Grass on top, then earth, then the sea that rises in the letters
                int depth = y - 4 + (x * 7 + x / 3 * 5) % 3;
                char color = depth < 7 ? 'p' : depth < 12 ? 'o' : depth < 18 ? 'x' : depth < 22 ? 'd' : depth < 23 ? '5' : '3';
                logo[x, y] = Palette.Of(letters[x, y - 1].A == 0 ? depth < 12 ? 'q' : 'z' : letters[x - 1, y].A == 0 ? (color == 'd' ? 'x' : color) : color);
            }
        return logo.Outlined().Outlined().Trimmed();
    }
}
