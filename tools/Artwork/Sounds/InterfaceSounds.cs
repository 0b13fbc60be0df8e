namespace Artwork.Sounds;

/// <summary>
/// The sounds of buttons and the slot machine: wooden bars, steel tongues and small bells. All use the same five notes (a pentatonic
/// scale), so that they sound well together.
/// </summary>
static class InterfaceSounds
{
    public static readonly Recipe[] All =
    [
        new("Click", 4, Click, 0.2),
        new("Error", 1, _ => Sound.Silence(0.5).Add(Bar(0.3, Note(-5), 4, 20)).Add(Bar(0.4, Note(-7), 5, 16), 0.13), 0.25),
        new("Coin", 4, Coin, 0.4),
        new("BubbleBurst", 3, BubbleBurst, 0.4),
        new("SlotMachineActivationRolling", 1, _ => Lever(), 0.25),
        new("SlotMachineRolling", 1, _ => Reels(), 0.25),
        new("SlotMachineStop", 2, take => Sound.Silence(0.35).Add(Bar(0.2, 165, 7 + take, 30))
            .Add(Bar(0.1, 700, 8, 70), 0.004, 0.5)
            .Add(Tongue(0.3, Note(take), 9, 14), 0.01, 0.4), 0.25),
        new("SlotMachineWins", 2, Fanfare, 0.7),
        new("Learned", 1, _ => Learned(), 1.2),
        new("NewEra", 1, _ => NewEra(), 1.8, 0.14),
        new("TheatreTune", 1, _ => Waltz(), 0.9, 0.12),
        new("Applause", 1, _ => Applause(), 0.8, 0.12),
    ];

    /// <summary>The steps of the scale from its middle, five to an octave.</summary>
    public static double Note(int step)
    {
        int octave = (int)Math.Floor(step / 5.0);
        return 523.25 * Math.Pow(2, octave + new[] { 0, 2, 4, 7, 9 }[step - octave * 5] / 12.0);
    }

    /// <summary>A wooden bar and the soft head of a mallet.</summary>
    public static Sound Bar(double seconds, double pitch, int seed, double decay = 12) =>
        Sound.Body(seconds, pitch, (1, 1, decay), (3.93, 0.32, decay * 3.2), (9.4, 0.1, decay * 7))
            .Add(Sound.Burst(Math.Min(seconds, 0.04), seed, 190).Filter(Pass.Low, 2400), 0, 0.5);

    /// <summary>A tongue of steel over a wooden box, plucked with the thumb.</summary>
    public static Sound Tongue(double seconds, double pitch, int seed, double decay = 6) =>
        Sound.Body(seconds, pitch, (1, 1, decay), (2.003, 0.22, decay * 1.3), (5.43, 0.12, decay * 5), (8.9, 0.05, decay * 9))
            .Add(Sound.Burst(Math.Min(seconds, 0.03), seed, 260).Filter(Pass.Band, 900, 0.8), 0, 0.45);

    /// <summary>A small bell; its high partials fade first.</summary>
    public static Sound Bell(double seconds, double pitch, double decay) =>
        Sound.Body(seconds, pitch, (1, 1, decay), (2.76, 0.35, decay * 1.9), (5.4, 0.16, decay * 3.4), (8.93, 0.06, decay * 6))
            .Add(Sound.Body(seconds, pitch * 1.003, (1, 0.5, decay)));

    // A fingertip on a wooden box, each time in another place
    static Sound Click(int take)
    {
        var (pitch, decay, tip, edge) = new[]
            { (620, 60, 0.5, 0.1), (740, 95, 0.9, 0.3), (440, 90, 0.9, 0.15), (660, 45, 0.6, 0.5) }[take];
        return Sound.Silence(0.14).Add(Bar(0.12, pitch, 1 + take, decay))
            .Add(Sound.Burst(0.02, 5 + take, 260).Filter(Pass.Band, 1900 + 900 * take, 0.8), 0, tip)
            .Add(Sound.Struck(0.06, 9 + take, 900, 6500, 130), 0.004 * take, edge);
    }

    // A coin that is touched by another rings in a few thin pitches, each of them double, since no coin is quite round
    static Sound Clink(int seed, double pitch, double decay)
    {
        var ring = Sound.Silence(0.4).Add(Sound.Burst(0.012, seed, 500).Filter(Pass.High, 2500), 0, 0.7)
            .Add(Sound.Struck(0.06, seed, 380, 4500, 90), 0, 0.9);
        foreach (var (ratio, gain) in new[] { (1, 0.5), (1.52, 0.8), (2.31, 1), (2.94, 0.6), (3.77, 0.5) })
            ring.Add(Sound.Body(0.4, pitch * ratio * (1 + 0.02 * Chance.At((int)(ratio * 9), seed)),
                (1, 1, decay * ratio), (1.007 + 0.01 * Chance.At(seed, 1), 0.7, decay * ratio * 1.2)), 0, gain * 0.5);
        return ring;
    }

    // Coins that fall into a hand; the last one is higher than the first
    static Sound Coin(int take)
    {
        var sound = Sound.Silence(0.7);
        double[] times = new double[][] { [0, 0.07, 0.17], [0, 0.045, 0.15, 0.21], [0, 0.1], [0, 0.06, 0.1, 0.19, 0.3] }[take];
        for (int i = 0; i < times.Length; i++)
        {
            bool isLast = i == times.Length - 1;
            double pitch = isLast ? Note(10 + take % 3) : Note(7 + (int)(3 * Chance.At(i, take)));
            sound.Add(Clink(100 + 10 * take + i, pitch, isLast ? 9 : 26), times[i], isLast ? 1 : 0.45 + 0.4 * Chance.At(i, take, 2));
        }
        return sound;
    }

    static Sound BubbleBurst(int take)
    {
        double top = 1 + 0.12 * take;
        return Sound.Silence(0.75).Add(ToolSounds.Drop(0.07, 380 * top, 1150 * top), 0, 0.9)
            .Add(Sound.Burst(0.02, 6 + take, 300).Filter(Pass.High, 2500), 0.06, 0.4)
            .Add(Tongue(0.5, Note(5 + take), 9, 9), 0.06, 0.5).Add(Bell(0.5, Note(12 + take), 11), 0.12, 0.16);
    }

    static Sound Lever()
    {
        var sound = Sound.Silence(0.85);
        for (int i = 0; i < 9; i++) sound.Add(Bar(0.05, 420 + i * 34, 20 + i, 80), 0.03 + i * i * 0.0052 + i * 0.012,
            0.3 + i * 0.04);
        return sound.Add(Bar(0.25, 130, 31, 22), 0.54, 1.2).Add(Tongue(0.2, Note(3), 33, 20), 0.55, 0.3);
    }

    // A wheel that ticks past its pins, ever slower; it runs as long as the last reel
    static Sound Reels()
    {
        const double seconds = 1.3, pins = 25;
        var sound = Sound.Silence(seconds + 0.1);
        for (int i = 0; i < pins; i++)
        {
            double at = seconds * (1 - Math.Pow(1 - i / pins, 0.55));
            sound.Add(Bar(0.05, 520 + i % 3 * 24, 40 + i, 90), at, (i % 4 == 0 ? 1 : 0.6) * (1 - 0.45 * i / pins));
        }
        return sound.Add(Sound.Noise(seconds, 3).Filter(Pass.Band, t => 640 - 180 * t, 1.3)
            .Shape(t => Math.Pow(1 - t / seconds, 1.4)), 0, 0.25);
    }

    // A run up the scale, a chord, and coins that fall into a bowl
    static Sound Fanfare(int take)
    {
        var sound = Sound.Silence(2.3);
        int[] run = take == 0 ? [0, 2, 3, 5, 7] : [2, 3, 5, 6, 8];
        for (int i = 0; i < run.Length; i++)
            sound.Add(Bar(0.6, Note(run[i]), 50 + i, 8), i * 0.085, 0.7)
                .Add(Tongue(0.8, Note(run[i] + 5), 60 + i, 7), i * 0.085, 0.3);
        foreach (int note in new[] { 0, 2, 3, 5 }) sound.Add(Tongue(1.7, Note(note + (take == 0 ? 0 : 1)), 70 + note, 3),
            0.46, 0.4);
        for (int i = 0; i < 16; i++) sound.Add(Bell(0.3, Note(9 + (int)(Chance.At(i, take) * 8)), 17),
            0.55 + i * 0.07 + 0.03 * Chance.At(i, 1), 0.17 - i * 0.006);
        return sound;
    }

    // A thought that dawns: soft tones that open one after the other, and a light on top
    static Sound Learned()
    {
        var sound = Sound.Silence(2.6);
        int[] notes = [-5, -2, 0, 2, 5];
        for (int i = 0; i < notes.Length; i++)
        {
            double pitch = Note(notes[i]);
            sound.Add(Tongue(2, pitch, 80 + i, 2.6), i * 0.11, 0.8)
                .Add(Sound.Tone(2, _ => pitch).Add(Sound.Tone(2, _ => pitch * 1.004))
                    .Shape(t => Math.Min(1, t * 4) * Math.Exp(-t * 2.1)), i * 0.11, 0.16);
        }
        return sound.Add(Bell(1.6, Note(10), 3.2), 0.62, 0.3).Add(Bell(1.4, Note(12), 3.6), 0.76, 0.2);
    }

    // Drums call the village together, then three chords, each higher than the last. EraCelebration shows pictures at the same times
    static Sound NewEra()
    {
        var sound = Sound.Silence(4);
        foreach (var (at, gain) in new[] { (0.0, 1.0), (0.18, 0.6), (0.36, 0.8), (0.72, 1.0), (1.44, 1.0) })
            sound.Add(Sound.Ring(0.5, 130, 74, 9, 0.03).Add(Sound.Burst(0.08, 90, 60).Filter(Pass.Low, 1800), 0, 0.6), at,
                gain * 0.9);
        int[][] chords = [[-5, -2, 0], [-3, 0, 2], [0, 2, 5, 7]];
        for (int chord = 0; chord < chords.Length; chord++)
            foreach (int note in chords[chord])
                sound.Add(Tongue(2.4, Note(note), 91 + note + 10, chord == 2 ? 1.6 : 4), chord * 0.72, 0.6)
                    .Add(Bar(0.8, Note(note), 101 + note + 10, 7), chord * 0.72, 0.5);
        for (int i = 0; i < 10; i++) sound.Add(Bell(1, Note(7 + i), 6), 1.5 + i * 0.06, 0.12);
        return sound;
    }

    // A music box turns as long as a play lasts: a melody, and a bass with two light steps after it
    static Sound Waltz()
    {
        const double beat = 0.25;
        const int rest = 99;
        int[] melody =
        [
            2, 3, 5, 4, rest, 3, 2, 3, 4, 3, rest, rest, 1, 2, 3, 2, rest, 1, 0, 1, 2, 1, rest, rest,
            2, 3, 5, 6, rest, 5, 4, 5, 7, 5, rest, rest, 4, 3, 2, 3, 2, 1, 0, 2, 1, 0, rest, rest,
        ];
        // Low note and the two above it, a bar each
        (int Low, int High, int Higher)[] chords = [(-5, -3, -2), (-6, -5, -3), (-7, -4, -2), (-7, -4, -2)];
        var sound = Sound.Silence(melody.Length * beat);
        for (int i = 0; i < melody.Length; i++)
        {
            double at = i * beat + 0.012 * Chance.At(i, 3);
            var (low, high, higher) = i / 3 == melody.Length / 3 - 1 ? chords[0] : chords[i / 3 % chords.Length];
            if (i % 3 == 0) sound.Add(Bar(0.6, Note(low), 130 + i, 7), at, 0.7);
            else sound.Add(Tongue(0.3, Note(high), 140 + i, 14), at, 0.2).Add(Tongue(0.3, Note(higher), 150 + i, 14), at, 0.2);
            if (melody[i] == rest) continue;
            sound.Add(Tongue(1.2, Note(melody[i]), 160 + i, 4), at, 0.7).Add(Bell(0.8, Note(melody[i] + 5), 7), at, 0.14);
        }
        return sound;
    }

    // Many hands, none of them in time, and fewer and fewer
    static Sound Applause()
    {
        const double seconds = 2.6;
        const int claps = 150;
        var sound = Sound.Silence(seconds + 0.1);
        for (int i = 0; i < claps; i++)
        {
            double at = (seconds - 0.1) * Math.Pow(Chance.At(i, 5), 1.35);
            sound.Add(Sound.Burst(0.05, 200 + i, 130).Filter(Pass.Band, 900 + 1100 * Chance.At(i, 6), 1.1), at,
                (0.35 + 0.65 * Chance.At(i, 7)) * Math.Min(1, at * 5 + 0.2) * (1 - 0.6 * at / seconds));
        }
        return sound;
    }
}
