namespace Artwork.Display;

/// <summary>
/// Shows the letters, the icons or the whole display as the player will see them, to judge them:
/// dotnet run --project tools/Artwork -- show letters|icons|parts|logo|hud FILE ZOOM
/// </summary>
public static class Showcase
{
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

    public static void Draw(string[] args)
    {
        var picture = args[0] switch
        {
            "letters" => Letters(),
            "icons" => Icons(),
            "parts" => Parts(),
            "hud" => Hud(),
            "logo" => new Canvas(280, 136).Paint((_, _, _) => '0').Stamp(Logo.Draw(), 12, 9),
            _ => throw new ArgumentException($"There is no showcase of {args[0]}"),
        };
        picture.Scaled(int.Parse(args[2])).Save(args[1]);
    }

    static Canvas Letters()
    {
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
        var sheet = new Canvas(columns * cell + 8, (icons.Length + columns - 1) / columns * cell + 8).Paint((_, _, _) => 'z');
        foreach (var (i, icon) in icons.Index())
        {
            var (x, y) = (4 + i % columns * cell, 4 + i / columns * cell);
            sheet.Stamp(Stretch(slot, cell - 1, cell - 1), x, y).Stamp(icon.Canvas, x + 1, y + 1);
        }
        return sheet;
    }

    // All that is no tool: patches at twice their size and a little more, signs as they are
    static Canvas Parts()
    {
        var sheet = new Canvas(470, 520).Paint((x, y, _) => y < 400 ? 'z' : 'o');
        int left = 4, top = 4, row = 0;
        foreach (var sprite in DisplaySheet.Collect().Sprites.Where(s => !s.Name.StartsWith("tool/")))
        {
            var picture = sprite.Border == default ? sprite.Canvas
                : Stretch(sprite, Math.Max(26, sprite.Canvas.Width + 8), Math.Max(18, sprite.Canvas.Height + 6));
            if (left + picture.Width > sheet.Width) (left, top, row) = (4, top + row + 4, 0);
            sheet.Stamp(picture, left, top);
            left += picture.Width + 4;
            row = Math.Max(row, picture.Height);
        }
        return sheet;
    }

    // The heads-up display with a window over it that has one of everything
    static Canvas Hud()
    {
        var sprites = DisplaySheet.Collect().Sprites.ToDictionary(s => s.Name);
        var grass = GroundTextures.Draw('G');
        var screen = new Canvas(640, 360).Paint((x, y, _) => grass[x % 64, y % 64]);
        void patch(string name, int x, int y, int w, int h) => screen.Shine(Stretch(sprites[name], w, h), x, y);
        void sign(string name, int x, int y) => screen.Stamp(sprites[name].Canvas, x - sprites[name].Canvas.Width / 2, y - sprites[name]
            .Canvas.Height / 2);
        void text(string line, int x, int y, char ink, char shade = '.') => Font.Write(line, (a, b) =>
        {
            if (shade != '.' && screen[x + a, y + b + 1] != ink) screen[x + a, y + b + 1] = shade;
            screen[x + a, y + b] = ink;
        });
        void button(string look, string line, int x, int y, int w, char ink)
        {
            patch(look, x, y, w, 22);
            text(line, x + (w - Font.Width(line)) / 2, y + 7 + (look.EndsWith("pressed") ? 1 : 0), ink);
        }

        // Tabs, panel and tools
        int left = 105, top = 283, at = left + 8;
        foreach (var (i, (icon, name)) in new[] { ("tab-land", "Landscape"), ("tab-life", "Creatures"), ("tab-nature", "Nature"),
            ("tab-boom", "Destruction"), ("tab-info", "Info") }.Index())
        {
            int width = Font.Width(name) + sprites[icon].Canvas.Width + 19;
            patch(i == 2 ? "tab-on" : i == 3 ? "tab-hovered" : "tab", at, top - (i == 2 ? 17 : 15), width, 24);
            sign(icon, at + 13, top - (i == 2 ? 7 : 6));
            text(name, at + 11 + sprites[icon].Canvas.Width, top - (i == 2 ? 10 : 8), i == 2 ? 'K' : 'z', i == 2 ? '.' : 'a');
            at += width + 3;
        }
        patch("panel", left, top, 430, 73);
        string[] tools = [.. sprites.Keys.Where(n => n.StartsWith("tool/"))];
        for (int i = 0; i < 26; i++)
        {
            var (x, y) = (left + 59 + i % 13 * 28, top + 9 + i / 13 * 28);
            patch(i == 3 ? "slot-on" : i == 5 ? "slot-hovered" : i == 18 ? "slot-off" : i > 22 ? "slot-empty" : "slot", x, y, 27, 27);
            if (i <= 22) sign(tools[i + 9], x + 13, y + 13);
            if (i == 18) sign("lock", x + 20, y + 19);
        }
        patch("slot", left + 8, top + 9, 44, 55);
        sign("brush", left + 30, top + 36);
        patch("panel", 8, 6, 66, 27);
        sign("coin", 21, 19);
        text("12 480", 33, 16, 'K');
        patch("tab", 606, 6, 27, 27);
        sign("menu", 619, 19);

        // A window with one of everything
        patch("window", 150, 40, 340, 222);
        patch("title", 250, 31, 140, 22);
        text("Worlds", 320 - Font.Width("Worlds") / 2, 38, 'z', 'a');
        patch("slot", 468, 48, 18, 18);
        sign("close", 477, 57);
        for (int i = 0; i < 3; i++)
        {
            patch("slot", 166 + i * 62, 62, 58, 58);
            patch(i == 1 ? "frame-hovered" : "frame", 166 + i * 62, 62, 58, 58);
            sign(i == 0 ? "worlds" : i == 1 ? "new-world" : "lock", 195 + i * 62, 91);
        }
        foreach (var (i, (look, ink)) in new[] { ("button", 'z'), ("button-hovered", 'z'), ("button-pressed", 'z'),
            ("button-off", 'z') }.Index()) button(look, "Load", 166 + i * 54, 128, 50, ink);
        foreach (var (i, look) in new[] { "button-good", "button-good-hovered", "button-good-pressed", "button-bad", "button-bad-hovered",
            "button-bad-pressed" }.Index()) button(look, "Save", 166 + i * 50, 156, 47, i > 2 ? 'W' : 'K');
        patch("bar", 166, 186, 100, 13);
        patch("bar-fill", 168, 188, 60, 9);
        sign("knob", 228, 192);
        foreach (var (i, fill) in new[] { "-red", "-yellow" }.Index())
        {
            patch("bar", 274 + i * 46, 187, 42, 9);
            patch("bar-fill" + fill, 276 + i * 46, 189, 20 + i * 5, 5);
        }
        patch("field", 166, 206, 100, 20);
        text("Rainbow island", 172, 212, 'K');
        patch("scroll", 470, 76, 9, 150);
        patch("thumb", 470, 90, 9, 40);
        patch("line", 166, 231, 300, 2);
        foreach (var (i, name) in new[] { "worlds", "new-world", "store", "gear", "language", "speaker" }.Index())
            sign(name, 174 + i * 18, 244);
        return screen;
    }

    static Canvas Stretch(AtlasSprite patch, int width, int height)
    {
        var (from, border) = (patch.Canvas, patch.Border);
        int place(int at, int size, int own, int near, int far) => at < near ? at : at >= size - far ? own - size + at : near
            + (at - near) % (own - near - far);
        return new Canvas(width, height).Paint((x, y, _) =>
            from[place(x, width, from.Width, border.L, border.R), place(y, height, from.Height, border.T, border.B)]);
    }
}
