namespace Artwork.Sounds;

/// <summary>
/// Those who live here. A voice is a row of pulses from the throat, rough or smooth, sent through the shape of a mouth. Those who are born
/// often have more than one.
/// </summary>
static class Voices
{
    public static readonly (string, Func<Sound>)[] All =
    [
        ("Pig", () => Pig(1)), ("Pig2", () => Pig(2)),
        ("Chicken", () => Chicken(1, 3)), ("Chicken2", () => Chicken(2, 4)),
        ("Sheep", () => Sheep(1, 300)), ("Sheep2", () => Sheep(2, 250)),
        ("Wolf", Wolf), ("Bear", Bear),
        ("Human", () => Human(1, 135, (300, 870), (640, 1190))), ("Human2", () => Human(2, 215, (400, 2000), (730, 1300))),
        ("Human3", () => Human(3, 120, (570, 840), (300, 2100))),
        ("Zombie", () => Zombie(1, 92)), ("Zombie2", () => Zombie(2, 76)),
        ("AcidSlime", Slime), ("AncientCockroach", Cockroach),
        ("FishingBoat", () => Sound.Silence(1).Add(ToolSounds.Splash(0.8, 40), 0.06, 0.8).Add(ToolSounds.Creak(0.5, 260, 41), 0.2, 0.5)),
        ("HumanWarrior", () => Sound.Silence(0.75).Add(Blade(0.7, 1900)).Add(Human(4, 125, (640, 1190), (600, 1100)), 0.1, 0.55)),
        ("HumanArcher", () => Sound.Silence(0.5).Add(ToolSounds.Creak(0.2, 500, 42), 0, 0.4).Add(Sound.Ring(0.25, 210, 180, 16), 0.2)
            .Add(ToolSounds.Whoosh(0.22, 43, 1500, 3800), 0.2, 0.7)),
        ("HumanHeavyWarrior", () => Sound.Silence(0.8).Add(Blade(0.6, 900)).Add(Sound.Ring(0.4, 110, 60, 12), 0, 0.9)
            .Add(Human(5, 95, (500, 900), (450, 800)), 0.12, 0.6)),
    ];

    // Pulses of a throat: it opens softly and shuts with a snap, never quite in time
    static Sound Throat(double seconds, Func<double, double> pitch, double roughness, int seed) =>
        Sound.Tone(seconds, t => pitch(t) * (1 + roughness * (Chance.Smooth(t * 90, 0, seed) - 0.5)),
        p => p < 0.6 ? 0.45 * Math.Sin(p / 0.6 * Math.PI) : -Math.Exp((0.6 - p) * 26));

    static Sound Pig(int seed)
    {
        var sound = Sound.Silence(0.75);
        double at = 0;
        foreach (double length in seed == 1 ? new[] { 0.16, 0.3 } : [0.12, 0.12, 0.22])
        {
            sound.Add(Throat(length, t => 105 + 50 * Math.Sin(t / length * Math.PI), 0.9, seed).Add(Sound.Noise(length, seed + 5), 0, 0.35)
                .Throat((480, 3, 1), (1250, 5, 0.8), (2300, 5, 0.35))
                .Shape(t => Math.Pow(Sound.Swell(t, 0, length), 0.6) * (0.55 + 0.45 * Math.Sin(t * 31 * Math.Tau))), at);
            at += length + 0.05;
        }
        return sound;
    }

    static Sound Chicken(int seed, int calls)
    {
        var sound = Sound.Silence(0.95);
        for (int i = 0; i < calls; i++)
        {
            bool isLast = i == calls - 1;
            double length = isLast ? 0.24 : 0.07, top = isLast ? 920 : 640 + 40 * seed;
            var call = Throat(length, t => top * (0.72 + 0.28 * Sound.Swell(t, -0.02, length)), 0.25, seed + i)
                .Throat((1100, 3, 1), (2400, 4, 0.8), (3600, 4, 0.4)).Shape(t => Math.Pow(Sound.Swell(t, 0, length), 0.7));
            sound.Add(call, i * 0.16, isLast ? 1 : 0.7);
        }
        return sound;
    }

    // The tremble is the sheep
    static Sound Sheep(int seed, double pitch) =>
        Throat(0.85, t => pitch * (1.06 - 0.14 * t + 0.03 * Math.Sin(t * 8.5 * Math.Tau)), 0.2, seed).Add(Sound.Noise(0.85, seed), 0, 0.12)
        .Throat((720, 4, 1), (1450, 5, 0.8), (2700, 5, 0.45))
        .Shape(t => Math.Pow(Sound.Swell(t, -0.03, 0.85), 0.6) * (0.68 + 0.32 * Math.Sin(t * 8.5 * Math.Tau)));

    static Sound Wolf()
    {
        double pitch(double t) => 290 + 260 * Math.Min(1, t / 0.45) - 190 * Math.Max(0, t - 1.25)
            + 5 * Math.Sin(t * 5.4 * Math.Tau) * Math.Min(1, t);
        return Sound.Tone(1.9, pitch).Add(Sound.Tone(1.9, t => pitch(t) * 2), 0, 0.32).Add(Sound.Tone(1.9, t => pitch(t) * 3), 0, 0.12)
            .Add(Sound.Noise(1.9, 6).Filter(Pass.Band, 1100, 1.2), 0, 0.05)
            .Shape(t => Math.Min(1, t * 5) * Math.Min(1, (1.9 - t) * 2));
    }

    static Sound Bear() => Throat(1.1, t => 74 - 16 * t, 0.8, 7).Add(Sound.Noise(1.1, 7), 0, 0.3)
        .Throat((330, 2.5, 1), (820, 4, 0.7), (1700, 4, 0.25))
        .Shape(t => Math.Min(1, t * 7) * Math.Min(1, (1.1 - t) * 3) * (0.65 + 0.35 * Math.Sin(t * 24 * Math.Tau))).Drive(2);

    // Two sounds that a mouth can make, one gliding into the other: a short greeting in no language
    static Sound Human(int seed, double pitch, (double Low, double High) from, (double Low, double High) to)
    {
        const double seconds = 0.42;
        double melody(double t) => pitch * (1 + 0.28 * Sound.Swell(t, 0.05, 0.5));
        double part(double t) => Math.Clamp((t - 0.1) / 0.12, 0, 1);
        Sound mouth(Func<double, double> formant, double sharpness) => Throat(seconds, melody, 0.08, seed)
            .Add(Sound.Noise(seconds, seed), 0, 0.04).Filter(Pass.Band, formant, sharpness);
        return mouth(t => from.Low + (to.Low - from.Low) * part(t), 5)
            .Add(mouth(t => from.High + (to.High - from.High) * part(t), 8), 0, 1.3).Add(mouth(_ => 2700, 7), 0, 0.9)
            .Shape(t => Math.Min(1, t * 30) * Math.Min(1, (seconds - t) * 8) * (t is > 0.1 and < 0.13 ? 0.6 : 1));
    }

    static Sound Zombie(int seed, double pitch) => Throat(1.3, t => pitch * (1 + 0.12 * Math.Sin(t * 4) - 0.22 * t), 0.7, seed + 8)
        .Add(Sound.Noise(1.3, seed + 8), 0, 0.28)
        .Throat((340, 4, 1), (760, 5, 0.7), (2300, 4, 0.2))
        .Shape(t => Math.Min(1, t * 5) * Math.Min(1, (1.3 - t) * 2) * (0.75 + 0.25 * Math.Sin(t * 13 * Math.Tau)));

    static Sound Slime()
    {
        var sound = Sound.Noise(0.7, 9).Filter(Pass.Band, t => 420 + 900 * Sound.Swell(t, 0, 0.45), 4)
            .Shape(t => 3 * Sound.Swell(t, 0, 0.45));
        foreach (var (at, from, to) in new[] { (0.0, 130.0, 330.0), (0.17, 210, 520), (0.33, 160, 620) })
            sound.Add(ToolSounds.Drop(0.16, from, to), at);
        return sound;
    }

    static Sound Cockroach()
    {
        var sound = Sound.Silence(0.7);
        for (int i = 0; i < 26; i++)
            sound.Add(Sound.Burst(0.02, 500 + i, 330).Filter(Pass.Band, 3100 + 700 * Math.Sin(i), 4),
                i * 0.021 + (i > 12 ? 0.1 : 0), 0.6 + 0.4 * Chance.At(i, 30));
        return sound;
    }

    static Sound Blade(double seconds, double pitch) => Sound.Silence(seconds)
        .Add(Sound.Burst(0.16, 10, 22, 0.05).Filter(Pass.High, 2600), 0, 0.5)
        .Add(InterfaceSounds.Bell(seconds, pitch, 7), 0.04, 0.5).Add(Sound.Ring(seconds, pitch * 2.76, pitch * 2.76, 10), 0.04, 0.3);
}
