namespace Artwork.Sounds;

/// <summary>What buttons, windows and the slot machine say: wood, paper and small bells.</summary>
static class InterfaceSounds
{
    public static readonly (string, Func<Sound>)[] All =
    [
        ("Click", () => Knock(0.07, 950, 1)),
        ("ToggleOn", () => Sound.Silence(0.14).Add(Knock(0.06, 800, 2), 0, 0.7).Add(Knock(0.08, 1270, 3), 0.055)),
        ("ToggleOff", () => Sound.Silence(0.14).Add(Knock(0.06, 1100, 2), 0, 0.7).Add(Knock(0.08, 700, 3), 0.055)),
        ("WindowOpen", () => Paper(0.24, up: true).Add(Knock(0.08, 620, 4), 0.15, 0.45)),
        ("WindowClose", () => Paper(0.2, up: false).Add(Knock(0.08, 480, 5), 0.1, 0.5)),
        ("Error", () => Sound.Silence(0.34).Add(Buzz(0.13, 196)).Add(Buzz(0.19, 147), 0.13)),
        ("Coin", () => Sound.Silence(0.5).Add(Bell(0.12, 1568, 18)).Add(Bell(0.42, 2093, 9), 0.07)),
        ("BubbleBurst", () => Sound.Silence(0.3).Add(Sound.Tone(0.07, t => 420 + t * 11_000).Shape(t => Sound.Swell(t, -0.02, 0.07)))
            .Add(Sound.Burst(0.03, 6, 220).Filter(Pass.High, 2500), 0.05, 0.6).Add(Bell(0.22, 1760, 16), 0.06, 0.35)),
        ("SlotMachineActivationRolling", Lever),
        ("SlotMachineRolling", Reels),
        ("SlotMachineStop", () => Sound.Silence(0.28).Add(Knock(0.12, 330, 7)).Add(Knock(0.09, 700, 8), 0.004, 0.6)
            .Add(Bell(0.26, 880, 20), 0.01, 0.3)),
        ("SlotMachineWins", Fanfare),
    ];

    /// <summary>A finger on a small piece of wood.</summary>
    public static Sound Knock(double seconds, double pitch, int seed) => Sound.Ring(seconds, pitch * 1.15, pitch, 70, 0.008)
        .Add(Sound.Ring(seconds, pitch * 1.84, pitch * 1.84, 130), 0, 0.5)
        .Add(Sound.Burst(seconds, seed, 420).Filter(Pass.Band, pitch * 3, 0.8), 0, 0.8);

    /// <summary>Partials of a small bell; the high ones go first.</summary>
    public static Sound Bell(double seconds, double pitch, double decay) => Sound.Ring(seconds, pitch, pitch, decay)
        .Add(Sound.Ring(seconds, pitch * 2.01, pitch * 2.01, decay * 1.6), 0, 0.4)
        .Add(Sound.Ring(seconds, pitch * 3.9, pitch * 3.9, decay * 3), 0, 0.2);

    static Sound Paper(double seconds, bool up) => Sound.Noise(seconds, 11)
        .Filter(Pass.Band, t => 1100 + 2600 * (up ? t : seconds - t) / seconds, 0.9)
        .Shape(t => Sound.Swell(t, 0, seconds) * (0.7 + 0.3 * Math.Sin(t * 340)));

    static Sound Buzz(double seconds, double pitch) => Sound.Tone(seconds, _ => pitch, Sound.Square).Filter(Pass.Low, 900)
        .Shape(t => Math.Min(1, t * 200) * Math.Exp(-t * 9));

    static Sound Lever()
    {
        var sound = Sound.Silence(0.75);
        for (int i = 0; i < 9; i++) sound.Add(Knock(0.05, 520 + i * 45, 20 + i), 0.04 + i * i * 0.0052 + i * 0.012, 0.35 + i * 0.04);
        return sound.Add(Knock(0.14, 240, 31), 0.55).Add(Bell(0.2, 1318, 22), 0.56, 0.25);
    }

    static Sound Reels()
    {
        var sound = Sound.Loop(1);
        for (int i = 0; i < 20; i++) sound.Add(Knock(0.05, i % 4 == 0 ? 760 : 610 + i % 3 * 30, 40 + i), i * 0.05, i % 4 == 0 ? 1 : 0.7);
        return sound.Add(Sound.Noise(1, 3, isLoop: true).Filter(Pass.Band, 420, 1.2), 0, 0.12);
    }

    static Sound Fanfare()
    {
        var sound = Sound.Silence(1.7);
        double[] notes = [523.3, 659.3, 784, 1046.5, 784, 1046.5];
        double[] times = [0, 0.1, 0.2, 0.3, 0.48, 0.58];
        for (int i = 0; i < notes.Length; i++) sound.Add(Bell(0.9, notes[i], i == 5 ? 4 : 9), times[i], 0.5);
        for (int i = 0; i < 12; i++) sound.Add(Bell(0.16, 1568 + Chance.At(i, 0) * 1500, 22), 0.72 + i * 0.06, 0.22);
        return sound;
    }
}
