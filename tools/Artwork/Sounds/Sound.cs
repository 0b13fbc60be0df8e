namespace Artwork.Sounds;

public enum Pass { Low, Band, High }

/// <summary>
/// A sound that is being made: samples that are generated, filtered, shaped and mixed. A loop is treated as a ring: filters continue from
/// its end to its start, and sounds that are added near its end go on at its start, so no seam can be heard.
/// </summary>
public sealed class Sound
{
    public const int Rate = 44_100;

    readonly bool isLoop;

    Sound(double[] samples, bool isLoop)
    {
        Samples = samples;
        this.isLoop = isLoop;
    }

    Sound(double seconds, bool isLoop) : this(new double[(int)(seconds * Rate)], isLoop) { }

    public double[] Samples { get; }
    public double Seconds => (double)Samples.Length / Rate;

    public static Sound Silence(double seconds) => new(seconds, false);
    public static Sound Loop(double seconds) => new(seconds, true);

    public static Sound Noise(double seconds, int seed, bool isLoop = false)
    {
        var chance = new Random(seed);
        return new Sound(seconds, isLoop).Paint((_, _) => chance.NextDouble() * 2 - 1);
    }

    /// <param name="wave">The shape of one period, for positions from 0 to 1; a sine if missing.</param>
    public static Sound Tone(double seconds, Func<double, double> pitch, Func<double, double>? wave = null, bool isLoop = false)
    {
        double phase = 0;
        return new Sound(seconds, isLoop).Paint((t, _) =>
        {
            phase = (phase + pitch(t) / Rate) % 1;
            return wave is null ? Math.Sin(phase * Math.Tau) : wave(phase);
        });
    }

    /// <summary>A bell, a drum, a drop: a sine that rings out. The pitch slides from one height to the other.</summary>
    public static Sound Ring(double seconds, double from, double to, double decay, double slide = 0.05) =>
        Tone(seconds, t => to + (from - to) * Math.Exp(-t / slide)).Shape(t => Math.Min(1, t * 900) * Math.Exp(-t * decay));

    /// <summary>Noise that strikes and dies away.</summary>
    public static Sound Burst(double seconds, int seed, double decay, double attack = 0.001) =>
        Noise(seconds, seed).Shape(t => Math.Min(1, t / attack) * Math.Exp(-Math.Max(0, t - attack) * decay));

    /// <summary>A struck body sounds at several pitches at once; each has its own strength and decay (modal synthesis).</summary>
    public static Sound Body(double seconds, double pitch, params (double Ratio, double Gain, double Decay)[] partials)
    {
        var sound = Silence(seconds);
        foreach (var (ratio, gain, decay) in partials)
            if (pitch * ratio < Rate * 0.45) sound.Add(Ring(seconds, pitch * ratio, pitch * ratio, decay), 0, gain);
        return sound;
    }

    /// <summary>Struck wood, iron or stone: many unrelated pitches, of which the high ones fade first.</summary>
    /// <param name="decay">How fast the lowest pitch fades.</param>
    /// <param name="damping">How much faster the high pitches fade: 0 for iron, 1 for soft wood.</param>
    public static Sound Struck(double seconds, int seed, double low, double high, double decay, double damping = 0.6, int pitches = 24)
    {
        var sound = Silence(seconds);
        for (int i = 0; i < pitches; i++)
        {
            double pitch = low * Math.Pow(high / low, (i + Chance.At(i, seed)) / pitches),
                gain = (0.5 + Chance.At(i, seed, 1)) * (Chance.At(i, seed, 2) < 0.5 ? 1 : -1);
            sound.Add(Ring(seconds, pitch, pitch, decay * Math.Pow(pitch / low, damping)), 0, gain * 1.4 / Math.Sqrt(pitches));
        }
        return sound;
    }

    public static double Saw(double phase) => 1 - 2 * phase;

    /// <summary>
    /// A slow random value between 0 and 1 that changes <paramref name="rate"/> times per second. For a loop it ends where it began.
    /// </summary>
    public static Func<double, double> Drift(double rate, int seed, double loop = 0) => t =>
        Chance.Smooth(t * rate, 0.5, seed, (int)Math.Round(loop * rate));

    /// <summary>An envelope: it rises softly from 0 after the first time and returns to 0 at the second.</summary>
    public static double Swell(double t, double from, double to) => t <= from || t >= to ? 0
        : Math.Sin((t - from) / (to - from) * Math.PI);

    public Sound Paint(Func<double, double, double> sample)
    {
        for (int i = 0; i < Samples.Length; i++) Samples[i] = sample((double)i / Rate, Samples[i]);
        return this;
    }

    public Sound Shape(Func<double, double> gain) => Paint((t, s) => s * gain(t));
    public Sound Gain(double gain) => Paint((_, s) => s * gain);

    /// <summary>Makes the sound louder and softer by chance, so many times a second.</summary>
    public Sound Flutter(double rate, int seed) => Shape(t => Chance.Smooth(t * rate, 0, seed));

    /// <summary>Distorts the sound softly, as if it were played too loud (soft clipping).</summary>
    public Sound Drive(double strength) => Paint((_, s) => Math.Tanh(s * strength));

    public Sound Add(Sound other, double at = 0, double gain = 1)
    {
        int start = (int)(at * Rate);
        for (int i = 0; i < other.Samples.Length; i++)
        {
            int place = start + i;
            if (isLoop) place %= Samples.Length;
            if (place < Samples.Length) Samples[place] += other.Samples[i] * gain;
        }
        return this;
    }

    public Sound Filter(Pass pass, double pitch, double sharpness = 0.7) => Filter(pass, _ => pitch, sharpness);

    /// <summary>A low-pass, band-pass or high-pass filter (state variable filter). A sharp one rings at its pitch.</summary>
    public Sound Filter(Pass pass, Func<double, double> pitch, double sharpness = 0.7)
    {
        double low = 0, band = 0, damping = 1 / sharpness;
        // A loop is filtered twice: the first time only to get the filter's state at its end
        for (int round = isLoop ? 0 : 1; round < 2; round++)
            for (int i = 0; i < Samples.Length; i++)
            {
                double g = Math.Tan(Math.PI * Math.Clamp(pitch((double)i / Rate), 10, Rate * 0.45) / Rate);
                double high = (Samples[i] - low - (g + damping) * band) / (1 + g * (g + damping));
                double middle = g * high + band, deep = g * middle + low;
                band = g * high + middle;
                low = g * middle + deep;
                if (round == 1) Samples[i] = pass switch { Pass.Low => deep, Pass.Band => middle * damping, _ => high };
            }
        return this;
    }

    /// <summary>Adds up several band-pass filters of the same sound. Their pitches are the formants of a vowel.</summary>
    public Sound Throat(params (double Pitch, double Sharpness, double Gain)[] formants)
    {
        var source = Copy();
        Array.Clear(Samples);
        foreach (var (pitch, sharpness, gain) in formants) Add(source.Copy().Filter(Pass.Band, pitch, sharpness), 0, gain);
        return this;
    }

    public Sound Copy() => new((double[])Samples.Clone(), isLoop);

    // Lengths of the echoes in samples, without common divisors
    static readonly int[] paths = [1327, 1637, 1871, 2053, 2377, 2711, 3083, 3511];

    /// <summary>Adds reverberation: eight echoes that feed each other and get duller (a feedback delay network).</summary>
    /// <param name="seconds">How long the reverberation lasts.</param>
    /// <param name="wet">How loud the reverberation is.</param>
    /// <param name="ear">Each ear gets a slightly different reverberation.</param>
    public Sound Room(double seconds, double wet, double dullness = 0.35, int ear = 0)
    {
        var sound = isLoop ? this : Silence(Seconds + seconds).Add(this);
        double[] dry = sound.Samples, last = new double[paths.Length];
        double[][] lines = [.. paths.Select(p => new double[(int)(p * (1 + 0.037 * ear))])];
        double[] keep = [.. lines.Select(l => Math.Pow(0.001, l.Length / (seconds * Rate)))];
        var answer = new double[dry.Length];
        for (int round = isLoop ? 0 : 1; round < 2; round++)
            for (int i = 0; i < dry.Length; i++)
            {
                int now = round * dry.Length + i;
                double sum = 0, heard = 0;
                for (int k = 0; k < lines.Length; k++)
                {
                    double echo = lines[k][now % lines[k].Length];
                    last[k] += (echo - last[k]) * (1 - dullness);
                    sum += last[k];
                    heard += (k + ear) % 2 == 0 ? last[k] : -last[k];
                }
                for (int k = 0; k < lines.Length; k++)
                    lines[k][now % lines[k].Length] = dry[i] + keep[k] * (last[k] - sum * 2 / lines.Length);
                answer[i] = heard;
            }
        for (int i = 0; i < dry.Length; i++) dry[i] += answer[i] * wet;
        return sound;
    }

    /// <summary>The perceived loudness of the loudest moment: ears hear deep tones less, and very short sounds as quieter.</summary>
    public double Loudness()
    {
        var heard = Copy().Filter(Pass.High, 140, 0.6);
        heard.Add(Copy().Filter(Pass.High, 1800), 0, 0.6);
        int window = (int)(0.12 * Rate);
        double sum = 0, most = 0;
        for (int i = 0; i < Samples.Length; i++)
        {
            sum += heard.Samples[i] * heard.Samples[i];
            if (i >= window) sum -= heard.Samples[i - window] * heard.Samples[i - window];
            most = Math.Max(most, sum);
        }
        return Math.Sqrt(most / window);
    }

    /// <summary>Removes the DC offset, brings the sound to the common loudness and, except for loops, fades its ends.</summary>
    public Sound Finish()
    {
        const double loudness = 0.14, knee = 0.6, top = 0.92;
        Filter(Pass.High, 30);
        double mean = Samples.Average();
        Paint((_, s) => s - mean).Gain(loudness / Loudness());
        // Peaks are compressed softly instead of being clipped
        Paint((_, s) => Math.Abs(s) <= knee ? s : Math.Sign(s) * (knee
            + (top - knee) * Math.Tanh((Math.Abs(s) - knee) / (top - knee))));
        if (isLoop) return this;
        int end = Array.FindLastIndex(Samples, s => Math.Abs(s) > 0.0012) + 1;
        var sound = new Sound(Samples[..end], false);
        return sound.Shape(t => Math.Min(1, Math.Min(t / 0.0008, (sound.Seconds - t) / 0.03)));
    }
}
