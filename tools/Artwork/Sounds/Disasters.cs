namespace Artwork.Sounds;

/// <summary>Everything that booms. A blast is a blow in the chest, a bright crack on top, and what comes down afterwards.</summary>
static class Disasters
{
    public static readonly (string, Func<Sound>)[] All =
    [
        ("GrenadeExplosion", () => Blast(1.1, 1, 210, 66, 5)),
        ("BombExplosion", () => Blast(2.3, 2, 150, 44, 2.3).Add(Blast(1.4, 3, 110, 40, 4), 0.13, 0.5)),
        ("NapalmExplosion", () => Blast(1.7, 4, 160, 55, 4).Add(ToolSounds.Whoosh(1.3, 5, 260, 1300), 0.08, 1.5)),
        ("MeteoriteExplosion", () => Blast(2.4, 6, 130, 40, 2).Add(ToolSounds.Chips(7, 40, 1.7), 0.25, 0.5)),
        ("MeteoriteFly", MeteoriteFly),
        ("Lightning", Thunder),
        ("Volcano", Volcano),
        ("Earthquake", Earthquake),
    ];

    static Sound Blast(double seconds, int seed, double from, double to, double decay) => Sound.Silence(seconds)
        .Add(Sound.Ring(seconds, from, to, decay * 1.6, 0.11))
        .Add(Sound.Burst(seconds, seed, decay, 0.004).Filter(Pass.Low, t => 6500 * Math.Exp(-t * decay * 2) + 320), 0, 2.4)
        .Add(Sound.Burst(0.08, seed + 50, 60).Filter(Pass.High, 1500), 0, 0.8)
        .Drive(1.9).Add(ToolSounds.Chips(seed + 60, (int)(seconds * 12), seconds * 0.7), 0.16, 0.28)
        .Shape(t => Math.Min(1, (seconds - t) * 3));

    // It whistles as it comes down, and the air tears
    static Sound MeteoriteFly() => Sound.Noise(1.5, 8).Filter(Pass.Band, t => 2100 - 1100 * t, 2)
        .Add(Sound.Tone(1.5, t => 1500 - 720 * t + 14 * Math.Sin(t * 60), Sound.Saw).Filter(Pass.Low, 2200), 0, 0.25)
        .Add(Sound.Noise(1.5, 9).Filter(Pass.Low, 260).Shape(t => t), 0, 1.2)
        .Shape(t => Math.Pow(t / 1.5, 2) * Math.Min(1, (1.5 - t) * 16));

    // The sky tears from near to far: the crack first, then one clap after the other, ever duller
    static Sound Thunder()
    {
        var sound = Sound.Silence(3);
        for (int i = 0; i < 9; i++)
            sound.Add(Sound.Burst(0.09, 400 + i, 50).Filter(Pass.High, 700), i * 0.016 + 0.01 * Chance.At(i, 10), 1.2 - i * 0.1);
        for (int i = 0; i < 11; i++)
        {
            double at = 0.05 + i * 0.17 + 0.12 * Chance.At(i, 11);
            sound.Add(Sound.Burst(1.3, 420 + i, 4.5, 0.03).Filter(Pass.Low, 1300 / (1 + i * 0.8) + 90), at,
                (1.7 - i * 0.1) * (0.15 + Math.Pow(Chance.At(i, 12), 2)));
        }
        return sound.Drive(1.1).Shape(t => Math.Min(1, (3 - t) * 1.2));
    }

    static Sound Volcano()
    {
        var steam = Sound.Noise(2.2, 14).Filter(Pass.Band, t => 500 + 300 * Chance.Smooth(t * 6, 0, 14), 0.7);
        var sound = Sound.Noise(2.8, 13).Filter(Pass.Low, 150, 1.1)
            .Shape(t => 1.4 * Math.Min(1, t * 2.5) * (1 + Chance.Smooth(t * 14, 0, 13)))
            .Add(steam.Shape(t => Math.Exp(-t * 1.4) * Math.Min(1, t * 20)), 0.45, 0.9);
        foreach (var (at, seed) in new[] { (0.42, 15), (0.95, 16), (1.35, 17) }) sound.Add(Blast(1.3, seed, 130, 46, 4), at, 0.6);
        return sound.Drive(0.9).Shape(t => Math.Min(1, (2.8 - t) * 1.3));
    }

    // Deep waves, with stones that jump on them
    static Sound Earthquake()
    {
        double force(double t) => Math.Min(1, t * 4) * Math.Min(1, (2.8 - t) * 0.8);
        var sound = Sound.Noise(2.8, 18).Filter(Pass.Low, 120, 1.4)
            .Shape(t => force(t) * (0.6 + 0.8 * Math.Abs(Math.Sin(t * 9.3 * Math.PI + 3 * Chance.Smooth(t * 5, 0, 18))))).Gain(5).Drive(1);
        return sound.Add(Sound.Noise(2.8, 19).Filter(Pass.Band, 380, 0.8).Shape(t => force(t) * Chance.Smooth(t * 22, 0, 19)), 0, 1.5)
            .Add(ToolSounds.Chips(20, 70, 2.3), 0.1, 0.6);
    }
}
