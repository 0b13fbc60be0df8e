namespace Artwork.Sounds;

/// <summary>
/// Those who live here. A voice is a row of pulses from the throat, rough or smooth, sent through the shape of a mouth. Nobody
/// always says the same.
/// </summary>
static class Voices
{
    // Where a mouth rings when it says ah, eh, ee, oh and oo
    static readonly (double Low, double Middle, double High)[] vowels =
        [(730, 1090, 2440), (530, 1840, 2480), (290, 2250, 3000), (560, 850, 2400), (320, 880, 2250)];

    public static readonly Recipe[] All =
    [
        new("Pig", 3, Pig, 0.4), new("Chicken", 3, Chicken, 0.4), new("Sheep", 3, Sheep, 0.5), new("Wolf", 2, Wolf, 2, 0.16),
        new("Bear", 2, Bear, 0.6),
        new("Growl", 3, Growl, 0.4),
        new("Human", 6, take => Human(take, new[] { 130, 205, 118, 230, 150, 290 }[take]), 0.4),
        new("Zombie", 3, Zombie, 0.7),
        new("AcidSlime", 2, Slime, 0.3),
        new("AncientCockroach", 2, Cockroach, 0.3),
        new("FishingBoat", 1, _ => Sound.Silence(1).Add(ToolSounds.Splash(0.8, 40), 0.06, 0.8)
            .Add(ToolSounds.Creak(0.5, 260, 41), 0.2, 0.5), 0.5),
        new("Warrior", 2, take => Human(7 + take, 112 - 8 * take), 0.5),
    ];

    // Pulses of a throat: it opens softly and shuts with a snap, never quite in time and never quite as strong
    static Sound Throat(double seconds, Func<double, double> pitch, double roughness, int seed) =>
        Sound.Tone(seconds, t => pitch(t) * (1 + roughness * (Chance.Smooth(t * 90, 0, seed) - 0.5)),
        p => p < 0.6 ? 0.45 * Math.Sin(p / 0.6 * Math.PI) : -Math.Exp((0.6 - p) * 26))
            .Shape(t => 1 - roughness * 0.5 * Chance.Smooth(t * 70, 0, seed + 9));

    static Sound Pig(int take)
    {
        var sound = Sound.Silence(0.85);
        double at = 0;
        foreach (double length in new[] { new[] { 0.16, 0.3 }, [0.12, 0.12, 0.22], [0.38] }[take])
        {
            sound.Add(Throat(length, t => 100 + 12 * take + 55 * Math.Sin(t / length * Math.PI), 0.9, take)
                .Add(Sound.Noise(length, take + 5), 0, 0.35)
                .Throat((480 + 30 * take, 3, 1), (1250, 5, 0.8), (2300, 5, 0.35), (3600, 5, 0.15))
                .Shape(t => Math.Pow(Sound.Swell(t, 0, length), 0.6) * (0.55 + 0.45 * Math.Sin(t * 31 * Math.Tau))), at);
            at += length + 0.05;
        }
        return sound;
    }

    static Sound Chicken(int take)
    {
        var sound = Sound.Silence(0.95);
        int calls = 2 + (take + 1) % 3;
        for (int i = 0; i < calls; i++)
        {
            bool isLast = i == calls - 1;
            double length = isLast ? 0.25 : 0.06 + 0.02 * Chance.At(i, take), top = isLast ? 900 + 40 * take : 620 + 50 * take;
            var call = Throat(length, t => top * (0.72 + 0.28 * Sound.Swell(t, -0.02, length)), 0.25, take + i)
                .Throat((1100, 3, 1), (2400, 4, 0.8), (3600, 4, 0.4), (5200, 4, 0.15))
                    .Shape(t => Math.Pow(Sound.Swell(t, 0, length), 0.7));
            sound.Add(call, i * 0.15 + 0.03 * Chance.At(i, take + 1), isLast ? 1 : 0.6);
        }
        return sound;
    }

    // The tremble is the sheep
    static Sound Sheep(int take)
    {
        double pitch = new[] { 300, 245, 380 }[take], length = new[] { 0.85, 1, 0.6 }[take], tremble = 8.2 + 0.5 * take;
        return Throat(length, t => pitch * (1.06 - 0.14 * t + 0.03 * Math.Sin(t * tremble * Math.Tau)), 0.2, take)
            .Add(Sound.Noise(length, take), 0, 0.1)
            .Throat((720, 4, 1), (1450, 5, 0.8), (2700, 5, 0.45), (3900, 5, 0.2))
            .Shape(t => Math.Pow(Sound.Swell(t, -0.03, length), 0.6) * (0.68 + 0.32 * Math.Sin(t * tremble * Math.Tau)));
    }

    // Far over the hills, and another one answers
    static Sound Wolf(int take)
    {
        Sound howl(double length, double top)
        {
            double pitch(double t) => top * (0.52 + 0.48 * Math.Min(1, t / 0.45) - 0.22 * Math.Max(0, t - length * 0.62)) 
                * (1 + 0.008 * Math.Sin(t * 5.2 * Math.Tau) * Math.Min(1, t));
            return Throat(length, pitch, 0.03, take).Throat((560, 2, 1), (1050, 5, 0.35), (2500, 5, 0.07))
                .Add(Sound.Tone(length, pitch), 0, 0.25)
                .Shape(t => Math.Pow(Math.Min(1, t * 4), 2) * Math.Min(1, (length - t) * 1.6));
        }
        return take == 0 ? howl(2, 540) : Sound.Silence(2.9).Add(howl(1.7, 590))
            .Add(howl(1.9, 450).Filter(Pass.Low, 900), 0.9, 0.4);
    }

    static Sound Bear(int take) => Roar(1.15, 74 - 6 * take, 7 + take, 24 + 3 * take);

    static Sound Roar(double seconds, double pitch, int seed, double rattle) =>
        Throat(seconds, t => pitch * (1.1 - 0.25 * t / seconds), 0.8, seed)
        .Add(Sound.Noise(seconds, seed), 0, 0.3).Throat((330, 2.5, 1), (820, 4, 0.7), (1700, 4, 0.25), (3000, 4, 0.1))
        .Shape(t => Math.Min(1, t * 7) * Math.Min(1, (seconds - t) * 3) 
            * (0.65 + 0.35 * Math.Sin(t * rattle * Math.Tau))).Gain(3).Drive(1);

    // Teeth and a snap
    static Sound Growl(int take) => Sound.Silence(0.55).Add(Roar(0.42, 105 + 14 * take, 20 + take, 33))
        .Add(Sound.Burst(0.05, 24 + take, 90).Filter(Pass.Band, 1700, 1), 0.3, 0.5);

    // Two or three syllables in no language: a question, a greeting, a grumble
    static Sound Human(int take, double pitch)
    {
        var sound = Sound.Silence(0.9);
        double at = 0, size = 0.92 + pitch / 1400;
        int syllables = 2 + (int)(Chance.At(take, 3) * 1.6);
        for (int i = 0; i < syllables; i++)
        {
            double length = i == syllables - 1 ? 0.25 : 0.14 + 0.04 * Chance.At(i, take, 1),
                rise = Chance.At(i, take, 2) * 0.5 - 0.2, onset = 0.05;
            var (from, to) = (vowels[(int)(Chance.At(i, take, 4) * 5)], vowels[(int)(Chance.At(i, take, 5) * 5)]);
            double part(double t) => Math.Clamp((t - onset) / (length - onset), 0, 1);
            double glide(double low, double high, double t) =>
                (low + (high - low) * part(t)) * size * Math.Min(1, 0.6 + t / onset * 0.4);
            double melody(double t) => pitch * (1.12 - 0.06 * i + rise * t / length + 0.015 * Math.Sin(t * 36));
            Sound mouth(Func<double, double> formant, double sharpness) =>
                Throat(length, melody, 0.06, take + i).Add(Sound.Noise(length, take), 0, 0.03)
                    .Filter(Pass.Band, formant, sharpness);
            sound.Add(mouth(t => glide(from.Low, to.Low, t), 5).Add(mouth(t => glide(from.Middle, to.Middle, t), 8), 0, 0.8)
                .Add(mouth(t => glide(from.High, to.High, t), 9), 0, 0.45).Add(mouth(_ => 3500 * size, 8), 0, 0.2)
                .Shape(t => Math.Min(1, t / onset) * Math.Min(1, (length - t) * 14)), at, i == 0 ? 1 : 0.85);
            at += length - 0.015;
        }
        return sound;
    }

    static Sound Zombie(int take) => Throat(1.4, t => (95 - 12 * take) * (1 + 0.14 * Math.Sin(t * 4 + take) - 0.22 * t), 0.7,
        take + 8)
        .Add(Sound.Noise(1.4, take + 8), 0, 0.28)
        .Throat((340 + 60 * take, 4, 1), (760 + 120 * take, 5, 0.7), (2300, 4, 0.2))
        .Shape(t => Math.Min(1, t * 5) * Math.Min(1, (1.4 - t) * 2) * (0.75 + 0.25 * Math.Sin(t * 13 * Math.Tau)));

    static Sound Slime(int take)
    {
        var sound = Sound.Noise(0.7, 9 + take).Filter(Pass.Band, t => 420 + 900 * Sound.Swell(t, 0, 0.45), 4)
            .Shape(t => 3 * Sound.Swell(t, 0, 0.45));
        foreach (var (at, from, to) in new[] { (0.0, 130.0, 330.0), (0.15 + 0.03 * take, 210, 520), (0.33, 160, 620) })
            sound.Add(ToolSounds.Drop(0.16, from, to), at);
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
