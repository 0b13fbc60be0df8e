/*
 * Turns the letter drawings of two text files into canvases, kept in one static table, and serves
 * them in two ways. Load reads the drawn letters and derives more from them by sharing, turning
 * and adding marks. Width and Write measure text and report its dots to a callback, while Draw
 * packs the same glyphs into an image with a JSON file of their places. Every glyph canvas is 12
 * rows high, with the line under row 8, and the positions in all methods rest on that.
 */
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Artwork.Display;

/// <summary>
/// The game's own letters: capitals 7 high, small ones 5, two rows below the line, accents in two rows above. Latin and Cyrillic
/// share shapes.
/// </summary>
public static class Font
{
    // Rows of a capital letter, rows above it for accents, and rows below the line
    const int Line = 7, Above = 2, Below = 3;

    /// <summary>
    /// The first character of a pair takes the shape of the second, so the second must be drawn in
    /// the font files.
    /// </summary>
    static readonly string[] shared =
    [
        "АA", "ВB", "ЕE", "КK", "МM", "НH", "ОO", "РP", "СC", "ТT", "ХX", "ІI", "ЈJ", "аa", "еe", "оo", "рp", "сc", "уy", "хx", "іi",
        "јj", "‘'", "‚,", "´'", "−-", "\u00a0 ",
    ];

    // Rows of an accent, the lowest last. Build draws the cedilla and the ogonek
    static readonly Dictionary<char, string[]> accents = new()
    {
        ['´'] = [".#", "#."], ['`'] = ["#.", ".#"], ['^'] = [".#.", "#.#"], ['¨'] = ["#.#", "..."], ['~'] = [".#.#", "#.#."],
        ['˙'] = ["#", "."], ['˘'] = ["#.#", ".#."],
    };

    // Letter, the letter it is built from, its accent; "," is a cedilla and ";" an ogonek
    static readonly string[] built =
    [
        "ÁA´", "ÀA`", "ÂA^", "ÄA¨", "ÃA~", "ĄA;", "ÇC,", "ĆC´", "ÉE´", "ÈE`", "ÊE^", "ËE¨", "ĘE;", "ÍI´", "ÌI`", "ÎI^", "ÏI¨", "ÑN~",
        "ŃN´", "ÓO´", "ÒO`", "ÔO^", "ÖO¨", "ÕO~",
        "ŚS´", "ЙИ˘", "ÚU´", "ÙU`", "ÛU^", "ÜU¨", "ÝY´", "ŸY¨", "ŹZ´", "ŻZ˙", "ЁE¨", "ЇI¨",
        "áa´", "àa`", "âa^", "äa¨", "ãa~", "ąa;", "çc,", "ćc´", "ée´", "èe`", "êe^", "ëe¨", "ęe;", "íı´", "ìı`", "îı^", "ïı¨", "ñn~",
        "ńn´", "óo´", "òo`", "ôo^", "öo¨", "õo~",
        "śs´", "úu´", "ùu`", "ûu^", "üu¨", "ýy´", "ÿy¨", "źz´", "żz˙", "ёe¨", "їı¨",
    ];

    /// <summary>
    /// Static fields are set in the order of the text, and Load reads the three tables above, so
    /// this field must stay below them. The sorted order also makes Draw list the letters by
    /// character code.
    /// </summary>
    static readonly SortedDictionary<char, Canvas> glyphs = Load();

    /// <summary>
    /// Each letter brings one column of gap and the last gap is taken off: letters 5 and 3 wide
    /// give 6 + 4 - 1 = 9. Every character needs a glyph here.
    /// </summary>
    public static int Width(string text) => text.Sum(c => glyphs[c].Width + 1) - 1;

    /// <summary>
    /// Row 0 for the callback is the top of a capital, so accents arrive with y of -2 and -1, and
    /// tails below the line with 7 and more.
    /// </summary>
    public static void Write(string text, Action<int, int> dot)
    {
        int at = 0;
        foreach (char c in text)
        {
            var glyph = glyphs.GetValueOrDefault(c) ?? glyphs['?'];
            for (int y = 0; y < glyph.Height; y++)
                for (int x = 0; x < glyph.Width; x++)
                    if (glyph[x, y].A > 0) dot(at + x, y - Above);
            at += glyph.Width + 1;
        }
    }

    public static void Draw()
    {
        const int width = 256;
        int x = 1, y = 1, height = Above + Line + Below;
        var sheet = new Canvas(width, 128);
        var lines = new List<string>();
        foreach (var (letter, glyph) in glyphs)
        {
            // Only the painted pixels go on the sheet; the offset is written to the font file
            var picture = glyph.Trimmed(out int left, out int top);
            // A picture needs a clear column after it, otherwise a new row starts 13 lower. Nine
            // rows fit into the 128 of the sheet: the ninth starts at 105.
            if (x + picture.Width + 1 > width) (x, y) = (1, y + height + 1);
            sheet.Stamp(picture, x, y);
            var name = JsonEncodedText.Encode(letter.ToString(), JavaScriptEncoder.UnsafeRelaxedJsonEscaping);
            lines.Add($"{{\"char\":\"{name}\",\"x\":{x},\"y\":{y},\"width\":{picture.Width},\"height\":{picture.Height}"
                + $",\"offsetX\":{left},\"offsetY\":{Above + Line - top - picture.Height},\"advance\":{glyph.Width + 1}}}");
            x += picture.Width + 1;
        }
        sheet.Cut(0, 0, width, y + height + 1).Save(Files.Assets("sprites", "font.png"));
        File.WriteAllText(Files.Assets("sprites", "font.json"),
            $"{{\"lineHeight\":{height},\"baseline\":{Below},\"glyphs\":[\n{string.Join(",\n", lines)}\n]}}\n");
    }

    static SortedDictionary<char, Canvas> Load()
    {
        var found = new SortedDictionary<char, Canvas> { [' '] = new Canvas(3, Above + Line + Below) };
        foreach (string file in new[] { "font.txt", "font-more.txt" })
        {
            string[] letters = [];
            int row = 0;
            foreach (string line in Files.Lines(file))
            {
                // A row of a one-column letter can also start with "# ", so such lines count as
                // remarks only before the first "= " line of a file.
                if (line.StartsWith("# ") && letters.Length == 0 || line.Trim().Length == 0) continue;
                string[] parts = line.Trim().Split(' ');
                if (line.StartsWith("= "))
                {
                    letters = parts[1..];
                    row = 0;
                    continue;
                }
                for (int i = 0; i < letters.Length; i++)
                {
                    // The first row sets a letter's width. It lands on canvas row 2, which leaves
                    // the accent rows free.
                    if (row == 0) found[letters[i][0]] = new Canvas(parts[i].Length, Above + Line + Below);
                    for (int x = 0; x < parts[i].Length; x++)
                        if (parts[i][x] == '#') found[letters[i][0]][x, row + Above] = Palette.Of('W');
                }
                row++;
            }
        }
        // Both characters now hold the same canvas, so a change to one would show in the other;
        // the dotless ı is therefore made from a copy. It must exist before the accented letters,
        // since í and others are built on it.
        foreach (string pair in shared) found[pair[0]] = found[pair[1]];
        found['ı'] = found['i'].Copy().Fill(0, Above, 1, 2, Pixel.Clear);
        found['¿'] = Turned(found['?']);
        found['¡'] = Turned(found['!']);
        foreach (string letter in built) found[letter[0]] = Build(found[letter[1]], letter[2], char.IsUpper(letter[0]));
        return found;
    }

    /// <summary>
    /// Half a turn that also sinks the sign by two rows: row y goes to 12 - y, so rows 2 to 8
    /// become 10 to 4.
    /// </summary>
    static Canvas Turned(Canvas glyph)
    {
        var turned = new Canvas(glyph.Width, glyph.Height);
        for (int y = Above; y < Above + Line; y++)
            for (int x = 0; x < glyph.Width; x++) turned[glyph.Width - 1 - x, 2 * Above + Line + 1 - y] = glyph[x, y];
        return turned;
    }

    static Canvas Build(Canvas letter, char accent, bool isCapital)
    {
        if (accent is ',' or ';')
        {
            var below = letter.Copy();
            // On a letter 5 wide the cedilla takes column 2 twice, the ogonek column 3 and then 4.
            int foot = accent == ',' ? letter.Width / 2 : letter.Width - 2;
            below[foot, Above + Line] = below[foot + (accent == ',' ? 0 : 1), Above + Line + 1] = Palette.Of('W');
            return below;
        }
        string[] rows = accents[accent];
        // An accent may be wider than its letter: ı with ¨ becomes 3 wide, with the stem in the
        // middle.
        int width = Math.Max(letter.Width, rows[0].Length);
        var built = new Canvas(width, letter.Height).Stamp(letter, (width - letter.Width) / 2, 0);
        // With two accent rows, capitals get them in rows 0 and 1, small letters in 1 and 2, so
        // row 3 stays free above their top in row 4.
        int top = isCapital ? Above - rows.Length : Above + 1 - rows.Length;         // small letters leave room for a gap
        for (int y = 0; y < rows.Length; y++)
            for (int x = 0; x < rows[y].Length; x++)
                if (rows[y][x] == '#') built[(width - rows[y].Length + 1) / 2 + x, Math.Max(0, top + y)] = Palette.Of('W');
        return built;
    }
}
