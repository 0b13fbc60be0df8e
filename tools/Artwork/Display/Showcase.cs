namespace Artwork.Display;

/// <summary>
/// Shows the letters, the icons or the whole display as the player will see them, to judge them:
/// dotnet run --project tools/Artwork -- show letters|icons|hud FILE ZOOM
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
}
