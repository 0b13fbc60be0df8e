using Loom.Audio;
using Raylib_cs;
using Serilog;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>Plays sounds and loops; without a device, or without the file, there is silence.</summary>
sealed class RaylibSpeaker : ISpeaker, IDisposable
{
    const int MostVoices = 24;

    sealed class Silence : IVoice
    {
        public static readonly Silence Instance = new();
        public bool IsPlaying => false;
        public float Volume { get; set; }
        public float Pan { get; set; }
        public void Stop() { }
    }

    sealed class Shot(Sound sound) : IVoice
    {
        float volume = 1, pan;

        public Sound Sound => sound;
        public bool IsPlaying => IsSoundPlaying(sound);
        public float Volume { get => volume; set => SetSoundVolume(sound, volume = value); }
        public float Pan { get => pan; set => SetSoundPan(sound, 0.5f - (pan = value) / 2); }
        public void Stop() => StopSound(sound);
    }

    sealed class Loop(Music music) : IVoice
    {
        float volume = 1, pan;

        public Music Music => music;
        public bool IsPlaying { get; private set; } = true;
        public float Volume { get => volume; set => SetMusicVolume(music, volume = value); }
        public float Pan { get => pan; set => SetMusicPan(music, 0.5f - (pan = value) / 2); }

        public void Stop()
        {
            if (IsPlaying) StopMusicStream(music);
            IsPlaying = false;
        }
    }

    readonly bool isReady;
    readonly List<Sound> sounds = [];
    readonly List<Shot> shots = [];
    readonly List<Loop> loops = [];

    public RaylibSpeaker()
    {
        InitAudioDevice();
        isReady = IsAudioDeviceReady();
        if (!isReady) Log.Information("[RaylibSpeaker] No loudspeaker was found: the game is silent");
    }

    public float MasterVolume
    {
        get => field;
        set
        {
            field = value;
            if (isReady) SetMasterVolume(value);
        }
    } = 1;

    public IVoice Play(Clip clip, float volume = 1, float pitch = 1, bool loop = false)
    {
        if (!isReady) return Silence.Instance;
        if (loop)
        {
            if (!File.Exists(clip.File)) return Missing(clip);
            var music = LoadMusicStream(clip.File);
            music.Looping = true;
            var voice = new Loop(music) { Volume = volume };
            SetMusicPitch(music, pitch);
            PlayMusicStream(music);
            loops.Add(voice);
            return voice;
        }

        if (clip.Handle is not Sound sound)
        {
            if (!File.Exists(clip.File)) return Missing(clip);
            clip.Handle = sound = LoadSound(clip.File);
            sounds.Add(sound);
        }
        if (shots.Count >= MostVoices) return Silence.Instance;
        var shot = new Shot(LoadSoundAlias(sound)) { Volume = volume };
        SetSoundPitch(shot.Sound, pitch);
        PlaySound(shot.Sound);
        shots.Add(shot);
        return shot;
    }

    static IVoice Missing(Clip clip)
    {
        Log.Warning("[RaylibSpeaker] The sound {Clip} is missing", clip.Name);
        return Silence.Instance;
    }

    /// <summary>Feeds the loops and lets go of what has ended.</summary>
    public void Update()
    {
        for (int i = shots.Count - 1; i >= 0; i--)
        {
            if (shots[i].IsPlaying) continue;
            UnloadSoundAlias(shots[i].Sound);
            shots.RemoveAt(i);
        }
        for (int i = loops.Count - 1; i >= 0; i--)
        {
            if (loops[i].IsPlaying) UpdateMusicStream(loops[i].Music);
            else
            {
                UnloadMusicStream(loops[i].Music);
                loops.RemoveAt(i);
            }
        }
    }

    public void Dispose()
    {
        foreach (var loop in loops) loop.Stop();
        foreach (var shot in shots) shot.Stop();
        Update();
        foreach (var sound in sounds) UnloadSound(sound);
        if (isReady) CloseAudioDevice();
    }
}
