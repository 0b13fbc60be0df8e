using System.Globalization;
using Loom.Drawing;

namespace Artwork.Ground;

/// <summary>
/// Writes all files that the ground's shaders read: textures for the near and the far view, noise, and the palette as constants.
/// </summary>
public static class GroundSheets
{
    const int Columns = 8, Rows = 4, Near = GroundTextures.Size, Far = 128, Noise = 256, Mark = 8;

    // Flowers, shells and the like lie in a row below the kinds
    static readonly string[] rareMarks = ["flowerW", "flowerP", "mush", "shell", "star", "bone"];

    // In the far view the colour of a kind gets lighter and darker patches: kind, lighter, darker. The shader draws those of wide ground
    // that has nothing else on it, such as a dry sea, since a texture would be seen to repeat
    static readonly Dictionary<char, (char Light, char Dark)> patches =
        "opn nom yzx dxc bca BCA 5W4".Split(' ').ToDictionary(p => p[0], p => (p[1], p[2]));

    public static void Draw()
    {
        DrawNear().Save(Files.Assets("shaders", "ground.png"));
        DrawFar().Save(Files.Assets("shaders", "far.png"));
        DrawNoise().Save(Files.Assets("shaders", "noise.png"));
        File.WriteAllText(Files.Assets("shaders", "palette.glsl"), "// Written by tools/Artwork from its palette and its kinds of ground\n"
            + string.Concat(Palette.All.Select(Constant)) + string.Concat(GroundTextures.Kinds.Select(Kind))
            + Numbers("LEVEL", kind => kind.Level) + Numbers("LIFT", kind => kind.Lift) + Numbers("LAND", LandOf)
            + string.Concat(Enum.GetValues<GroundSort>().Select(Sort)) + FarPlants.Constants);
        File.WriteAllText(Files.Assets("shaders", "ground.json"), $"[\n{string.Join(",\n", GroundTextures.Kinds.Select(Row))}\n]\n");
    }

    static string Row(GroundKind kind) =>
        $"    {{\"name\": \"{kind.Name}\", \"sort\": \"{kind.Sort}\", \"land\": {LandOf(kind)}, "
        + $"\"isWild\": {Lower(kind.Land != GroundKind.Made)}, \"bed\": {kind.Bed}, "
        + $"\"hasMountains\": {Lower(kind.Level == GroundKind.Rock)}}}";

    static string Lower(bool value) => value ? "true" : "false";

    // The kind that gives the land its name, or else the first kind on it. Noise at borders compares these numbers (see ragged in
    // vote.glsl), so another number would change the borders of the land
    static int LandOf(GroundKind kind)
    {
        int named = Array.FindIndex(GroundTextures.Kinds, other => other.Name == kind.Land);
        return named >= 0 ? named : Array.FindIndex(GroundTextures.Kinds, other => other.Land == kind.Land);
    }

    // A bit mask of the kinds of this sort
    static string Sort(GroundSort sort) =>
        $"const int ALL_{Name(sort.ToString())} = {GroundTextures.Kinds.Select((kind, i) => kind.Sort == sort ? 1 << i : 0).Sum()};\n";

    // The index of a kind in GroundTextures.Kinds, which is also its place in the textures
    static string Kind(GroundKind kind, int index) => $"const int KIND_{Name(kind.Name)} = {index};\n";

    static string Name(string name) => name.ToUpperInvariant().Replace('-', '_');

    static string Numbers(string name, Func<GroundKind, int> number) =>
        $"const int {name}[{GroundTextures.Kinds.Length}] = int[]({string.Join(", ", GroundTextures.Kinds.Select(number))});\n";

    /// <summary>A texture for each kind of ground, in the order of <see cref="GroundTextures.Kinds"/>.</summary>
    public static Canvas DrawNear()
    {
        var sheet = new Canvas(Columns * Near, Rows * Near + Mark);
        var kinds = GroundTextures.Kinds;
        for (int i = 0; i < kinds.Length; i++) sheet.Stamp(GroundTextures.Draw(kinds[i].Letter), i % Columns * Near, i / Columns * Near);
        var motifs = Grid.Load("motifs.txt");
        for (int i = 0; i < rareMarks.Length; i++) sheet.Stamp(motifs[rareMarks[i]], (i + 1) * Mark, Rows * Near);
        return sheet;
    }

    static Canvas DrawFar()
    {
        var slots = GroundTextures.Kinds.Select(kind => kind.Sort == GroundSort.Lava ? Lava(kind.Letter) : Plain(kind.Letter)).ToList();
        var sheet = new Canvas(Columns * Far, Rows * Far + FarPlants.Sizes * FarPlants.Cell);
        for (int i = 0; i < slots.Count; i++) sheet.Stamp(slots[i], i % Columns * Far, i / Columns * Far);
        sheet.Stamp(FarPlants.Draw(), 0, Rows * Far);
        return sheet;
    }

    // The plates of the near view, half as large. They are bent by noise (domain warping), otherwise one would see how often they repeat
    static Canvas Lava(char kind)
    {
        var plates = GroundTextures.Draw(kind).Halved('K');
        int bent(int along, int x, int y, int seed) => (along + (int)(6 * Chance.Smooth(x / 16.0, y / 16.0, seed, 8))) % plates.Width;
        return new Canvas(Far, Far).Paint((x, y, _) => plates[bent(x, x, y, 15), bent(y, x, y, 16)]);
    }

    static Canvas Plain(char kind) => new Canvas(Far, Far).Paint((x, y, _) =>
    {
        char color = GroundTextures.Kinds.First(k => k.Letter == kind).Far;
        if (kind == 'b') return (y & 3) == 3 ? 'c' : (y & 3) == 0 && Chance.At(x / 5, y, 12) > .4 ? 'x' : color;     // furrows
        if (kind == 'R') return (y & 3) == 3 || ((x + (y >> 2) * 2) & 3) == 3 ? Pixel.Mix(color, 's', .55) : color;  // cobbles
        if (!patches.TryGetValue(color, out var other)) return color;
        // Half of the noise uses a lattice turned by 45 degrees, and both are bent (domain warping), otherwise rows would be visible
        double bent(int along, int seed) => along / 16.0 + 1.6 * Chance.Smooth(x / 16.0, y / 16.0, seed, 8);
        double across = bent(x, 13), down = bent(y, 14);
        double n = Chance.Smooth(across, down, 10, 8) * .45 + Chance.Smooth(across + down, across - down, 11, 8) * .4
            + Chance.Smooth(x / 3.2, y / 3.2, 12, 40) * .15;
        return n > .62 ? Pixel.Mix(color, other.Light, .24) : n < .38 ? Pixel.Mix(color, other.Dark, .22) : color;
    });

    static int Round(double value) => (int)Math.Floor(value + .5);

    static double Field(int x, int y, int cells, int seed) =>
        Chance.Smooth(x * cells / (double)Noise, y * cells / (double)Noise, seed, cells);

    /// <summary>The noise that bends borders and draws the ribs of mountains, from 0 to 1.</summary>
    /// <param name="way">0 for the bend in x, 1 for that in y.</param>
    public static double Bend(int x, int y, int way) => Field(x, y, 23, 70 + way);

    // Two noise pictures side by side, one texel per art pixel. Left: bend of borders in x and in y, shore, soil 3. Right: soil 1, soil 2,
    // grass blades, snow
    static Canvas DrawNoise() => new Canvas(Noise * 2, Noise).Paint((i, y, _) =>
    {
        int x = i % Noise;
        double field(int cells, int seed) => Field(x, y, cells, seed);
        // Rounds to few levels (quantisation), which makes a small file. The steps are not visible
        static byte level(double value) => (byte)Math.Clamp(Round(value * 42) * 6, 0, 255);
        // The extreme values are cut off, because single pixels would stand out
        double blades() => Math.Clamp(.5 + (field(64, 78) - .45) + (Chance.At(x >> 1, y / 3, 78) - .5) * .4, .25, .75);
        return i < Noise
            ? new(level(Bend(x, y, 0)), level(Bend(x, y, 1)), level(field(60, 77)), level(field(51, 64)))
            : new(level(field(51, 65)), level(field(51, 66)), level(blades()), level(field(51, 79)));
    });

    static string Constant(PaletteColor color)
    {
        static string part(byte value) => (value / 255.0).ToString("0.0000", CultureInfo.InvariantCulture);
        var (red, green, blue, _) = color.Color;
        return $"const vec3 {Name(color.Name)} = vec3({part(red)}, {part(green)}, {part(blue)});\n";
    }
}
