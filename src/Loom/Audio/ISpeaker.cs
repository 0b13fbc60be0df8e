using System.Buffers.Binary;

namespace Loom.Audio;

/// <summary>A sound file. The host decodes it when it is first played.</summary>
public sealed class Clip(string name, string file)
{
    public string Name => name;
    public string File => file;
    public object? Handle { get; set; }

    /// <summary>How long it plays; 0 if its file can't be read or is damaged.</summary>
    public float Seconds { get; } = ReadLength(file);

    // A QOA file begins with its number of samples. Then come frames, each with its format, samples and length in bytes. If these don't add
    // up, the file is damaged
    static float ReadLength(string file)
    {
        const int FrameHead = 8;
        ReadOnlySpan<byte> bytes;
        try { bytes = System.IO.File.ReadAllBytes(file); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return 0; }
        if (bytes.Length < 8 + FrameHead || !bytes.StartsWith("qoaf"u8)) return 0;
        long samples = BinaryPrimitives.ReadUInt32BigEndian(bytes[4..]), found = 0;
        var format = bytes[8..12];
        int at = 8;
        while (at + FrameHead <= bytes.Length && bytes[at..].StartsWith(format))
        {
            found += BinaryPrimitives.ReadUInt16BigEndian(bytes[(at + 4)..]);
            at += Math.Max(FrameHead, (int)BinaryPrimitives.ReadUInt16BigEndian(bytes[(at + 6)..]));
        }
        uint rate = BinaryPrimitives.ReadUInt32BigEndian(format) & 0xff_ffff;
        return at != bytes.Length || found != samples || rate == 0 ? 0 : (float)samples / rate;
    }
}

/// <summary>A sound that was started. It may still be changed or stopped after it has ended by itself.</summary>
public interface IVoice
{
    /// <summary>False from the start if louder sounds took all places.</summary>
    bool IsPlaying { get; }

    float Volume { get; set; }

    /// <summary>From -1, left, to 1, right.</summary>
    float Pan { get; set; }

    /// <summary>Ends the sound. A loop fades out, but not before it has been heard for a moment.</summary>
    void Stop();
}

public interface ISpeaker
{
    float MasterVolume { get; set; }

    IVoice Play(Clip clip, float volume = 1, float pitch = 1, bool loop = false);
}
