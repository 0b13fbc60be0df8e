/*
 * Draws one of four test sheets, chosen by the first argument, and saves it enlarged. The letters
 * go through Font.Write, icons and parts come from the sprites of DisplaySheet, and the logo from
 * Logo.Draw. Stretch fills nine-patches to a wanted size for both the icons and the parts.
 */
namespace Artwork.Display;

/// <summary>
/// Shows letters, icons, the other parts of the display or the logo on one sheet, to judge them:
/// dotnet run --project tools/Artwork -- show letters|icons|parts|logo FILE ZOOM
/// </summary>
public static class Showcase
{
    /// <summary>
    /// Font.Write shows "?" for a character without a glyph, so a missing letter stands out in
    /// these lines.
    /// </summary>
    static readonly string[] sentences =
    [
        "The quick brown fox jumps over the lazy dog. 0123456789 WORLD Wave AVATAR",
        "Zwölf Boxkämpfer jagen Viktor quer über den großen Sylter Deich. ÄÖÜẞ",
        "Voix ambiguë d’un cœur qui, au zéphyr, préfère les jattes de kiwis. ÉÈÀÇÊÎŒÔÙ",
        "El pingüino hizo kilómetros bajo exhaustiva lluvia. ¿Añoraba? ¡Sí! ÁÉÍÓÚÜÑ",
        "À noite, vovô vê o ímã cair no pé do pinguim queixoso. São João, ações ÃÕÂÊÔÇ",
        "Pchnąć w tę łódź jeża lub ośm skrzyń fig. ĄĆĘŁŃÓŚŹŻ Żółta",
        "Съешь же ещё этих мягких французских булок, да выпей чаю. Ёлка, Щука",
        "СЪЕШЬ ЖЕ ЕЩЁ ЭТИХ МЯГКИХ ФРАНЦУЗСКИХ БУЛОК, ДА ВЫПЕЙ ЧАЮ",
        "Жебракують філософи при ґанку церкви в Гадячі, ще й шатро їхнє п’яне знаємо.",
        "ЇЖАК, ЄНОТ І ҐАВА. Джміль, цирк, эхо, юла, Фея, Хмара",
        "12 480  $5.99  4,99 €  50% (a) [b] {c} «ja» „nein“ “yes” – — … +3 −2 5×5 #1",
        "@ & * = < > ← → ↑ ↓ • · ° № / \\ | ~ ^ _ £ © ® ™ ½ ✓ ★ ♥",
    ];

    /// <summary>
    /// The arguments are the kind, the file and the zoom. An unknown kind throws before any file is
    /// written.
    /// </summary>
    public static void Draw(string[] args)
    {
        var picture = args[0] switch
        {
            "letters" => Letters(),
            "icons" => Icons(),
            "parts" => Parts(),
            "logo" => new Canvas(280, 136).Paint((_, _, _) => '0').Stamp(Logo.Draw(), 12, 9),
            _ => throw new ArgumentException($"There is no showcase of {args[0]}"),
        };
        picture.Scaled(int.Parse(args[2])).Save(args[1]);
    }

    static Canvas Letters()
    {
        // A glyph has 12 rows, so 14 leaves two between the lines. Accents reach two rows above
        // the given position, hence the start at 6 for a margin of 4.
        const int line = 14;
        var sheet = new Canvas(470, sentences.Length * line + 8).Paint((_, _, _) => 'z');
        for (int i = 0; i < sentences.Length; i++) Font.Write(sentences[i], (x, y) => sheet[4 + x, 6 + i * line + y] = 'K');
        return sheet;
    }

    static Canvas Icons()
    {
        const int cell = 28, columns = 13;
        var sprites = DisplaySheet.Collect().Sprites;
        var icons = sprites.Where(s => s.Name.StartsWith("tool/")).ToArray();
        var slot = sprites.First(s => s.Name == "slot");
        // The number of rows is rounded up: 14 icons in 13 columns give (14 + 12) / 13 = 2.
        var sheet = new Canvas(columns * cell + 8, (icons.Length + columns - 1) / columns * cell + 8).Paint((_, _, _) => 'z');
        foreach (var (i, icon) in icons.Index())
        {
            int x = 4 + i % columns * cell, y = 4 + i / columns * cell;
            // A slot is one pixel smaller than its cell, which keeps neighbours apart.
            sheet.Stamp(Stretch(slot, cell - 1, cell - 1), x, y).Stamp(icon.Canvas, x + 1, y + 1);
        }
        return sheet;
    }

    // Everything except tools: nine-patches at more than twice their size, signs as they are
    static Canvas Parts()
    {
        var sheet = new Canvas(470, 520).Paint((x, y, _) => y < 400 ? 'z' : 'o');
        int left = 4, top = 4, row = 0;
        foreach (var sprite in DisplaySheet.Collect().Sprites.Where(s => !s.Name.StartsWith("tool/")))
        {
            // A sprite without a border is no nine-patch and keeps its size. A patch of 10 x 10
            // grows to 26 x 18, one of 24 x 24 to 32 x 30.
            var picture = sprite.Border == default ? sprite.Canvas
                : Stretch(sprite, Math.Max(26, sprite.Canvas.Width + 8), Math.Max(18, sprite.Canvas.Height + 6));
            if (left + picture.Width > sheet.Width)
            {
                left = 4;
                // The next row starts below the tallest picture of this one, so row must be reset
                // only after this step.
                top += row + 4;
                row = 0;
            }
            sheet.Stamp(picture, left, top);
            left += picture.Width + 4;
            row = Math.Max(row, picture.Height);
        }
        return sheet;
    }

    static Canvas Stretch(AtlasSprite patch, int width, int height)
    {
        var from = patch.Canvas;
        var border = patch.Border;
        // Maps a target position to one in the patch: both borders are copied, the middle repeats.
        // With size 20, own 8 and borders of 3, position 1 stays 1, 17 becomes 5, and 3 to 16
        // alternate between 3 and 4. The borders must leave at least one pixel of middle, or the
        // remainder divides by zero.
        int place(int at, int size, int own, int near, int far) => at < near ? at : at >= size - far ? own - size + at : near
            + (at - near) % (own - near - far);
        return new Canvas(width, height).Paint((x, y, _) =>
            from[place(x, width, from.Width, border.L, border.R), place(y, height, from.Height, border.T, border.B)]);
    }
}
