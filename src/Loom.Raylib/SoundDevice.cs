using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Serilog;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>
/// What all sounds are played on. A thread of its own opens and closes it: either takes a while, and never ends if a sound server hangs.
/// While there is none, it looks for one every few seconds.
/// </summary>
sealed unsafe class SoundDevice : IDisposable
{
    // How long a device may ask for no samples until it counts as lost, in seconds
    const float LongestSilence = 3;

    static readonly TimeSpan Pause = TimeSpan.FromSeconds(4), LongestEnd = TimeSpan.FromSeconds(1);

    // The library's thread that plays, from its first request for samples on, and the number of its requests
    static volatile int player, requests;

    readonly AutoResetEvent closes = new(false);
    readonly Thread thread;
    volatile bool isOpen, isOver;
    int known;
    float silence;

    public SoundDevice()
    {
        thread = new Thread(Work) { Name = "SoundDevice", IsBackground = true };
        thread.Start();
    }

    /// <summary>Sounds may only be loaded and played while it is open.</summary>
    public bool IsOpen => isOpen;

    /// <summary>Whether it has stopped playing, such as when the sound server has ended.</summary>
    public bool IsLost(float seconds)
    {
        // After a long gap the device has not had time to ask either
        silence = requests == known && player != 0 ? silence + Math.Min(seconds, 0.1f) : 0;
        known = requests;
        return silence > LongestSilence;
    }

    /// <summary>Closes it and looks for another. Everything that was loaded must have been unloaded.</summary>
    public void Replace()
    {
        isOpen = false;
        silence = 0;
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
                AttachAudioMixedProcessor(&OnRequest);
                isOpen = true;
                closes.WaitOne();
                Close();
            }
            else
            {
                if (!isMissing) Log.Information("[SoundDevice] No loudspeaker was found: the game is silent");
                isMissing = true;
                closes.WaitOne(Pause);
            }
        }
    }

    static void Close()
    {
        DetachAudioMixedProcessor(&OnRequest);
        // The library waits for its thread, which on Linux sleeps until the sound server asks for samples: for ever if that has ended
        if (OperatingSystem.IsLinux()) LinuxSound.Wake(player, CloseAudioDevice);
        else CloseAudioDevice();
        player = 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnRequest(void* samples, uint count)
    {
        if (player == 0) player = OperatingSystem.IsLinux() ? LinuxSound.GetThread() : 1;
        requests++;
    }

    /// <summary>Waits for a moment until it is closed. The end of the program closes it, too.</summary>
    public void Dispose()
    {
        isOver = true;
        closes.Set();
        thread.Join(LongestEnd);
    }
}
