namespace Artwork.Sounds;

/// <summary>
/// Loops for kinds of ground, weather and tools. Each is made twice, once for each ear: the large movements are the same, the details
/// differ.
/// </summary>
static class Ambience
{
    public static readonly Recipe[] All =
    [
        new("Sea", 2, Sea, 0.8, 0.05),
        new("Wind", 2, Wind, 1, 0.08),
        new("ForestBirds", 2, side => Birds(side).Add(Leaves(BirdTime, side)), 1.8, 0.12),
        new("Meadow", 2, Meadow, 0.6, 0.05),
        new("Fire", 2, Fire, 0.5, 0.05),
        new("Rain", 2, Rain, 0.6, 0.05),
        new("Lava", 2, Lava, 0.8, 0.08),
        new("Heat", 2, Heat, 0.5, 0.05),
        new("Freezing", 2, Freezing, 1.2, 0.12),
        new("LaserRay", 2, LaserRay, 0.3, 0.05),
    ];

    const double BirdTime = 26;

    static Sound Air(double seconds, int seed, int side) => Sound.Noise(seconds, seed + 1000 * side, isLoop: true);

    // Part of the sound is heard on both sides, the rest only on one
    static double Ear(double place, int side) => 0.35 + 0.65 * (side == 0 ? 1 - place : place);

    // Two rows of waves that do not keep step: each rush grows, breaks bright and runs back with the pebbles, seldom into silence
    static Sound Sea(int side)
    {
        const double seconds = 26;
        double wave(double t, int waves, double shift)
        {
            double round = t / seconds * Math.Tau;
            double turn = t / seconds * waves + shift + 0.14 * Math.Sin(round + shift * 9) + 0.07 * Math.Sin(2 * round + shift * 5);
            double strength = 0.45 + 0.55 * Chance.Smooth(turn, 0.5, 8 + waves, waves);
            return strength * Math.Pow(0.5 + 0.5 * Math.Sin(turn * Math.Tau + 0.7 * Math.Sin(turn * Math.Tau)), 1.7);
        }
        double rush(double t) => wave(t, 4, side * 0.02) + 0.7 * wave(t, 3, 0.4 + side * 0.03);
        var near = Air(seconds, 1, side).Filter(Pass.Low, t => 700 + 2000 * rush(t)).Shape(t => 0.42 + 0.6 * rush(t));
        var pebbles = Air(seconds, 3, side).Filter(Pass.Band, 4200, 0.7)
            .Shape(t => 0.14 * Math.Pow(rush(t - 0.9), 2) * (0.4 + Chance.Smooth(t * 60, 0, 7)));
        var far = Air(seconds, 2, side).Filter(Pass.Low, 380).Shape(t => 0.6 + 0.25 * wave(t, 3, 0.7));
        return near.Add(pebbles).Add(far, 0, 0.6).Filter(Pass.High, 70);
    }

    static Sound Wind(int side)
    {
        const double seconds = 14;
        var gust = Sound.Drift(0.5, 3, seconds);
        var whistle = Sound.Drift(1, 4, seconds);
        return Air(seconds, 5, side).Filter(Pass.Band, t => 240 + 420 * gust(t), 1.1).Shape(t => 0.3 + gust(t))
            .Add(Air(seconds, 6, side).Filter(Pass.Band, t => 650 + 480 * whistle(t), 7).Shape(t => 0.6 * Math.Pow(gust(t), 2)))
            .Filter(Pass.Low, t => 900 + 900 * gust(t)).Filter(Pass.Low, 2200)
            .Add(Air(seconds, 7, side).Filter(Pass.Low, 190).Shape(t => 0.5 + 0.7 * gust(t)));
    }

    // The air between the trunks, and leaves that turn in it
    static Sound Leaves(double seconds, int side)
    {
        var gust = Sound.Drift(0.5, 13, seconds);
        return Air(seconds, 14, side).Filter(Pass.Band, 3000, 0.5).Shape(t => 0.06 + 0.08 * gust(t) * gust(t))
            .Add(Air(seconds, 15, side).Filter(Pass.Low, 420).Shape(t => 0.17 + 0.12 * gust(t)));
    }

    // Six birds, each with a song and a tree of its own; most of them sing far away
    static Sound Birds(int side)
    {
        var sound = Sound.Loop(BirdTime);
        const double pause = 0.5;
        int songs = (int)(BirdTime / pause);
        for (int i = 0; i < songs; i++)
        {
            int bird = (int)(Chance.At(i, 1) * 6), calls = new[] { 2, 6, 1, 3, 2, 4 }[bird];
            double at = (i + Chance.At(i, 2)) * pause, gain = 0.1 + 0.55 * Math.Pow(Chance.At(i, 3), 5),
                pitch = 1 + 0.08 * Chance.At(i, 4);
            gain *= Ear(Chance.At(bird, 5), side);
            for (int call = 0; call < calls; call++)
                sound.Add(bird switch
                {
                    0 => Chirp(0.16, 3900 * pitch, 2900 * pitch, 0),                                  // two falling notes
                    1 => Chirp(0.05, 3100 * pitch + call * 170, 4300 * pitch, 0),                     // a quick ladder
                    2 => Chirp(0.7, 2600 * pitch, 2850 * pitch, 26),                                  // a trill
                    3 => Chirp(0.11, 2200 * pitch, (call == 2 ? 1700 : 2600) * pitch, 0),             // up, up, down
                    4 => Chirp(0.3, (call == 0 ? 830 : 660) * pitch, (call == 0 ? 820 : 655) * pitch, 0), // far away: cu-coo
                    _ => Chirp(0.07, 5200 * pitch, 4400 * pitch, 0),                                  // a tit at its work
                }, at + call * new[] { 0.21, 0.075, 0, 0.19, 0.42, 0.13 }[bird], gain * (bird == 4 ? 0.35 : 1));
        }
        return sound;
    }

    static Sound Chirp(double seconds, double from, double to, double trill)
    {
        double pitch(double t) => (from + (to - from) * t / seconds) * (1 + 0.05 * Chance.Smooth(t * 55, from))
            + (trill > 0 ? 260 * Math.Sin(t * trill * Math.Tau) : 0);
        return Sound.Tone(seconds, pitch).Add(Sound.Tone(seconds, t => 2 * pitch(t)), 0, 0.12)
            .Shape(t => Math.Pow(Sound.Swell(t, 0, seconds), 0.8));
    }

    // Grass in the sun: crickets here and there, now and then a bee
    static Sound Meadow(int side)
    {
        const double seconds = 16;
        var sound = Air(seconds, 80, side).Filter(Pass.Band, 2300, 0.5)
            .Shape(t => 0.03 + 0.03 * Chance.Smooth(t * 0.5, 0.5, 81, 8))
            .Add(Air(seconds, 85, side).Filter(Pass.Low, 380), 0, 0.09);
        for (int cricket = 0; cricket < 9; cricket++)
        {
            double pitch = 3900 + 310 * cricket, pace = 0.42 + 0.05 * cricket, ear = Ear(Chance.At(cricket, 82), side);
            for (double at = Chance.At(cricket, 83); at < seconds; at += pace * (1 + 0.2 * Chance.At((int)(at * 10), cricket)))
            {
                if (Chance.Smooth(at * 0.4, cricket, 84) < 0.45) continue;
                for (int scrape = 0; scrape < 3; scrape++)
                    sound.Add(Sound.Tone(0.022, _ => pitch).Shape(t => Sound.Swell(t, 0, 0.022)), at + scrape * 0.036,
                        (0.04 + 0.07 * Chance.At(cricket, 86)) * ear);
            }
        }
        foreach (var (at, from) in new[] { (2.5, 0.0), (10.2, 1.0) })
            sound.Add(Sound.Tone(2.4, t => 205 + 14 * Math.Sin(t * 2.1) + 5 * Math.Sin(t * 17), Sound.Saw)
                .Filter(Pass.Band, 620, 1.2)
                .Shape(t => Math.Pow(Sound.Swell(t, 0, 2.4), 2) * Ear(Math.Abs(from - t / 2.4), side)), at, 0.035);
        return sound;
    }

    /// <summary>Twigs that crack, most of them small.</summary>
    public static Sound Crackle(double seconds, int seed, int count, int side = 0, bool isLoop = false)
    {
        var sound = isLoop ? Sound.Loop(seconds) : Sound.Silence(seconds);
        for (int i = 0; i < count; i++)
        {
            double group = Math.Floor(Chance.At(i, seed) * seconds * 2.4) / 2.4, size = Math.Pow(Chance.At(i, seed + 1), 4);
            sound.Add(Sound.Burst(0.03, 100 + i, 260 - 130 * size).Filter(Pass.Band, 1200 + 4200 * Chance.At(i, seed + 2), 1.3),
                group + Chance.At(i, seed + 3) * 0.3, (0.25 + 1.6 * size) * Ear(Chance.At(i, seed + 4), side));
        }
        return sound;
    }

    static Sound Fire(int side)
    {
        const double seconds = 9;
        var flicker = Sound.Drift(6, 21, seconds);
        return Air(seconds, 22, side).Filter(Pass.Low, t => 240 + 260 * flicker(t)).Shape(t => 0.6 + 0.7 * flicker(t)).Gain(1.3)
            .Add(Air(seconds, 23, side).Filter(Pass.Band, 2600, 0.6).Shape(t => 0.04 + 0.09 * flicker(t)))
            .Add(Crackle(seconds, 5, 190, side, isLoop: true), 0, 0.8);
    }

    static Sound Rain(int side)
    {
        const double seconds = 9;
        var gust = Sound.Drift(1, 33, seconds);
        var sound = Air(seconds, 31, side).Filter(Pass.High, 1300).Filter(Pass.Low, 7500).Shape(t => 0.26 + 0.1 * gust(t))
            .Add(Air(seconds, 32, side).Filter(Pass.Band, 500, 0.6), 0, 0.16);
        // Drops on leaves and in puddles, near enough to be heard one by one
        for (int i = 0; i < 900; i++)
        {
            double pitch = 800 + 3600 * Math.Pow(Chance.At(i, 11), 2);
            sound.Add(Sound.Ring(0.03, pitch * 0.8, pitch * 1.15, 150, 0.01), Chance.At(i, 12) * seconds,
                (0.05 + 0.4 * Math.Pow(Chance.At(i, 13), 6)) * Ear(Chance.At(i, 14), side));
        }
        return sound;
    }

    static Sound Lava(int side)
    {
        const double seconds = 9;
        var heave = Sound.Drift(2, 41, seconds);
        var sound = Air(seconds, 42, side).Filter(Pass.Low, 130, 1.2).Shape(t => 1.4 + heave(t))
            .Add(Air(seconds, 43, side).Filter(Pass.Band, 1900, 0.6).Shape(t => 0.04 + 0.05 * heave(t)));
        for (int i = 0; i < 42; i++)
        {
            double pitch = 70 + 150 * Chance.At(i, 15), size = (0.3 + 0.7 * Chance.At(i, 16)) * Ear(Chance.At(i, 18), side);
            sound.Add(Sound.Tone(0.16, t => pitch * (1 + t * 9)).Shape(t => Sound.Swell(t, 0, 0.16))
                .Add(Sound.Burst(0.04, 200 + i, 90).Filter(Pass.Band, 700, 1), 0.13, 0.5), (i + Chance.At(i, 17)) / 42 * seconds,
                    size);
        }
        return sound;
    }

    // Air that trembles over dry land, and cicadas: each clicks so fast that it sings, and they take turns
    static Sound Heat(int side)
    {
        const double seconds = 8;
        var swell = Sound.Drift(1, 51, seconds);
        var sound = Air(seconds, 53, side).Filter(Pass.Band, t => 420 + 160 * swell(t), 2).Gain(0.4);
        for (int cicada = 0; cicada < 5; cicada++)
        {
            int pace = 150 + 23 * cicada;
            var turn = Sound.Drift(0.5, 54 + cicada, seconds);
            sound.Add(Sound.Tone(seconds, _ => pace, p => p < 0.12 ? 1 - p / 0.06 : 0, isLoop: true)
                .Add(Air(seconds, 60 + cicada, side), 0, 0.12)
                .Filter(Pass.Band, 3600 + 640 * cicada, 9)
                .Shape(t => 0.08 + turn(t) * turn(t)), 0, 2.4 * Ear(Chance.At(cicada, 59), side));
        }
        return sound;
    }

    // A thin wind, and crystals that grow
    static Sound Freezing(int side)
    {
        const double seconds = 9;
        var gust = Sound.Drift(1, 61, seconds);
        var sound = Air(seconds, 62, side).Filter(Pass.Band, t => 900 + 900 * gust(t), 4).Shape(t => 0.2 + 0.7 * gust(t));
        for (int i = 0; i < 60; i++)
            sound.Add(InterfaceSounds.Bell(0.35, InterfaceSounds.Note(10 + (int)(7 * Chance.At(i, 18))), 13),
                Chance.At(i, 19) * seconds, (0.03 + 0.12 * Math.Pow(Chance.At(i, 20), 2)) * Ear(Chance.At(i, 21), side));
        return sound;
    }

    // Saws that beat against each other, and the hiss of what they burn
    static Sound LaserRay(int side) => Sound.Tone(4, _ => 110, Sound.Saw, isLoop: true)
        .Add(Sound.Tone(4, _ => 110.75 + side * 0.5, Sound.Saw, isLoop: true))
        .Add(Sound.Tone(4, _ => 220.5, Sound.Saw, isLoop: true), 0, 0.4)
        .Filter(Pass.Low, t => 1100 + 600 * Math.Sin(t * 3 * Math.Tau), 1.6)
        .Add(Air(4, 71, side).Filter(Pass.High, 3000).Shape(t => 0.7 + 0.3 * Math.Sin(t * 17 * Math.Tau)), 0, 0.16);
}
