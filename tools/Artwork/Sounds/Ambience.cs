namespace Artwork.Sounds;

/// <summary>Loops: the land and what lies or falls on it.</summary>
static class Ambience
{
    public static readonly (string, Func<Sound>)[] All =
    [
        ("Ambience", () => Sound.Loop(20).Add(Sea(20)).Add(Wind(20), 0, 0.55).Add(Birds(20), 0, 0.16)),
        ("Sea", () => Sea(8)),
        ("Wind", () => Wind(8)),
        ("ForestBirds", () => Birds(12).Add(Leaves(12), 0, 0.5)),
        ("Fire", Fire),
        ("Rain", Rain),
        ("Lava", Lava),
        ("Heat", Heat),
        ("Freezing", Freezing),
        ("LaserRay", LaserRay),
    ];

    // Waves come every four seconds: a rush that grows, breaks bright and runs back
    static Sound Sea(double seconds)
    {
        double wave(double t, double shift)
        {
            double turn = (t / 4 + shift) * Math.Tau;
            return Math.Pow(0.5 + 0.5 * Math.Sin(turn + 0.7 * Math.Sin(turn)), 2.2);
        }
        var near = Sound.Noise(seconds, 1, isLoop: true).Filter(Pass.Low, t => 500 + 2400 * wave(t, 0)).Shape(t => 0.12 + wave(t, 0));
        var far = Sound.Noise(seconds, 2, isLoop: true).Filter(Pass.Low, 420).Shape(t => 0.7 + 0.3 * wave(t, 0.45));
        return near.Add(far, 0, 1.1).Filter(Pass.High, 70);
    }

    static Sound Wind(double seconds)
    {
        var gust = Sound.Drift(0.5, 3, seconds);
        var whistle = Sound.Drift(1, 4, seconds);
        var air = Sound.Noise(seconds, 5, isLoop: true).Filter(Pass.Band, t => 260 + 420 * gust(t), 1.4).Shape(t => 0.35 + gust(t));
        return air.Add(Sound.Noise(seconds, 6, isLoop: true).Filter(Pass.Band, t => 700 + 500 * whistle(t), 9)
            .Shape(t => 0.5 * Math.Pow(gust(t), 2)));
    }

    static Sound Leaves(double seconds)
    {
        var gust = Sound.Drift(0.5, 13, seconds);
        return Sound.Noise(seconds, 14, isLoop: true).Filter(Pass.Band, 3200, 0.6).Shape(t => 0.1 + 0.25 * gust(t) * gust(t));
    }

    // Four birds, each with a song of its own
    static Sound Birds(double seconds)
    {
        var sound = Sound.Loop(seconds);
        for (int i = 0; i < seconds / 1.4; i++)
        {
            int bird = (int)(Chance.At(i, 1) * 4), calls = bird switch { 0 => 2, 1 => 5, 2 => 1, _ => 3 };
            double at = (i + Chance.At(i, 2) * 0.8) * 1.4, gain = 0.35 + 0.65 * Chance.At(i, 3), pitch = 1 + 0.08 * Chance.At(i, 4);
            for (int call = 0; call < calls; call++)
                sound.Add(bird switch
                {
                    0 => Chirp(0.16, 3900 * pitch, 2900 * pitch, 0),                                  // two falling notes
                    1 => Chirp(0.06, 3000 * pitch + call * 180, 4200 * pitch, 0),                     // a quick ladder
                    2 => Chirp(0.7, 2500 * pitch, 2700 * pitch, 28),                                  // a trill
                    _ => Chirp(0.11, 2200 * pitch, (call == 2 ? 1700 : 2600) * pitch, 0),             // up, up, down
                }, at + call * (bird == 1 ? 0.085 : 0.21), gain);
        }
        return sound;
    }

    static Sound Chirp(double seconds, double from, double to, double trill) =>
        Sound.Tone(seconds, t => from + (to - from) * t / seconds + (trill > 0 ? 260 * Math.Sin(t * trill * Math.Tau) : 0))
            .Shape(t => Math.Pow(Sound.Swell(t, 0, seconds), 0.8));

    static Sound Fire()
    {
        const double seconds = 6;
        var flicker = Sound.Drift(6, 21, seconds);
        var sound = Sound.Noise(seconds, 22, isLoop: true).Filter(Pass.Low, t => 260 + 240 * flicker(t)).Shape(t => 0.6 + 0.6 * flicker(t))
            .Add(Sound.Noise(seconds, 23, isLoop: true).Filter(Pass.Band, 2600, 0.6).Shape(t => 0.05 + 0.08 * flicker(t)));
        // Twigs crack in groups
        for (int i = 0; i < 90; i++)
        {
            double group = Math.Floor(Chance.At(i, 5) * 14) / 14, size = Math.Pow(Chance.At(i, 6), 4);
            sound.Add(Sound.Burst(0.03, 100 + i, 260 - 130 * size).Filter(Pass.Band, 1400 + 3600 * Chance.At(i, 7), 1.3),
                (group + Chance.At(i, 8) * 0.05) * seconds, 0.25 + 1.6 * size);
        }
        return sound;
    }

    static Sound Rain()
    {
        const double seconds = 6;
        var sound = Sound.Noise(seconds, 31, isLoop: true).Filter(Pass.High, 1400).Filter(Pass.Low, 6500).Gain(0.32)
            .Add(Sound.Noise(seconds, 32, isLoop: true).Filter(Pass.Band, 500, 0.6), 0, 0.14);
        // Drops on leaves and in puddles, near enough to be heard one by one
        for (int i = 0; i < 420; i++)
        {
            double pitch = 900 + 3400 * Math.Pow(Chance.At(i, 11), 2);
            sound.Add(Sound.Ring(0.03, pitch * 0.8, pitch * 1.15, 150, 0.01), Chance.At(i, 12) * seconds,
                0.08 + 0.42 * Math.Pow(Chance.At(i, 13), 5));
        }
        return sound;
    }

    static Sound Lava()
    {
        const double seconds = 6;
        var heave = Sound.Drift(2, 41, seconds);
        var sound = Sound.Noise(seconds, 42, isLoop: true).Filter(Pass.Low, 130, 1.2).Shape(t => 1.4 + heave(t))
            .Add(Sound.Noise(seconds, 43, isLoop: true).Filter(Pass.Band, 1900, 0.6), 0, 0.05);
        for (int i = 0; i < 26; i++)
        {
            double pitch = 70 + 150 * Chance.At(i, 15), size = 0.4 + 0.6 * Chance.At(i, 16);
            sound.Add(Sound.Tone(0.16, t => pitch * (1 + t * 9)).Shape(t => Sound.Swell(t, 0, 0.16))
                .Add(Sound.Burst(0.04, 200 + i, 90).Filter(Pass.Band, 700, 1), 0.13, 0.5), (i + Chance.At(i, 17)) / 26 * seconds, size);
        }
        return sound;
    }

    // Air that trembles over dry land, and cicadas
    static Sound Heat()
    {
        const double seconds = 6;
        var swell = Sound.Drift(1, 51, seconds);
        return Sound.Noise(seconds, 52, isLoop: true).Filter(Pass.Band, 4600, 7)
            .Shape(t => (0.5 + 0.5 * Math.Sin(t * 38 * Math.Tau)) * (0.25 + swell(t)))
            .Add(Sound.Noise(seconds, 53, isLoop: true).Filter(Pass.Band, t => 420 + 160 * swell(t), 3), 0, 0.8);
    }

    // A thin wind, and crystals that grow
    static Sound Freezing()
    {
        const double seconds = 6;
        var gust = Sound.Drift(1, 61, seconds);
        var sound = Sound.Noise(seconds, 62, isLoop: true).Filter(Pass.Band, t => 900 + 900 * gust(t), 6).Shape(t => 0.2 + 0.7 * gust(t));
        for (int i = 0; i < 44; i++)
            sound.Add(InterfaceSounds.Bell(0.35, new[] { 2093, 2349, 2794, 3136, 3520, 4186 }[i % 6] * (1 + 0.01 * Chance.At(i, 18)), 13),
                Chance.At(i, 19) * seconds, 0.05 + 0.16 * Math.Pow(Chance.At(i, 20), 2));
        return sound;
    }

    // Two saws that beat against each other, and the hiss of what they burn
    static Sound LaserRay() => Sound.Tone(2, _ => 110, Sound.Saw, isLoop: true).Add(Sound.Tone(2, _ => 112, Sound.Saw, isLoop: true))
        .Add(Sound.Tone(2, _ => 221, Sound.Saw, isLoop: true), 0, 0.5)
        .Filter(Pass.Low, t => 1500 + 900 * Math.Sin(t * 3 * Math.Tau), 2.5)
        .Add(Sound.Noise(2, 71, isLoop: true).Filter(Pass.High, 3000).Shape(t => 0.7 + 0.3 * Math.Sin(t * 17 * Math.Tau)), 0, 0.22);
}
