namespace Artwork.Sounds;

/// <summary>Makes all sounds out of sines and noise, and writes them as wave files.</summary>
public static class SoundFiles
{
    const int Rate = 22_050;

    public static void Draw()
    {
        Write("click", Make(0.07, t => 0.5 * Wood(t, 950, 70) + 0.3 * Wood(t, 1750, 130) + 0.25 * Noise(t, 1) * Math.Exp(-t * 400)));
        Write("tree-spawn", Make(0.7, t => 0.6 * Math.Sin(Phase(150, 60, t, 0.2)) * Math.Exp(-t * 14) + 0.5 * Leaves(t, 0.05, 0.5, 2)));
        Write("bush-spawn", Make(0.45, t => 0.6 * Leaves(t, 0.0, 0.35, 3)));
        Write("ambience", Loop(24, 2));
    }

    static double Wood(double t, double pitch, double decay) => Math.Sin(t * pitch * Math.Tau) * Math.Exp(-t * decay);

    // The phase of a tone that falls from one pitch to another
    static double Phase(double from, double to, double t, double time) => Math.Tau * (to * t + (from - to) * time * (1 - Math.Exp(-t / time)));

    static double Noise(double t, uint seed)
    {
        uint n = (uint)(t * Rate) * 747796405u + seed * 2891336453u;
        n = (n >> (int)((n >> 28) + 4) ^ n) * 277803737u;
        return ((n >> 22 ^ n) & 0xffff) / 32768.0 - 1;
    }

    // Many short brushes of noise
    static double Leaves(double t, double from, double length, uint seed)
    {
        double at = (t - from) / length;
        if (at is < 0 or > 1) return 0;
        double grain = Math.Pow(0.5 + 0.5 * Math.Sin(t * 93 + 7 * Math.Sin(t * 31)), 3);
        return (Noise(t, seed) - Noise(t - 1.0 / Rate, seed)) * 0.5 * grain * Math.Sin(at * Math.PI);
    }

    static double[] Make(double seconds, Func<double, double> sample) => [.. Enumerable.Range(0, (int)(seconds * Rate)).Select(i => sample((double)i / Rate))];

    // Waves that come and go, wind over the grass, and now and then a bird. Its end runs into its beginning
    static double[] Loop(double seconds, double overlap)
    {
        int length = (int)(seconds * Rate), more = (int)(overlap * Rate);
        var all = new double[length + more];
        double sea = 0, wind = 0, deep = 0;
        for (int i = 0; i < all.Length; i++)
        {
            double t = (double)i / Rate, noise = Noise(t, 9);
            double swell = Math.Pow(0.5 + 0.5 * Math.Sin(t * Math.Tau / 8), 2), gust = 0.5 + 0.5 * Math.Sin(t * Math.Tau / 12 + 1);
            sea += (noise - sea) * (0.05 + 0.12 * swell);
            wind += (noise - wind) * 0.02;
            deep += (wind - deep) * 0.004;
            all[i] = sea * (0.10 + 0.30 * swell) + (wind - deep) * (0.5 + 0.5 * gust) + Birds(t);
        }
        for (int i = 0; i < more; i++) all[i] = all[i] * i / more + all[length + i] * (more - i) / more;
        return all[..length];
    }

    static double Birds(double t)
    {
        double sum = 0;
        foreach (var (start, pitch, calls) in (ReadOnlySpan<(double, double, int)>)[(3.1, 2900, 3), (9.4, 3500, 2), (10.6, 3300, 2), (16.2, 2500, 4), (20.7, 3700, 2)])
            for (int call = 0; call < calls; call++)
            {
                double at = t - start - call * 0.17;
                if (at is > 0 and < 0.11) sum += 0.035 * Math.Sin(Phase(pitch * 1.25, pitch, at, 0.05)) * Math.Sin(at / 0.11 * Math.PI);
            }
        return sum;
    }

    static void Write(string name, double[] samples)
    {
        Directory.CreateDirectory(Files.Assets("sounds"));
        using var writer = new BinaryWriter(File.Create(Files.Assets("sounds", name + ".wav")));
        int bytes = samples.Length * 2;
        writer.Write("RIFF"u8);
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(Rate * 2);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(bytes);
        double peak = Math.Max(0.001, samples.Max(Math.Abs));
        foreach (double sample in samples) writer.Write((short)(sample / peak * 0.8 * short.MaxValue));
    }
}
