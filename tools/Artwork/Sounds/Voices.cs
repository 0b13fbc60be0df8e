namespace Artwork.Sounds;

/// <summary>
/// The voices of animals and people. A voice is a row of pulses from the throat, rough or smooth, filtered by the shape of a mouth
/// (source-filter model). Each has several takes.
/// </summary>
static class Voices
{
    // The resonances of the mouth (formants) for the vowels ah, eh, ee, oh and oo
    static readonly (double Low, double Middle, double High)[] vowels =
        [(730, 1090, 2440), (530, 1840, 2480), (290, 2250, 3000), (560, 850, 2400), (320, 880, 2250)];

    public static readonly Recipe[] All =
    [
        new("Pig", 3, Pig, 0.4), new("Chicken", 3, Chicken, 0.4), new("Sheep", 3, Sheep, 0.5), new("Wolf", 2, Wolf, 2, 0.16),
        new("Bear", 2, Bear, 0.6),
        new("Growl", 5, Growl, 0.4),
        new("Human", 6, take => Human(take, new[] { 130, 205, 118, 230, 150, 290 }[take]), 0.4),
        new("Zombie", 3, Zombie, 0.7),
        new("AcidSlime", 2, Slime, 0.3),
        new("AncientCockroach", 2, Cockroach, 0.3),
        // A boat is pushed into the water
        new("FishingBoat", 1, _ => Sound.Silence(1.2).Add(ToolSounds.Stream(1.1, 13, 40), 0.05)
            .Add(Sound.Ring(0.4, 120, 60, 10), 0.02, 0.9).Add(ToolSounds.Knock(420, 14, 41), 0, 0.7)
            .Add(ToolSounds.Knock(560, 18, 42), 0.34, 0.4), ToolSounds.Near, ToolSounds.Dry),
        new("Warrior", 6, take => Human(7 + take, new[] { 112, 104, 126, 95, 118, 88 }[take]), 0.5),
    ];

    // Pulses of a throat: it opens softly and shuts with a snap, never quite in time and never quite as strong
    static Sound Throat(double seconds, Func<double, double> pitch, double roughness, int seed) =>
        Sound.Tone(seconds, t => pitch(t) * (1 + roughness * (Chance.Smooth(t * 90, 0, seed) - 0.5)),
        p => p < 0.6 ? 0.45 * Math.Sin(p / 0.6 * Math.PI) : -Math.Exp((0.6 - p) * 26))
            .Shape(t => 1 - roughness * 0.5 * Chance.Smooth(t * 70, 0, seed + 9));

    // Two short grunts, a snore and a grunt, or a grunt that ends high
    static Sound Pig(int take) => take switch
    {
        0 => Sound.Silence(0.6).Add(Grunt(0.17, 78, 70, 1)).Add(Grunt(0.2, 86, 66, 2), 0.3, 0.9),
        1 => Sound.Silence(0.7).Add(Snore(0.32, 3)).Add(Grunt(0.19, 92, 74, 4), 0.38, 0.8),
        _ => Sound.Silence(0.6).Add(Grunt(0.14, 95, 90, 5), 0, 0.8).Add(Grunt(0.3, 100, 235, 6), 0.19),
    };

    // A rough, deep throat, heard through the chest and the snout
    static Sound Grunt(double length, double from, double to, int seed) =>
        Throat(length, t => from + (to - from) * Math.Pow(t / length, 2), 0.7, seed)
            .Add(Sound.Noise(length, seed).Shape(t => 0.5 + Chance.Smooth(t * from, 0, seed)), 0, 0.25)
            .Throat((290, 2.5, 1), (560, 4, 0.7), (1150, 4, 0.7), (2150, 4, 0.9), (3300, 5, 0.4)).Filter(Pass.Low, 4500)
            .Shape(t => Math.Min(1, t * 60) * Math.Min(1, (length - t) * 14));

    // Air that flutters through the snout
    static Sound Snore(double length, int seed) => Sound.Noise(length, seed)
        .Shape(t => Math.Exp(-(t * (27 + 12 * t) + 0.2 * Chance.Smooth(t * 30, 0, seed)) % 1 * 3.5))
        .Throat((380, 2, 0.5), (1500, 3, 0.6), (2900, 4, 1.2)).Filter(Pass.Low, 5000).Shape(t => Sound.Swell(t, -0.04, length)).Gain(1.6);

    // Hoarse clucks: four alike, two before a long one, or five in a hurry
    static Sound Chicken(int take)
    {
        double[] clucks = take switch { 0 => [0.1, 0.1, 0.1, 0.1], 1 => [0.07, 0.08, 0.2], _ => [0.1, 0.1, 0.1, 0.1, 0.1] };
        var sound = Sound.Silence(1.2);
        double at = 0;
        for (int i = 0; i < clucks.Length; i++)
        {
            double length = clucks[i], top = 500 + 25 * take;
            sound.Add(Throat(length, t => top * (1 - t / length / 3), 0.7, 10 * take + i).Add(Sound.Noise(length, 10 * take + i), 0, 0.4)
                .Throat((640, 2, 0.3), (1250, 2.5, 1), (2300, 3, 0.85), (3600, 3, 0.65)).Filter(Pass.High, 800).Filter(Pass.Low, 5500)
                .Shape(t => Math.Min(1, t / 0.03) * Math.Min(1, 1.4 * (1 - t / length))), at, 0.8 + 0.2 * Chance.At(i, take, 1));
            at += length + 0.08 + 0.07 * Chance.At(i, take);
        }
        return sound;
    }

    // A deep throat that is heard mostly between 2 and 4 kHz, and trembles
    static Sound Sheep(int take)
    {
        double pitch = new[] { 150, 138, 205 }[take], length = new[] { 0.85, 1.05, 0.55 }[take], tremble = 7.4 + 0.9 * take;
        return Throat(length, t => pitch * (1.05 - 0.12 * t + 0.05 * Math.Sin(t * tremble * Math.Tau)), 0.06, take)
            .Add(Sound.Noise(length, take), 0, 0.07)
            .Throat((620 + 70 * take, 4, 0.4), (1350, 5, 0.4), (2350 + 150 * take, 5, 1.3), (3300 + 200 * take, 5, 1),
                (4900, 4, 0.3))
            .Filter(Pass.Low, 6000)
            .Shape(t => Math.Pow(Sound.Swell(t, -0.03, length), 0.5) * (0.78 + 0.22 * Math.Sin(t * tremble * Math.Tau)));
    }

    // Far over the hills, and another one answers
    static Sound Wolf(int take)
    {
        Sound howl(double length, double top)
        {
            double pitch(double t) => top * (0.52 + 0.48 * Math.Min(1, t / 0.45) - 0.22 * Math.Max(0, t - length * 0.62))
                * (1 + 0.008 * Math.Sin(t * 5.2 * Math.Tau) * Math.Min(1, t));
            return Throat(length, pitch, 0.07, take).Add(Sound.Noise(length, take), 0, 0.06)
                .Throat((560, 2, 1), (1050, 5, 0.5), (2500, 5, 0.15)).Filter(Pass.Low, 4000)
                .Add(Sound.Tone(length, pitch), 0, 0.2)
                .Shape(t => Math.Pow(Math.Min(1, t * 4), 2) * Math.Min(1, (length - t) * 1.6));
        }
        return take == 0 ? howl(2, 540) : Sound.Silence(2.9).Add(howl(1.7, 590))
            .Add(howl(1.9, 450).Filter(Pass.Low, 900), 0.9, 0.4);
    }

    // One long roar, or a short one before a deep one
    static Sound Bear(int take) => take == 0 ? Roar(1.15, 74, 7, 24)
        : Sound.Silence(1.3).Add(Roar(0.34, 98, 8, 31), 0, 0.8).Add(Roar(0.85, 64, 9, 22), 0.4);

    static Sound Roar(double seconds, double pitch, int seed, double rattle) =>
        Throat(seconds, t => pitch * (1.1 - 0.25 * t / seconds), 0.5, seed)
        .Add(Sound.Noise(seconds, seed), 0, 0.18).Throat((330, 2.5, 0.8), (560, 4, 0.6), (900, 4, 0.7), (1800, 4, 0.4), (3000, 4, 0.2))
        .Filter(Pass.Low, 3500)
        .Shape(t => Math.Min(1, t * 7) * Math.Min(1, (seconds - t) * 3)
            * (0.65 + 0.35 * Math.Sin(t * rattle * Math.Tau))).Gain(3).Drive(1);

    // A growl with a snap of the teeth, two short ones, a long one that opens, a bark, or one that rises and snaps
    static Sound Growl(int take)
    {
        Sound snap(int seed) => Sound.Burst(0.06, seed, 80).Filter(Pass.Band, 1300, 1).Filter(Pass.Low, 3000);
        return take switch
        {
            0 => Sound.Silence(0.55).Add(Roar(0.42, 105, 20, 33)).Add(snap(24), 0.3, 1),
            1 => Sound.Silence(0.55).Add(Roar(0.19, 140, 21, 45)).Add(Roar(0.27, 118, 22, 38), 0.21, 0.9).Add(snap(25), 0.17, 1.2),
            2 => Sound.Silence(0.65).Add(Roar(0.62, 88, 23, 22).Filter(Pass.Low, t => 900 + 3500 * t)),
            3 => Sound.Silence(0.45).Add(Roar(0.24, 155, 26, 40)).Add(snap(27), 0.02, 0.8),
            _ => Sound.Silence(0.6).Add(Roar(0.3, 96, 28, 28), 0, 0.7).Add(Roar(0.26, 128, 29, 36), 0.24).Add(snap(30), 0.46, 1.1),
        };
    }

    // Lips, teeth or tongue let go of the air, or it hisses past them. One syllable in six begins with its vowel
    static Sound Consonant(int kind, double size, int seed) => kind switch
    {
        0 => Sound.Silence(0.03).Add(Sound.Burst(0.02, seed, 170).Filter(Pass.Low, 1400 * size)),            // p
        1 => Sound.Silence(0.035).Add(Sound.Burst(0.03, seed, 130).Filter(Pass.Band, 3600 * size, 1)).Gain(0.5),                  // t
        2 => Sound.Silence(0.04).Add(Sound.Burst(0.035, seed, 110).Filter(Pass.Band, 1900 * size, 1.4)).Gain(0.9),     // k
        3 => Sound.Noise(0.06, seed).Throat((700 * size, 3, 0.7), (1500 * size, 3, 0.7), (2600 * size, 3, 0.5))
            .Shape(t => t / 0.06).Gain(0.3),                                                                           // h
        4 => Sound.Noise(0.09, seed).Filter(Pass.Band, 5600 * size, 2).Shape(t => Sound.Swell(t, 0, 0.1)).Gain(0.2), // s
        _ => Sound.Silence(0),
    };

    // Two or three syllables in no language: a question, a greeting, a grumble
    static Sound Human(int take, double pitch)
    {
        var sound = Sound.Silence(0.9);
        double at = 0, size = 0.92 + pitch / 1400;
        int syllables = 2 + (int)(Chance.At(take, 3) * 1.6);
        for (int i = 0; i < syllables; i++)
        {
            var consonant = Consonant((int)(Chance.At(i, take, 6) * 6), size, take * 10 + i);
            sound.Add(consonant, at, 0.6);
            at += consonant.Seconds;
            double length = i == syllables - 1 ? 0.25 : 0.14 + 0.04 * Chance.At(i, take, 1),
                rise = Chance.At(i, take, 2) * 0.5 - 0.2, onset = 0.05;
            var from = vowels[(int)(Chance.At(i, take, 4) * 5)];
            var to = vowels[(int)(Chance.At(i, take, 5) * 5)];
            double part(double t) => Math.Clamp((t - onset) / (length - onset), 0, 1);
            double glide(double low, double high, double t) =>
                (low + (high - low) * part(t)) * size * Math.Min(1, 0.6 + t / onset * 0.4);
            double melody(double t) => pitch * (1.12 - 0.06 * i + rise * t / length + 0.015 * Math.Sin(t * 36));
            Sound mouth(Func<double, double> formant, double sharpness) =>
                Throat(length, melody, 0.1, take + i).Add(Sound.Noise(length, take), 0, 0.03)
                    .Filter(Pass.Band, formant, sharpness);
            sound.Add(mouth(t => glide(from.Low, to.Low, t), 5).Add(mouth(t => glide(from.Middle, to.Middle, t), 8), 0, 0.8)
                .Add(mouth(t => glide(from.High, to.High, t), 9), 0, 0.45).Add(mouth(_ => 3500 * size, 8), 0, 0.2)
                .Shape(t => Math.Min(1, t / onset) * Math.Min(1, (length - t) * 14)), at, i == 0 ? 1 : 0.85);
            at += length - 0.015;
        }
        return sound;
    }

    // A groan, a breath before a moan, or two that answer each other
    static Sound Zombie(int take) => take switch
    {
        0 => Groan(1.4, 95, 82, 8),
        1 => Sound.Silence(1.15).Add(Sound.Noise(0.42, 10).Filter(Pass.Band, t => 700 + 1430 * t, 1.5)
            .Shape(t => Sound.Swell(t, 0, 0.42)), 0, 0.35).Add(Groan(0.65, 130, 74, 9), 0.45),
        _ => Sound.Silence(1.8).Add(Groan(0.6, 70, 112, 11), 0, 0.8).Add(Groan(1, 92, 55, 12), 0.7),
    };

    static Sound Groan(double seconds, double from, double to, int seed) =>
        Throat(seconds, t => (from + (to - from) * t / seconds) * (1 + 0.08 * Math.Sin(t * 4 + seed)), 0.7, seed)
        .Add(Sound.Noise(seconds, seed), 0, 0.28).Throat((340 + 20 * (seed % 4), 4, 1), (760 + 60 * (seed % 4), 5, 0.7), (2300, 4, 0.2))
        .Shape(t => Math.Min(1, t * 5) * Math.Min(1, (seconds - t) * 2.5) * (0.75 + 0.25 * Math.Sin(t * 13 * Math.Tau)));

    // Three quick bubbles, or two slow ones
    static Sound Slime(int take)
    {
        double smack = 0.45 - 0.2 * take;
        var sound = Sound.Noise(0.7, 9 + take).Filter(Pass.Band, t => 420 + 500 * take + 900 * Sound.Swell(t, 0, smack), 4)
            .Shape(t => 3 * Sound.Swell(t, 0, smack) + 1.6 * take * Sound.Swell(t, 0.36, 0.62));
        foreach (var (at, from, to) in new[] { new[] { (0.0, 130.0, 330.0), (0.15, 210, 520), (0.33, 160, 620) },
            [(0.04, 240, 150), (0.4, 110, 430)] }[take])
            sound.Add(ToolSounds.Drop(0.16 + 0.05 * take, from, to), at);
        return sound;
    }

    static Sound Cockroach(int take)
    {
        var sound = Sound.Silence(0.75);
        for (int i = 0; i < 26; i++)
            sound.Add(Sound.Burst(0.02, 500 + i, 330).Filter(Pass.Band, 3100 + 300 * take + 700 * Math.Sin(i), 4),
                i * 0.021 + (i > 10 + 4 * take ? 0.1 : 0), 0.6 + 0.4 * Chance.At(i, 30 + take));
        return sound;
    }
}
