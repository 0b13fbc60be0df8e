namespace Artwork.Sounds;

/// <summary>What hands, tools and feet do: earth, water, leaves, wood, iron and ice.</summary>
static class ToolSounds
{
    public static readonly Recipe[] All =
    [
        new("TreeSpawn", 3, take => Sound.Silence(0.8).Add(Sound.Ring(0.3, 150 + 15 * take, 62, 13, 0.06))
            .Add(Creak(0.22, 300, 1 + take), 0.03, 0.3)
            .Add(Rustle(0.6, 2 + take, 2600), 0.08, 1.1), 0.5),
        new("BushSpawn", 3, take => Sound.Silence(0.5).Add(Sound.Ring(0.12, 220 + 20 * take, 130, 30), 0, 0.4)
            .Add(Rustle(0.42, 5 + take, 3400), 0.02), 0.4),
        new("BuildingConstruction", 2, take => Sound.Silence(1.5).Add(Hammer(take)).Add(Hammer(take + 1), 0.27, 0.85)
            .Add(Hammer(take + 2), 0.55)
            .Add(Creak(0.3, 240, 7 + take), 0.8, 0.2).Add(Hammer(take + 3), 1.08, 0.95), 0.6),
        new("Hammer", 4, Hammer, 0.5),
        new("Axe", 4, take => Sound.Silence(0.45).Add(Whoosh(0.12, 10 + take, 900, 1900), 0, 0.25)
            .Add(Log(0.3, 235 + take * 17, 11 + take), 0.09)
            .Add(Chips(12 + take, 7, 0.16), 0.11, 0.35), 0.6),
        new("TreeFall", 2, TreeFall, 0.9),
        new("Mow", 3, take => Sound.Silence(0.45).Add(Whoosh(0.24, 13 + take, 1900, 5600 - 500 * take), 0, 0.8)
            .Add(Rustle(0.32, 16 + take, 4600), 0.08, 0.7), 0.3),
        new("DigUp", 3, take => Sound.Silence(0.45).Add(Gravel(0.3, 15 + take, t => 480 + 1400 * t))
            .Add(Sound.Ring(0.2, 110, 190, 18, 0.1), 0.02, 0.3), 0.3),
        new("DigDown", 3, take => Sound.Silence(0.5).Add(Gravel(0.34, 20 + take, t => 950 - 1500 * t))
            .Add(Sound.Ring(0.3, 190, 88, 16), 0.06, 0.55), 0.3),
        new("Splash", 3, take => Splash(0.95, 17 + take), 0.5),
        new("Pour", 2, Pour, 0.4),
        new("Ice", 1, _ => Ice(), 0.8),
        new("Hit", 4, take => Sound.Silence(0.3).Add(Sound.Ring(0.22, 260 - 12 * take, 105, 24, 0.03), 0, 0.5)
            .Add(Sound.Burst(0.12, 30 + take, 42, 0.002)
            .Filter(Pass.Band, 800 + 160 * take, 0.6), 0, 2.6).Drive(1.4), 0.3),
        new("Blades", 4, take => Sound.Silence(0.75).Add(Blade(0.7, 1250 + 170 * take, 34 + take))
            .Add(Blade(0.4, 1720 - 110 * take, 38 + take), 0.03, 0.5)
            .Add(Sound.Ring(0.14, 240, 120, 26), 0, 0.6), 0.5),
        new("Arrow", 3, take => Sound.Silence(0.5).Add(Sound.String(0.3, 150 + 12 * take, 42 + take, 0.62, 0.975)
            .Shape(t => Math.Exp(-t * 11)), 0, 1.4)
            .Add(Whoosh(0.3, 45 + take, 1300, 3600), 0.03, 0.5), 0.4),
        new("Collapse", 2, Collapse, 0.9),
        new("Fall", 3, take => Sound.Silence(0.5).Add(Sound.Ring(0.3, 170 - 8 * take, 82, 15, 0.04), 0, 0.5)
            .Add(Sound.Burst(0.22, 60 + take, 18, 0.01).Filter(Pass.Band, 420, 0.5), 0, 2)
                .Add(Rustle(0.3, 63 + take, 1700), 0.02, 0.6), 0.3),
        new("Blessing", 1, _ => Charm([0, 2, 3, 5, 7, 8], 1), 1.4, 0.16),
        new("Curse", 1, _ => Charm([2, 0, -2, -3, -5], 2).Filter(Pass.Low, 1500)
            .Add(Sound.Tone(1.5, t => 92 + 3 * Math.Sin(t * 30)).Shape(t => Sound.Swell(t, 0, 1.4)), 0, 0.5), 1.4, 0.16),
        new("Haste", 1, _ => Whoosh(0.5, 70, 500, 3200).Add(Charm([3, 5, 7], 0.6), 0.08, 0.5), 0.5),
        new("Slowness", 1, _ => Whoosh(0.8, 71, 240, 900).Add(Charm([2, 0, -3], 1.5).Filter(Pass.Low, 1800), 0.05, 0.7), 0.7),
        new("Ignite", 2, take => Sound.Silence(1).Add(Whoosh(0.7, 80 + take, 260, 1100), 0, 1.4)
            .Add(Sound.Burst(0.5, 82 + take, 7, 0.05).Filter(Pass.Low, 500), 0.04)
            .Add(Ambience.Crackle(0.9, 84 + take, 22), 0.1, 0.5), 0.4),
        new("Plague", 2, take => Flies(76 + take), 0.4),
    ];

    /// <summary>A trunk or a beam that is struck.</summary>
    public static Sound Log(double seconds, double pitch, int seed) =>
        Sound.Body(seconds, pitch, (1, 1, 24), (1.56, 0.5, 34), (2.63, 0.5, 46), (4.2, 0.3, 70), (6.1, 0.2, 110))
            .Add(Sound.Burst(0.06, seed, 110).Filter(Pass.Low, 5200), 0, 0.9);

    // Iron on a wooden peg
    static Sound Hammer(int take) => Sound.Silence(0.34).Add(Log(0.3, 250 + take % 4 * 21, 50 + take))
        .Add(Sound.Body(0.2, 2150 + 130 * (take % 3), (1, 1, 38), (1.51, 0.6, 50), (2.3, 0.4, 70)), 0, 0.22);

    static Sound Blade(double seconds, double pitch, int seed) =>
        Sound.Body(seconds, pitch, (1, 0.8, 9), (1.483, 0.6, 10), (2.31, 0.8, 13), (3.17, 0.5, 16), (4.46, 0.4, 22),
            (6.05, 0.25, 30))
            .Add(Sound.Burst(0.07, seed, 60).Filter(Pass.High, 2800), 0, 0.8);

    /// <summary>Many leaves that brush past each other.</summary>
    public static Sound Rustle(double seconds, int seed, double pitch)
    {
        var sound = Sound.Silence(seconds);
        for (int i = 0; i < seconds * 110; i++)
        {
            double at = Chance.At(i, seed) * 0.9, length = 0.02 + 0.035 * Chance.At(i, seed, 3);
            sound.Add(Sound.Noise(length, seed * 100 + i).Shape(t => Sound.Swell(t, 0, length))
                .Filter(Pass.Band, pitch * (0.6 + 1.2 * Chance.At(i, seed, 1)), 1.1), at * seconds,
                Math.Sin(Math.Sqrt(at) * Math.PI) * (0.2 + Math.Pow(Chance.At(i, seed, 2), 2)));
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
        {
            double pitch = 600 + 2600 * Chance.At(i, seed);
            sound.Add(Sound.Burst(0.05, seed * 100 + i, 170).Filter(Pass.Band, pitch, 2.4)
                .Add(Sound.Ring(0.04, pitch, pitch * 0.97, 130), 0, 0.25),
                Math.Pow(Chance.At(i, seed, 1), 1.4) * seconds, 0.2 + 0.8 * Math.Pow(Chance.At(i, seed, 2), 2));
        }
        return sound;
    }

    static Sound Gravel(double seconds, int seed, Func<double, double> pitch) =>
        Sound.Noise(seconds, seed).Filter(Pass.Band, pitch, 0.8)
            .Shape(t => Sound.Swell(t, -0.05, seconds) * (0.35 + Chance.Smooth(t * 110, 0, seed)))
            .Add(Chips(seed + 1, 18, seconds * 0.8), 0, 0.6);

    /// <summary>Wood that sticks and slips.</summary>
    public static Sound Creak(double seconds, double pitch, int seed) =>
        Sound.Tone(seconds, t => 34 + 60 * Chance.Smooth(t * 9, 0, seed), p => p < 0.06 ? Math.Sin(p / 0.06 * Math.PI) : 0)
            .Throat((pitch, 9, 1), (pitch * 2.3, 12, 0.8), (pitch * 4.1, 10, 0.5)).Shape(t => Sound.Swell(t, 0, seconds)).Gain(3);

    static Sound TreeFall(int take) => Sound.Silence(2).Add(Creak(0.9, 310 - 40 * take, 18 + take), 0, 1.1)
        .Add(Chips(19 + take, 14, 0.5), 0.3, 0.35)
        .Add(Whoosh(0.6, 20 + take, 500, 1500), 0.5, 0.5).Add(Rustle(0.6, 27 + take, 2200), 0.55, 0.4)
        .Add(Sound.Ring(0.5, 130, 56, 9), 1.02, 0.7).Add(Log(0.4, 120, 24 + take), 1.02, 0.6)
            .Add(Sound.Burst(0.4, 21 + take, 16).Filter(Pass.Low, 900), 1.02, 0.9)
        .Add(Rustle(0.7, 22 + take, 2800), 1.03, 0.9);

    // Beams crack, walls come down, dust settles
    static Sound Collapse(int take)
    {
        var sound = Sound.Silence(1.7).Add(Creak(0.4, 260, 90 + take), 0, 0.8);
        for (int i = 0; i < 9; i++)
        {
            double at = 0.16 + 0.75 * Math.Pow(Chance.At(i, 91 + take), 1.2);
            sound.Add(Log(0.4, 140 + 230 * Chance.At(i, 92 + take), 900 + 20 * take + i), at, 0.4
                + 0.6 * Chance.At(i, 93 + take));
        }
        return sound.Add(Sound.Ring(0.6, 110, 52, 7), 0.3, 0.6)
            .Add(Sound.Burst(1.1, 94 + take, 4, 0.12).Filter(Pass.Low, t => 1600 - 900 * t), 0.25, 0.9)
            .Add(Chips(95 + take, 40, 1.1), 0.35, 0.5);
    }

    /// <summary>Air that a drop takes under the water: it sings higher while it closes.</summary>
    public static Sound Drop(double seconds, double from, double to) =>
        Sound.Tone(seconds, t => from + (to - from) * Math.Pow(t / seconds, 1.5))
            .Shape(t => Math.Min(1, t * 400) * Math.Pow(1 - t / seconds, 1.3));

    public static Sound Splash(double seconds, int seed)
    {
        var sound = Sound.Burst(seconds, seed, 7, 0.012).Filter(Pass.Low, t => 6200 * Math.Exp(-t * 4) + 700)
            .Add(Sound.Ring(0.25, 190, 75, 16), 0, 0.8);
        for (int i = 0; i < 34; i++)
        {
            double pitch = 450 + 1500 * Math.Pow(Chance.At(i, seed), 1.5);
            sound.Add(Drop(0.03 + 0.05 * Chance.At(i, seed, 2), pitch, pitch * 1.7), 0.06
                + Math.Pow(Chance.At(i, seed, 1), 1.3) * (seconds - 0.2), 0.24 * (1 - i / 40.0));
        }
        return sound;
    }

    static Sound Pour(int take)
    {
        var sound = Sound.Noise(1.1, 23 + take).Filter(Pass.Band, t => 900 + 500 * t, 0.9)
            .Shape(t => Math.Min(1, t * 9) * Math.Min(1, (1.1 - t) * 4)).Gain(0.3);
        for (int i = 0; i < 80; i++)
        {
            double pitch = 300 + 800 * Math.Pow(Chance.At(i, 24 + take), 1.6) + 3 * i;
            sound.Add(Drop(0.04 + 0.05 * Chance.At(i, 28 + take), pitch, pitch * 1.6), i * 0.0122
                + 0.01 * Chance.At(i, 26 + take), 0.12 + 0.3 * Chance.At(i, 30 + take));
        }
        return sound;
    }

    static Sound Ice()
    {
        var sound = Sound.Silence(0.9);
        for (int i = 0; i < 18; i++)
        {
            double at = Math.Pow(Chance.At(i, 27), 1.6) * 0.5;
            sound.Add(Sound.Burst(0.04, 300 + i, 190).Filter(Pass.High, 1800), at, 0.5)
                .Add(InterfaceSounds.Bell(0.36, InterfaceSounds.Note(8 + (int)(9 * Chance.At(i, 28))), 15), at, 0.22);
        }
        return sound.Add(Sound.Ring(0.3, 900, 260, 18, 0.03), 0, 0.5);
    }

    // Bells that follow each other while their light grows and fades
    static Sound Charm(int[] notes, double pace)
    {
        var sound = Sound.Silence(0.8 + notes.Length * 0.09 * pace);
        for (int i = 0; i < notes.Length; i++)
        {
            double pitch = InterfaceSounds.Note(notes[i]);
            sound.Add(InterfaceSounds.Tongue(0.8, pitch, 72 + i, 5), i * 0.08 * pace, 0.6)
                .Add(Sound.Tone(0.8, t => pitch * 2 * (1 + 0.004 * Math.Sin(t * 36)))
                    .Shape(t => Math.Pow(Sound.Swell(t, 0, 0.8), 2)), i * 0.08 * pace, 0.14);
        }
        return sound;
    }

    static Sound Flies(int seed)
    {
        var sound = Sound.Silence(1.2);
        for (int fly = 0; fly < 4; fly++)
        {
            int self = seed * 10 + fly;
            double pitch = 165 + 70 * Chance.At(fly, seed);
            sound.Add(Sound.Tone(1.2, t => pitch * (1 + 0.3 * Chance.Smooth(t * 5, 0, self)), Sound.Saw)
                .Filter(Pass.Band, 900 + 500 * fly, 1)
                .Shape(t => Math.Pow(Sound.Swell(t, 0, 1.2), 0.7) * Chance.Smooth(t * 6, 3, self)), 0, 0.6);
        }
        return sound;
    }
}
