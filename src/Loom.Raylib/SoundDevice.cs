using Raylib_cs;
using Serilog;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>
/// The device on which all sounds are played. A thread of its own opens and closes it: either takes a while, and never ends if a sound
/// server hangs. While there is no device, the thread looks for one every few seconds.
/// </summary>
sealed unsafe class SoundDevice : IDisposable
{
    const string Name = "SoundDevice";

    // How long a device may play nothing until it counts as lost, in seconds
    const float LongestPause = 4;

    // Elsewhere than on Linux only the window library can look for a device, which may take a second
    static readonly TimeSpan SearchTime = TimeSpan.FromSeconds(OperatingSystem.IsLinux() ? 2 : 8), LongestEnd = TimeSpan.FromSeconds(1);

    readonly AutoResetEvent closes = new(false);
    readonly Thread thread;
    volatile bool isOpen, isOver;

    // Plays silence without end, which shows whether the device plays at all
    AudioStream silence;
    float pause;

    public SoundDevice()
    {
        thread = new Thread(Work) { Name = Name, IsBackground = true };
        thread.Start();
    }

    /// <summary>Sounds may only be loaded and played while it is open.</summary>
    public bool IsOpen => isOpen;

    /// <summary>Whether it has stopped playing, such as when the sound server has ended.</summary>
    public bool IsLost(float seconds)
    {
        // A long gap counts little: while the whole program stood still, the device has not played either
        pause += Math.Min(seconds, 0.1f);
        if (IsAudioStreamProcessed(silence))
        {
            // What is missing in the buffer counts as silence
            short sample = 0;
            UpdateAudioStream(silence, &sample, 1);
            pause = 0;
        }
        return pause > LongestPause;
    }

    /// <summary>Closes it and looks for another. Everything that was loaded must have been unloaded.</summary>
    public void Replace()
    {
        isOpen = false;
        pause = 0;
        closes.Set();
    }

    void Work()
    {
        bool isMissing = false;
        while (!isOver)
        {
            if (!OperatingSystem.IsLinux() || LinuxSound.HasOutput()) InitAudioDevice();
            if (IsAudioDeviceReady())
            {
                if (isMissing) Log.Information("[SoundDevice] A loudspeaker was found");
                isMissing = false;
                silence = LoadAudioStream(44100, 16, 1);
                PlayAudioStream(silence);
                isOpen = true;
                closes.WaitOne();
                Close();
            }
            else
            {
                if (!isMissing) Log.Information("[SoundDevice] No loudspeaker was found: the game is silent");
                isMissing = true;
                closes.WaitOne(SearchTime);
            }
        }
    }

    void Close()
    {
        UnloadAudioStream(silence);
        // The library waits for its own thread, which on Linux sleeps until the sound server asks for samples: for ever if that has ended.
        // So that thread is woken. It is found by its name, which is the one of the thread that opened the device
        if (OperatingSystem.IsLinux()) LinuxSound.Wake(Name, CloseAudioDevice);
        else CloseAudioDevice();
    }

    /// <summary>Waits up to a second until the device is closed. If that takes longer, the end of the program closes it.</summary>
    public void Dispose()
    {
        isOver = true;
        closes.Set();
        thread.Join(LongestEnd);
    }
}
