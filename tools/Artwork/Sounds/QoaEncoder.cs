using System.Buffers.Binary;

namespace Artwork.Sounds;

/// <summary>
/// Writes the "quite okay audio" format (QOA), which has a fifth of the size without audible loss. Each sample is predicted from the last
/// four (linear prediction); the error of the prediction is stored in three bits. Every twenty samples share a scale, the one with the
/// smallest error.
/// </summary>
static class QoaEncoder
{
    const int SliceLength = 20, FrameLength = SliceLength * 256, Memory = 4;

    static readonly int[] scales = [.. Enumerable.Range(1, 16).Select(i => (int)Math.Round(Math.Pow(i, 2.75)))];
    static readonly double[] steps = [0.75, -0.75, 2.5, -2.5, 4.5, -4.5, 7, -7];
    static readonly int[][] steppedScales = [.. scales.Select(s => steps
        .Select(d => (int)Math.Round(d * s, MidpointRounding.AwayFromZero)).ToArray())];

    /// <summary>Predicts the next sample and adjusts its weights to the error (a least mean squares filter).</summary>
    struct Guess()
    {
        public readonly int[] History = new int[Memory], Weights = [0, 0, -(1 << 13), 1 << 14];

        public readonly int Next()
        {
            int sum = 0;
            for (int i = 0; i < Memory; i++) sum += Weights[i] * History[i];
            return sum >> 13;
        }

        public readonly void Learn(int sample, int missed)
        {
            int delta = missed >> 4;
            for (int i = 0; i < Memory; i++) Weights[i] += History[i] < 0 ? -delta : delta;
            for (int i = 0; i < Memory - 1; i++) History[i] = History[i + 1];
            History[^1] = sample;
        }

        /// <summary>A penalty for large weights, because the file stores them in sixteen bits.</summary>
        public readonly long Excess()
        {
            long squares = 0;
            foreach (int weight in Weights) squares += (long)weight * weight;
            long excess = Math.Max(0, (squares >> 18) - 0x8ff);
            return excess * excess;
        }

        public readonly void CopyTo(Guess other)
        {
            History.CopyTo(other.History, 0);
            Weights.CopyTo(other.Weights, 0);
        }
    }

    public static byte[] Encode(double[][] channels, int rate)
    {
        int length = channels[0].Length;
        using var file = new MemoryStream();
        Span<byte> word = stackalloc byte[8];
        void write(Span<byte> word, ulong value)
        {
            BinaryPrimitives.WriteUInt64BigEndian(word, value);
            file.Write(word);
        }

        write(word, (ulong)0x716f6166 << 32 | (uint)length);
        var guesses = channels.Select(_ => new Guess()).ToArray();
        Guess trial = new(), best = new();
        int[] last = new int[channels.Length];
        void frame(int start)
        {
            Span<byte> word = stackalloc byte[8];
            int count = Math.Min(FrameLength, length - start), slices = (count + SliceLength - 1) / SliceLength;
            int size = 8 + channels.Length * (16 + 8 * slices);
            write(word, (ulong)channels.Length << 56 | (ulong)rate << 32 | (ulong)count << 16 | (uint)size);
            foreach (var guess in guesses)
            {
                write(word, Pack(guess.History));
                write(word, Pack(guess.Weights));
            }
            for (int slice = 0; slice < slices; slice++)
                for (int channel = 0; channel < channels.Length; channel++)
                {
                    int from = start + slice * SliceLength, to = Math.Min(from + SliceLength, start + count);
                    long least = long.MaxValue;
                    ulong chosen = 0;
                    // Starts with the scale of the last slice, which often fits, so that the other scales can be given up early
                    for (int i = 0; i < scales.Length; i++)
                    {
                        int scale = (last[channel] + i) % scales.Length;
                        guesses[channel].CopyTo(trial);
                        var (bits, error) = Slice(trial, channels[channel].AsSpan(from..to), scale, least);
                        if (error >= least) continue;
                        least = error;
                        chosen = bits;
                        trial.CopyTo(best);
                    }
                    last[channel] = (int)(chosen >> 60);
                    best.CopyTo(guesses[channel]);
                    write(word, chosen);
                }
        }

        // Encodes the last frame first and discards it, so that the prediction at the start of a loop fits its end
        frame((length - 1) / FrameLength * FrameLength);
        file.SetLength(8);
        for (int start = 0; start < length; start += FrameLength) frame(start);
        return file.ToArray();
    }

    static (ulong Bits, long Error) Slice(Guess guess, ReadOnlySpan<double> samples, int scale, long least)
    {
        ulong bits = (ulong)scale;
        long error = 0;
        foreach (double value in samples)
        {
            int sample = (int)Math.Round(value * short.MaxValue), expected = guess.Next(), missed = sample - expected;
            int code = 0;
            int[] offered = steppedScales[scale];
            for (int i = 1; i < offered.Length; i++)
                if (Math.Abs(missed - offered[i]) < Math.Abs(missed - offered[code])) code = i;
            int heard = Math.Clamp(expected + offered[code], short.MinValue, short.MaxValue);
            error += (long)(sample - heard) * (sample - heard) + guess.Excess();
            if (error >= least) break;
            guess.Learn(heard, offered[code]);
            bits = bits << 3 | (uint)code;
        }
        return (bits << 3 * (SliceLength - samples.Length), error);
    }

    static ulong Pack(int[] four) => four.Aggregate(0ul, (bits, value) => bits << 16 | (ushort)value);
}
