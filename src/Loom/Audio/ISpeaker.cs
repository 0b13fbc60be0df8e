namespace Loom.Audio;

/// <summary>A sound file; the host reads it when it is first played.</summary>
public sealed class Clip(string name, string file)
{
    public string Name => name;
    public string File => file;
    public object? Handle { get; set; }
}

/// <summary>A sound that was started; what has ended by itself may still be changed or stopped.</summary>
public interface IVoice
{
    float Volume { get; set; }

    /// <summary>From -1, left, to 1, right.</summary>
    float Pan { get; set; }

    void Stop();
}

public interface ISpeaker
{
    float MasterVolume { get; set; }

    IVoice Play(Clip clip, float volume = 1, float pitch = 1, bool loop = false);
}
