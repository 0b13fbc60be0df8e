using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Loom.Raylib;

/// <summary>What the window library lacks on Linux to run without a loudspeaker, and to go on when the sound server has ended.</summary>
[SupportedOSPlatform("linux")]
static unsafe class LinuxSound
{
    const int Playback = 1, Samples16 = 3, NoWaiting = 1, WindowChanged = 28;

    [StructLayout(LayoutKind.Sequential)]
    readonly struct Format(int samples, uint rate, byte channels)
    {
        readonly int samples = samples;
        readonly uint rate = rate;
        readonly byte channels = channels;
    }

    static readonly bool hasPulse = NativeLibrary.TryLoad("libpulse-simple.so.0", out _),
        hasAlsa = NativeLibrary.TryLoad("libasound.so.2", out _);

    static bool hadServer;

    /// <summary>
    /// Whether a sound server has an output, or else the system itself. The window library may only look for one after this: each time it
    /// looks in vain, it leaks memory and a connection.
    /// </summary>
    public static bool HasOutput()
    {
        if (hasPulse && ServerHasOutput()) hadServer = true;
        // A server that starts again needs the sound card: the game must not have taken it meanwhile
        else if (hadServer || !hasAlsa || !CardHasOutput()) return false;
        return true;
    }

    static bool ServerHasOutput()
    {
        // Without an address, the PulseAudio library would start a server of its own
        string? server = Environment.GetEnvironmentVariable("PULSE_SERVER") is not null ? null
            : $"unix:{Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run"}/pulse/native";
        nint stream = OpenStream(server, "Tilewake", Playback, null, "Tilewake", new(Samples16, 44100, 2), 0, 0, 0);
        if (stream != 0) CloseStream(stream);
        return stream != 0;
    }

    static bool CardHasOutput()
    {
        // Otherwise the ALSA library would print its errors to the console
        SetErrorHandler(&OnError);
        foreach (string name in new[] { "default", "dmix" })
            if (OpenCard(out nint card, name, 0, NoWaiting) == 0)
            {
                CloseCard(card);
                return true;
            }
        return false;
    }

    // Ignores the errors of the ALSA library. They come with further arguments, which may be left out here
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnError(sbyte* file, int line, sbyte* function, int error, sbyte* format) { }

    [DllImport("libpulse-simple.so.0", EntryPoint = "pa_simple_new")]
    static extern nint OpenStream(string? server, string program, int direction, string? device, string name, in Format format, nint places,
        nint buffer, nint error);

    [DllImport("libpulse-simple.so.0", EntryPoint = "pa_simple_free")]
    static extern void CloseStream(nint stream);

    [DllImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    static extern int SetErrorHandler(delegate* unmanaged[Cdecl]<sbyte*, int, sbyte*, int, sbyte*, void> handler);

    [DllImport("libasound.so.2", EntryPoint = "snd_pcm_open")]
    static extern int OpenCard(out nint card, string name, int direction, int mode);

    [DllImport("libasound.so.2", EntryPoint = "snd_pcm_close")]
    static extern int CloseCard(nint card);

    /// <summary>
    /// Calls an action that waits for the threads with this name. They may wait for ever in a system call, so signals interrupt it (EINTR)
    /// until the action has returned.
    /// </summary>
    public static void Wake(string name, Action action)
    {
        int[] threads = [.. Directory.GetDirectories("/proc/self/task").Where(t => NameOf(t) == name).Select(t => int.Parse(Path.GetFileName(t)))];
        // Without a handler the system would drop the signal
        using var handler = PosixSignalRegistration.Create(PosixSignal.SIGWINCH, _ => { });
        using var timer = new Timer(_ =>
        {
            foreach (int thread in threads) Signal(Environment.ProcessId, thread, WindowChanged);
        }, null, 0, 20);
        action();
    }

    static string NameOf(string thread)
    {
        try { return File.ReadAllText(Path.Combine(thread, "comm")).TrimEnd(); }
        // The thread has just ended
        catch (IOException) { return ""; }
    }

    [DllImport("libc", EntryPoint = "tgkill")]
    static extern int Signal(int process, int thread, int signal);
}
