namespace Artwork.Sounds;

/// <summary>What hands and tools do: earth, water, leaves, wood and ice.</summary>
static class ToolSounds
{
    public static readonly (string, Func<Sound>)[] All =
    [
        ("TreeSpawn", () => Sound.Silence(0.8).Add(Sound.Ring(0.3, 170, 62, 13, 0.06)).Add(Creak(0.22, 300, 1), 0.03, 0.35)
            .Add(Rustle(0.6, 2, 2600), 0.08, 1.1)),
        ("BushSpawn", () => Sound.Silence(0.5).Add(Sound.Ring(0.12, 240, 130, 30), 0, 0.4).Add(Rustle(0.42, 3, 3400), 0.02)),
        ("BuildingConstruction", () => Sound.Silence(1.5).Add(Hammer(4)).Add(Hammer(5), 0.3, 0.9).Add(Hammer(6), 0.6)
            .Add(Creak(0.3, 240, 7), 0.82, 0.25).Add(Hammer(8), 1.12, 0.95)),
        ("Hammer", () => Hammer(9)),
        ("Axe", () => Sound.Silence(0.4).Add(Whoosh(0.12, 10, 900, 1900), 0, 0.4).Add(Wood(0.28, 210, 11), 0.1)
            .Add(Chips(12, 6, 0.12), 0.12, 0.4)),
        ("TreeFall", TreeFall),
        ("Mow", () => Sound.Silence(0.42).Add(Whoosh(0.3, 13, 2300, 5200)).Add(Rustle(0.3, 14, 4600), 0.1, 0.6)),
        ("DigUp", () => Sound.Silence(0.4).Add(Gravel(0.3, 15, t => 500 + 1500 * t))
            .Add(Sound.Tone(0.22, t => 80 + 260 * t).Shape(t => Sound.Swell(t, 0, 0.22)), 0.05, 0.25)),
        ("DigDown", () => Sound.Silence(0.42).Add(Gravel(0.34, 16, t => 1000 - 1700 * t)).Add(Sound.Ring(0.3, 150, 55, 14), 0.06, 0.9)),
        ("Splash", () => Splash(0.9, 17)),
        ("Pour", Pour),
        ("Plop", () => Sound.Silence(0.3).Add(Drop(0.14, 260, 900)).Add(Drop(0.09, 520, 1300), 0.12, 0.35)),
        ("Ice", Ice),
    ];

    public static Sound Wood(double seconds, double pitch, int seed) => Sound.Ring(seconds, pitch * 1.2, pitch, 26, 0.01)
        .Add(Sound.Ring(seconds, pitch * 2.7, pitch * 2.7, 48), 0, 0.5).Add(Sound.Ring(seconds, pitch * 4.9, pitch * 4.9, 80), 0, 0.3)
        .Add(Sound.Burst(seconds, seed, 130).Filter(Pass.Low, 4200), 0, 0.9);

    static Sound Hammer(int seed) => Sound.Silence(0.3).Add(Wood(0.28, 260 + seed % 3 * 18, seed))
        .Add(Sound.Ring(0.2, 2350, 2350, 42), 0, 0.25);

    /// <summary>Many leaves that brush past each other.</summary>
    public static Sound Rustle(double seconds, int seed, double pitch)
    {
        var sound = Sound.Silence(seconds);
        for (int i = 0; i < seconds * 70; i++)
        {
            double at = Chance.At(i, seed) * 0.9;
            sound.Add(Sound.Noise(0.05, seed * 100 + i).Shape(t => Sound.Swell(t, 0, 0.05))
                .Filter(Pass.Band, pitch * (0.7 + 0.7 * Chance.At(i, seed, 1)), 1.1), at * seconds,
                Math.Sin(Math.Sqrt(at) * Math.PI) * (0.3 + Chance.At(i, seed, 2)));
        }
        return sound;
    }

    public static Sound Whoosh(double seconds, int seed, double from, double to) =>
        Sound.Noise(seconds, seed).Filter(Pass.Band, t => from + (to - from) * Sound.Swell(t, 0, seconds), 1.6)
            .Shape(t => Math.Pow(Sound.Swell(t, 0, seconds), 1.6));

    /// <summary>Stones that tumble: each a short knock.</summary>
    public static Sound Chips(int seed, int count, double seconds)
    {
        var sound = Sound.Silence(seconds + 0.08);
        for (int i = 0; i < count; i++)
            sound.Add(Sound.Burst(0.05, seed * 100 + i, 150).Filter(Pass.Band, 700 + 2400 * Chance.At(i, seed), 2.2),
                Math.Pow(Chance.At(i, seed, 1), 1.4) * seconds, 0.3 + 0.7 * Chance.At(i, seed, 2));
        return sound;
    }

    static Sound Gravel(double seconds, int seed, Func<double, double> pitch) =>
        Sound.Noise(seconds, seed).Filter(Pass.Band, pitch, 0.8)
            .Shape(t => Sound.Swell(t, -0.05, seconds) * (0.5 + Chance.Smooth(t * 70, 0, seed)))
            .Add(Chips(seed + 1, 12, seconds * 0.7), 0, 0.5);

    // Wood that sticks and slips
    public static Sound Creak(double seconds, double pitch, int seed) =>
        Sound.Tone(seconds, t => 34 + 60 * Chance.Smooth(t * 9, 0, seed), p => p < 0.12 ? 1 : 0)
            .Throat((pitch, 9, 1), (pitch * 2.3, 12, 0.8), (pitch * 4.1, 10, 0.5)).Shape(t => Sound.Swell(t, 0, seconds));

    static Sound TreeFall() => Sound.Silence(1.7).Add(Creak(0.8, 330, 18), 0, 1.1).Add(Chips(19, 10, 0.5), 0.25, 0.35)
        .Add(Whoosh(0.6, 20, 500, 1500), 0.5, 0.5)
        .Add(Sound.Ring(0.5, 120, 46, 9), 1.02, 1.2).Add(Sound.Burst(0.4, 21, 16).Filter(Pass.Low, 900), 1.02, 0.9)
        .Add(Rustle(0.6, 22, 2800), 1.03, 0.9);

    /// <summary>Air that a drop takes under the water: it sings higher while it closes.</summary>
    public static Sound Drop(double seconds, double from, double to) =>
        Sound.Tone(seconds, t => from + (to - from) * Math.Pow(t / seconds, 1.5))
            .Shape(t => Math.Min(1, t * 400) * Math.Pow(1 - t / seconds, 1.3));

    public static Sound Splash(double seconds, int seed)
    {
        var sound = Sound.Burst(seconds, seed, 7, 0.012).Filter(Pass.Low, t => 5200 * Math.Exp(-t * 4) + 700)
            .Add(Sound.Ring(0.25, 190, 75, 16), 0, 0.8);
        for (int i = 0; i < 16; i++)
        {
            double pitch = 500 + 1100 * Chance.At(i, seed);
            sound.Add(Drop(0.07, pitch, pitch * 1.9), 0.08 + Math.Pow(Chance.At(i, seed, 1), 1.3) * (seconds - 0.2), 0.28 * (1 - i / 20.0));
        }
        return sound;
    }

    static Sound Pour()
    {
        var sound = Sound.Noise(1.1, 23).Filter(Pass.Band, t => 900 + 500 * t, 0.9)
            .Shape(t => Math.Min(1, t * 9) * Math.Min(1, (1.1 - t) * 4)).Gain(0.4);
        for (int i = 0; i < 46; i++)
        {
            double pitch = 330 + 620 * Chance.At(i, 24) + 6 * i;
            sound.Add(Drop(0.08, pitch, pitch * 1.7), i * 0.021 + 0.01 * Chance.At(i, 25), 0.2 + 0.3 * Chance.At(i, 26));
        }
        return sound;
    }

    static Sound Ice()
    {
        var sound = Sound.Silence(0.9);
        for (int i = 0; i < 14; i++)
        {
            double at = Math.Pow(Chance.At(i, 27), 1.6) * 0.5, pitch = 1500 + 2900 * Chance.At(i, 28);
            sound.Add(Sound.Burst(0.04, 300 + i, 190).Filter(Pass.High, 1800), at, 0.5).Add(InterfaceSounds.Bell(0.36, pitch, 15), at, 0.3);
        }
        return sound.Add(Sound.Ring(0.3, 900, 260, 18, 0.03), 0, 0.6);
    }
}
