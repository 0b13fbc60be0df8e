using System.Buffers.Binary;

namespace Loom.Audio;

/// <summary>A sound file; the host reads it when it is first played.</summary>
public sealed class Clip(string name, string file)
{
    public string Name => name;
    public string File => file;
    public object? Handle { get; set; }

    /// <summary>How long it plays, after the head of its file.</summary>
    public float Seconds { get; } = ReadLength(file);

    static float ReadLength(string file)
    {
        Span<byte> head = stackalloc byte[12];
        using var stream = System.IO.File.OpenRead(file);
        if (stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length || !head.StartsWith("qoaf"u8)) return 0;
        uint samples = BinaryPrimitives.ReadUInt32BigEndian(head[4..]), rate = BinaryPrimitives.ReadUInt32BigEndian(head[8..]) & 0xff_ffff;
        return rate == 0 ? 0 : (float)samples / rate;
    }
}

/// <summary>A sound that was started; what has ended by itself may still be changed or stopped.</summary>
public interface IVoice
{
    /// <summary>False from the start if louder sounds took all places.</summary>
    bool IsPlaying { get; }

    float Volume { get; set; }

    /// <summary>From -1, left, to 1, right.</summary>
    float Pan { get; set; }

    /// <summary>A loop fades out, but is heard for a moment at least.</summary>
    void Stop();
}

public interface ISpeaker
{
    float MasterVolume { get; set; }

    IVoice Play(Clip clip, float volume = 1, float pitch = 1, bool loop = false);
}
