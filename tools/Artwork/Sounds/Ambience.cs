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

    // Deep air, and now and then a whistle at a corner
    static Sound Wind(int side)
    {
        const double seconds = 14;
        var gust = Sound.Drift(0.5, 3, seconds);
        var turn = Sound.Drift(1, 4, seconds);
        return Air(seconds, 5, side).Filter(Pass.Low, t => 150 + 120 * gust(t)).Shape(t => 2.5 * (0.5 + 0.9 * gust(t)))
            .Add(Air(seconds, 6, side).Filter(Pass.Low, t => 500 + 500 * gust(t), 0.5).Shape(t => 0.3 + gust(t)))
            .Add(Air(seconds, 7, side).Filter(Pass.Band, t => 270 + 60 * turn(t), 14).Shape(t => 2.6 * Math.Pow(gust(t), 2)))
            .Add(Air(seconds, 8, side).Filter(Pass.Band, t => 560 + 160 * turn(t), 16).Shape(t => 1.5 * Math.Pow(gust(t), 2)))
            .Add(Air(seconds, 9, side).Filter(Pass.High, 1500).Filter(Pass.Low, 9000).Shape(t => 0.02 + 0.05 * Math.Pow(gust(t), 2)));
    }

    // The air between the trunks, and leaves that turn in it
    static Sound Leaves(double seconds, int side)
    {
        var gust = Sound.Drift(0.5, 13, seconds);
        return Air(seconds, 14, side).Filter(Pass.Band, 3000, 0.5).Shape(t => 0.06 + 0.08 * gust(t) * gust(t))
            .Add(Air(seconds, 15, side).Filter(Pass.Low, 420).Shape(t => 0.17 + 0.12 * gust(t)));
    }

    // Seven birds, each at a height of its own; one is near. No phrase comes twice within the loop, which itself is repeated often enough
    static Sound Birds(int side)
    {
        var sound = Sound.Loop(BirdTime);
        for (int bird = 0; bird < 7; bird++)
        {
            int phrase = 0;
            double gain = (bird == 2 ? 0.55 : 0.07 + 0.23 * Chance.At(bird, 1)) * Ear(Chance.At(bird, 2), side);
            for (double at = 3 * Chance.At(bird, 3); at < BirdTime - 2.4; at += 2.4 + 3.6 * Chance.At((int)(at * 10), bird, 4))
                sound.Add(Phrase(bird, phrase++), at, gain);
        }
        return sound;
    }

    // Notes that slide up or down and follow each other without a pause
    static Sound Phrase(int bird, int number)
    {
        int seed = 100 * number + bird, notes = 5 + (int)(11 * Chance.At(seed, 10));
        var phrase = Sound.Silence(notes * 0.15);
        double at = 0;
        for (int note = 0; note < notes; note++)
        {
            double length = 0.05 + 0.1 * Chance.At(note, seed, 11),
                from = (2500 + 650 * bird) * Math.Pow(2, 0.5 * (Chance.At(note, seed, 12) - 0.5)),
                slide = Chance.At(note, seed, 13) - 0.5;
            phrase.Add(Sound.Tone(length, t => from * Math.Pow(2, slide * t / length))
                .Shape(t => Math.Pow(Sound.Swell(t, 0, length), 0.7)), at, 0.5 + 0.5 * Chance.At(note, seed, 14));
            at += 0.9 * length;
        }
        return phrase;
    }

    // Grass in the sun: crickets here and there, now and then a bee
    static Sound Meadow(int side)
    {
        const double seconds = 16;
        var sound = Air(seconds, 80, side).Filter(Pass.Band, 2300, 0.5)
            .Shape(t => 0.03 + 0.03 * Chance.Smooth(t * 0.5, 0.5, 81, 8))
            .Add(Air(seconds, 85, side).Filter(Pass.Low, 380), 0, 0.09);
        for (int hopper = 0; hopper < 6; hopper++) Chirps(sound, hopper, 0.06 + 0.24 * Math.Pow(Chance.At(hopper, 86), 2), side);
        foreach (var (at, from) in new[] { (2.5, 0.0), (10.2, 1.0) })
            sound.Add(Sound.Tone(2.4, t => 205 + 14 * Math.Sin(t * 2.1) + 5 * Math.Sin(t * 17), Sound.Saw)
                .Filter(Pass.Band, 620, 1.2)
                .Shape(t => Math.Pow(Sound.Swell(t, 0, 2.4), 2) * Ear(Math.Abs(from - t / 2.4), side)), at, 0.035);
        return sound;
    }

    // Each chirp of a grasshopper is a little different, and for a third of the time it is silent
    static void Chirps(Sound meadow, int hopper, double gain, int side)
    {
        double pitch = 1850 + 130 * hopper, beats = 24 + 3 * hopper;
        gain *= Ear(Chance.At(hopper, 82), side);
        int chirp = 0;
        for (double at = 0.8 * Chance.At(hopper, 83); at < meadow.Seconds; at += 0.4 + 0.4 * Chance.At(chirp++, hopper, 84))
            if (Chance.Smooth(at * 0.4, hopper, 84) > 0.42)
                meadow.Add(Hopper(0.17 + 0.06 * Chance.At(chirp, hopper, 87), pitch, beats, 100 * hopper + chirp), at, gain);
    }

    static Sound Hopper(double seconds, double pitch, double beats, int seed) => Sound.Tone(seconds, _ => pitch)
        .Add(Sound.Tone(seconds, _ => 2 * pitch)).Add(Sound.Tone(seconds, _ => 3 * pitch), 0, 0.25)
        .Add(Sound.Noise(seconds, seed).Filter(Pass.Band, 2 * pitch, 6), 0, 0.8)
        .Shape(t => Sound.Swell(t, 0, seconds) * (0.5 - 0.5 * Math.Cos(t * beats * Math.Tau)));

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

    // Deep flames that flap, and twigs that crack
    static Sound Fire(int side)
    {
        const double seconds = 12;
        var flicker = Sound.Drift(7, 21, seconds);
        return Air(seconds, 22, side).Filter(Pass.Low, t => 170 + 120 * flicker(t)).Shape(t => 1.5 * (0.4 + 0.8 * flicker(t)))
            .Add(Air(seconds, 23, side).Filter(Pass.Band, 700), 0, 0.08)
            .Add(Air(seconds, 24, side).Filter(Pass.High, 2600).Filter(Pass.Low, 7000).Shape(t => 0.05 + 0.12 * flicker(t)))
            .Add(Crackle(seconds, 5, 420, side, isLoop: true).Filter(Pass.High, 900), 0, 1.1);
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

    // Lava heaves and trembles, and its bubbles burst with a slap
    static Sound Lava(int side)
    {
        const double seconds = 9;
        var heave = Sound.Drift(2, 41, seconds);
        var flutter = Sound.Drift(16, 44, seconds);
        var sound = Air(seconds, 42, side).Filter(Pass.Low, 200).Gain(0.9).Add(Air(seconds, 45, side).Filter(Pass.Low, 800), 0, 0.8)
            .Shape(t => (0.7 + heave(t)) * (0.4 + flutter(t)))
            .Add(Air(seconds, 43, side).Filter(Pass.High, 1200).Filter(Pass.Low, 7000).Shape(t => 0.05 + 0.09 * heave(t)))
            .Add(Crackle(seconds, 46, 110, side, isLoop: true), 0, 0.5);
        for (int i = 0; i < 34; i++)
        {
            double pitch = 130 + 300 * Chance.At(i, 15), length = 0.07 + 0.08 * Chance.At(i, 16),
                at = (i + Chance.At(i, 17)) / 34 * seconds, ear = Ear(Chance.At(i, 18), side);
            sound.Add(Sound.Tone(length, t => pitch * (1 + 0.26 * t / length)).Shape(t => Sound.Swell(t, 0, length)), at, 0.6 * ear)
                .Add(Sound.Burst(0.1, 200 + i, 45).Filter(Pass.Low, 700 + 1300 * Chance.At(i, 19)), at + length + 0.01, 2 * ear);
        }
        return sound;
    }

    // Air that trembles over dry land, and grasshoppers that answer each other
    static Sound Heat(int side)
    {
        const double seconds = 8;
        var sound = Air(seconds, 53, side).Filter(Pass.Band, 500).Gain(0.14)
            .Add(Air(seconds, 54, side).Filter(Pass.Band, 4200), 0, 0.06);
        for (int hopper = 0; hopper < 8; hopper++) Chirps(sound, hopper, 1, side);
        return sound;
    }

    // Wind over ice, which cracks in short runs
    static Sound Freezing(int side)
    {
        const double seconds = 9;
        var gust = Sound.Drift(1, 61, seconds);
        var sound = Air(seconds, 62, side).Filter(Pass.Low, t => 190 + 120 * gust(t)).Shape(t => 2 * (0.5 + 0.9 * gust(t)))
            .Add(Air(seconds, 63, side).Filter(Pass.Low, 900, 0.5).Shape(t => 0.5 * (0.3 + gust(t))))
            .Add(Air(seconds, 64, side).Filter(Pass.Band, t => 760 + 260 * gust(t), 12).Shape(t => 1.2 * (0.1 + Math.Pow(gust(t), 2))))
            .Add(Air(seconds, 65, side).Filter(Pass.High, 2500).Filter(Pass.Low, 9000).Shape(t => 0.02 + 0.05 * gust(t)));
        for (int run = 0; run < 7; run++)
        {
            double start = (run + 0.7 * Chance.At(run, 18)) / 7 * seconds, length = 0.25 + 0.5 * Chance.At(run, 19),
                gain = (0.15 + 0.35 * Chance.At(run, 20)) * Ear(Chance.At(run, 21), side);
            int cracks = 9 + (int)(15 * Chance.At(run, 22));
            for (int i = 0; i < cracks; i++)
                sound.Add(IceCrack(30 * run + i), start + length * Chance.At(i, run, 23), gain);
        }
        return sound;
    }

    static Sound IceCrack(int seed) => Sound.Burst(0.07, 900 + seed, 90 + 130 * Chance.At(seed, 24))
        .Filter(Pass.Band, 800 * Math.Pow(8, Chance.At(seed, 25))).Filter(Pass.High, 350)
        .Gain(0.25 + 1.4 * Math.Pow(Chance.At(seed, 26), 2));

    // Sawtooth waves of nearly the same pitch, which beat against each other, and the hiss of what the ray burns
    static Sound LaserRay(int side) => Sound.Tone(4, _ => 110, Sound.Saw, isLoop: true)
        .Add(Sound.Tone(4, _ => 110.75 + side * 0.5, Sound.Saw, isLoop: true))
        .Add(Sound.Tone(4, _ => 220.5, Sound.Saw, isLoop: true), 0, 0.4)
        .Filter(Pass.Low, t => 1100 + 600 * Math.Sin(t * 3 * Math.Tau), 1.6)
        .Add(Air(4, 71, side).Filter(Pass.High, 3000).Shape(t => 0.7 + 0.3 * Math.Sin(t * 17 * Math.Tau)), 0, 0.16);
}
