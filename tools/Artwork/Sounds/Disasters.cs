/*
 * Builds one-shot noises by layering bursts, sliding tones and filtered noise, each with its own
 * start time and gain. The recipe table is the way in: it pairs a name with a function that turns
 * a take number into a sound. Blast is the shared core of the grenade, bomb, napalm, meteorite
 * impact and volcano, while thunder, earthquake and the falling meteorite are layered separately.
 * Variation comes from seeds written here or derived from the take.
 */
namespace Artwork.Sounds;

/// <summary>Explosions, thunder and the like. An explosion is a deep thump, a bright crack, and the debris that falls afterwards.</summary>
static class Disasters
{
    /// <summary>
    /// The number after the name is the count of takes, numbered from 0. Bomb take 1, for example,
    /// slides from 125 to 42 and gets its second blast at 0.33 s with gain 0.8.
    /// </summary>
    public static readonly Recipe[] All =
    [
        new("GrenadeExplosion", 3, Grenade, 1.2, 0.12),
        new("BombExplosion", 2, take => Blast(2.3, 10 + take, 150 - 25 * take, 42, 2.3 + 0.9 * take)
            .Add(Blast(1.4, 13 + take, 110, 38, 4 - take), 0.13 + 0.2 * take, 0.5 + 0.3 * take), 2.6, 0.16),
        new("NapalmExplosion", 2, Napalm, 1.6, 0.12),
        new("MeteoriteExplosion", 1, _ => Blast(2.4, 30, 130, 38, 2).Add(ToolSounds.Chips(31, 60, 1.8), 0.25, 0.5), 2.8, 0.16),
        new("MeteoriteFly", 1, _ => MeteoriteFly(), 0.6),
        new("Lightning", 3, Thunder, 2.4, 0.14),
        new("Volcano", 1, _ => Volcano(), 2, 0.12),
        new("Earthquake", 1, _ => Earthquake(), 1.5),
    ];

    /// <summary>
    /// The debris is added after Drive and the closing low-pass, so neither distorts nor dulls it.
    /// That filter falls from 10800 towards 1800, which keeps only the first instant bright. The
    /// last third of a second fades linearly to zero, so the end does not click.
    /// </summary>
    static Sound Blast(double seconds, int seed, double from, double to, double decay) => Sound.Silence(seconds)
        .Add(Sound.Ring(seconds, from, to, decay * 1.6, 0.11), 0, 0.6)
        .Add(Sound.Burst(seconds, seed, decay, 0.004).Filter(Pass.Low, t => 7500 * Math.Exp(-t * decay * 2) + 300), 0, 2.4)
        .Add(Sound.Burst(0.08, seed + 50, 60).Filter(Pass.High, 1500), 0, 0.7)
        .Add(Sound.Burst(seconds, seed + 70, decay * 1.4, 0.01).Filter(Pass.Band, 230, 0.7), 0, 2.2)
        .Drive(2.2).Filter(Pass.Low, t => 9000 * Math.Exp(-t * 14) + 1800)
        .Add(ToolSounds.Chips(seed + 60, (int)(seconds * 18), seconds * 0.7), 0.16, 0.28)
        .Shape(t => Math.Min(1, (seconds - t) * 3));

    // One is dry and near, one deep and farther off, one throws more earth
    static Sound Grenade(int take) => take switch
    {
        0 => Blast(1.1, 1, 210, 66, 5),
        1 => Blast(1.3, 2, 160, 50, 3).Filter(Pass.Low, 2600).Add(ToolSounds.Chips(5, 12, 0.5), 0.3, 0.25),
        _ => Blast(0.9, 3, 260, 80, 8).Add(Blast(0.7, 4, 190, 70, 6), 0.075, 0.7).Add(ToolSounds.Chips(6, 40, 0.7), 0.2, 0.6),
    };

    // The fuel catches at once, or a moment after the bomb
    static Sound Napalm(int take)
    {
        var sound = take == 0 ? Blast(1.7, 20, 160, 55, 4)
            : Blast(1.7, 21, 190, 60, 9).Gain(0.8).Add(Blast(1.3, 22, 110, 45, 4), 0.3, 0.8);
        // The later take shifts the flames too: its whoosh starts at 0.33 s, just after the second
        // blast at 0.3 s.
        return sound.Add(ToolSounds.Whoosh(1.4 - 0.2 * take, 25 + take, 240 - 60 * take, 1300 + 500 * take), 0.08 + 0.25 * take, 1.7)
            .Add(Ambience.Crackle(1.5, 27 + take, 26 + 30 * take), 0.2 + 0.2 * take, 0.5);
    }

    // It whistles as it comes down, and the air tears
    static Sound MeteoriteFly() => Sound.Noise(1.5, 8).Filter(Pass.Band, t => 2100 - 1100 * t, 2)
        .Add(Sound.Tone(1.5, t => 1500 - 720 * t + 14 * Math.Sin(t * 60)), 0, 0.12)
        .Add(Sound.Noise(1.5, 9).Filter(Pass.Low, 260).Shape(t => t), 0, 1.4)
        .Shape(t => Math.Pow(t / 1.5, 2) * Math.Min(1, (1.5 - t) * 16));

    // The sky tears from near to far: the crack first, then one clap after the other, ever duller
    static Sound Thunder(int take)
    {
        // Each take uses offsets up to 33, so steps of 50 keep the takes from sharing burst seeds.
        int seed = 400 + 50 * take;
        var sound = Sound.Silence(3.4);
        for (int i = 0; i < 14; i++)
            sound.Add(Sound.Burst(0.09, seed + i, 50).Filter(Pass.Band, 1100 + 1500 * Chance.At(i, seed), 0.6), i * 0.011
                + 0.012 * Chance.At(i, 10 + take), 1.3 - i * 0.08);
        for (int i = 0; i < 14; i++)
        {
            double at = 0.04 + i * 0.16 + 0.13 * Chance.At(i, 11 + take);
            // The cutoff drops from 1380 for the first clap to about 209 for the last. Squaring
            // the chance lets few claps stand out, and the 0.2 keeps the others audible.
            sound.Add(Sound.Burst(1.4, seed + 20 + i, 4.2, 0.03).Filter(Pass.Low, 1300 / (1 + i * 0.7) + 80), at,
                (2.1 - i * 0.11) * (0.2 + Math.Pow(Chance.At(i, 12 + take), 2)));
        }
        // The last claps are still ringing at 3.4 s, so a fade from about 2.57 s closes them.
        return sound.Add(Sound.Ring(1, 90, 38, 3), 0.03, 0.5).Drive(1.6).Shape(t => Math.Min(1, (3.4 - t) * 1.2));
    }

    static Sound Volcano()
    {
        var steam = Sound.Noise(2.2, 14).Filter(Pass.Band, t => 500 + 300 * Chance.Smooth(t * 6, 0, 14), 0.7);
        var sound = Sound.Noise(2.8, 13).Filter(Pass.Low, 150, 1.1)
            .Shape(t => 1.4 * Math.Min(1, t * 2.5) * (1 + Chance.Smooth(t * 14, 0, 13)))
            .Add(steam.Shape(t => Math.Exp(-t * 1.4) * Math.Min(1, t * 20)), 0.45, 0.9);
        // The last blast ends at 2.65 s, within the 2.8 s of the rumble.
        foreach (var (at, seed) in new[] { (0.42, 15), (0.95, 16), (1.35, 17) }) sound.Add(Blast(1.3, seed, 130, 46, 4), at, 0.6);
        return sound.Drive(0.9).Shape(t => Math.Min(1, (2.8 - t) * 1.3));
    }

    // Deep waves, with stones that jump on them
    static Sound Earthquake()
    {
        // Full after 0.25 s, falling from 1.55 s to zero at 2.8 s.
        double force(double t) => Math.Min(1, t * 4) * Math.Min(1, (2.8 - t) * 0.8);
        // The absolute sine gives about 9.3 heaves a second, made uneven by the smooth chance. The
        // gain of 7 pushes the rumble hard into Drive, and 0.35 brings the level back down.
        var sound = Sound.Noise(2.8, 18).Filter(Pass.Low, 120, 1.4)
            .Shape(t => force(t) * (0.6 + 0.8 * Math.Abs(Math.Sin(t * 9.3 * Math.PI
                + 3 * Chance.Smooth(t * 5, 0, 18))))).Gain(7).Drive(1).Gain(0.35);
        return sound.Add(Sound.Noise(2.8, 19).Filter(Pass.Band, 380, 0.8).Shape(t => force(t) * Chance.Smooth(t * 22, 0, 19)), 0,
            1.5)
            .Add(ToolSounds.Chips(20, 110, 2.3), 0.1, 0.6);
    }
}
