using Loom.Audio;
using Raylib_cs;
using Serilog;
using static Raylib_cs.Raylib;

namespace Loom.Raylib;

/// <summary>Plays sounds and loops; without a device, or without a whole file, there is silence.</summary>
sealed class RaylibSpeaker : ISpeaker, IDisposable
{
    const int MostVoices = 24;

    // When all places are taken, a sound gets one if it is this many times as loud as the quietest of the others
    const float Louder = 2;

    // Samples in each of the two buffers of a loop (double buffering): it goes on through half a second in which no frame comes
    const int LoopBuffer = 32_768;

    // How long a minimised game takes to fall silent, and to come back, in seconds
    const float HideTime = 0.15f;

    sealed class Silence : IVoice
    {
        public static readonly Silence Instance = new();
        public bool IsPlaying => false;
        public float Volume { get; set; }
        public float Pan { get; set; }
        public void Stop() { }
    }

    /// <summary>A sound that has ended gives its buffer back. Callers may still hold its voice; their calls then do nothing.</summary>
    abstract class Voice : IVoice
    {
        float volume, pan;

        public bool IsOver { get; private set; }
        public bool IsPlaying => !IsOver && Plays;

        public float Volume
        {
            get => volume;
            set
            {
                volume = value;
                if (!IsOver) SetVolume(value);
            }
        }

        public float Pan
        {
            get => pan;
            set
            {
                pan = value;
                if (!IsOver) SetPan(0.5f - value / 2);
            }
        }

        public virtual void Stop() => End();

        public void End()
        {
            if (IsOver) return;
            IsOver = true;
            Release();
        }

        /// <summary>Unloads what belongs to the device. Loops begin again on the next one, other sounds end.</summary>
        public virtual void LeaveDevice() => End();

        /// <summary>Fills the buffer of the loudspeaker.</summary>
        public virtual void Feed(float seconds) { }

        protected abstract bool Plays { get; }
        protected abstract void SetVolume(float value);
        protected abstract void SetPan(float value);
        protected abstract void Release();
    }

    sealed class Shot : Voice
    {
        readonly Sound sound;

        public Shot(Sound source, float volume, float pitch)
        {
            sound = LoadSoundAlias(source);
            Volume = volume;
            SetSoundPitch(sound, pitch);
            PlaySound(sound);
        }

        protected override bool Plays => IsSoundPlaying(sound);
        protected override void SetVolume(float value) => SetSoundVolume(sound, value);
        protected override void SetPan(float value) => SetSoundPan(sound, value);
        protected override void Release() => UnloadSoundAlias(sound);
    }

    /// <summary>
    /// Fades in and out, and from one volume to another: a sound that begins or ends in the middle of a wave clicks. A loop takes a moment
    /// to get loud, so one that is stopped at once, as by a tap with a tool, goes on until it was heard. While there is no device it waits
    /// for one.
    /// </summary>
    sealed class Loop : Voice
    {
        const float FadeTime = 0.5f, ShortestTime = 0.8f;

        readonly string file;
        readonly float pitch;
        Music? music;
        float heard, age;
        bool isLeaving;

        public Loop(string file, float volume, float pitch)
        {
            this.file = file;
            this.pitch = pitch;
            Volume = volume;
        }

        public bool HasBegun => music is not null;

        /// <returns>False if the file can't be read.</returns>
        public bool Begin()
        {
            var read = LoadMusicStream(file);
            if (!IsMusicValid(read)) return false;
            read.Looping = true;
            music = read;
            SetMusicPitch(read, pitch);
            SetMusicVolume(read, 0);
            SetPan(0.5f - Pan / 2);
            PlayMusicStream(read);
            return true;
        }

        public override void LeaveDevice()
        {
            Release();
            music = null;
            heard = 0;
        }

        public override void Feed(float seconds)
        {
            if (music is not { } playing) return;
            age += seconds;
            float wanted = isLeaving && age >= ShortestTime ? 0 : Volume;
            heard += Math.Clamp(wanted - heard, -seconds / FadeTime, seconds / FadeTime);
            SetMusicVolume(playing, heard);
            UpdateMusicStream(playing);
        }

        public override void Stop() => isLeaving = true;
        protected override bool Plays => !isLeaving || music is not null && (age < ShortestTime || heard > 0);
        protected override void SetVolume(float value) { }

        protected override void SetPan(float value)
        {
            if (music is { } playing) SetMusicPan(playing, value);
        }

        protected override void Release()
        {
            if (music is { } playing) UnloadMusicStream(playing);
        }
    }

    readonly SoundDevice device = new();
    readonly List<Clip> loaded = [];
    readonly List<Voice> voices = [];
    bool isReady;
    float shown = 1;

    public RaylibSpeaker() => SetAudioStreamBufferSizeDefault(LoopBuffer);

    public float MasterVolume { get; set; } = 1;

    public IVoice Play(Clip clip, float volume = 1, float pitch = 1, bool loop = false)
    {
        // Without a device, loops wait for one. Other sounds would come too late
        if (clip.Handle is Silence || !isReady && !loop) return Silence.Instance;
        if (!loop && voices.Count >= MostVoices && !MakeRoom(volume)) return Silence.Instance;
        if (Start(clip, volume, pitch, loop) is not { } voice)
        {
            Log.Warning("[RaylibSpeaker] The sound {Clip} is missing or damaged", clip.Name);
            clip.Handle = Silence.Instance;
            return Silence.Instance;
        }
        voices.Add(voice);
        return voice;
    }

    /// <returns>Null if the file can't be read: the window library would end the program.</returns>
    Voice? Start(Clip clip, float volume, float pitch, bool loop)
    {
        if (clip.Seconds == 0) return null;
        if (loop)
        {
            var endless = new Loop(clip.File, volume, pitch);
            return !isReady || endless.Begin() ? endless : null;
        }
        if (clip.Handle is not Sound sound)
        {
            sound = LoadSound(clip.File);
            if (!IsSoundValid(sound)) return null;
            clip.Handle = sound;
            loaded.Add(clip);
        }
        return new Shot(sound, volume, pitch);
    }

    /// <summary>Ends the quietest sound if the new one is much louder (voice stealing).</summary>
    bool MakeRoom(float volume)
    {
        int quietest = -1;
        float least = volume / Louder;
        for (int i = 0; i < voices.Count; i++)
        {
            if (voices[i] is not Shot shot) continue;
            float heard = shot.IsPlaying ? shot.Volume : 0;
            if (heard > least) continue;
            quietest = i;
            least = heard;
        }
        if (quietest < 0) return false;
        voices[quietest].End();
        voices.RemoveAt(quietest);
        return true;
    }

    /// <summary>Reads loops ahead, frees sounds that have ended, keeps a minimised game silent, and changes to another device.</summary>
    public void Update(bool isMinimised)
    {
        float change = GetFrameTime() / HideTime;
        shown += Math.Clamp((isMinimised ? 0 : 1) - shown, -change, change);
        if (isReady && device.IsLost(GetFrameTime()))
        {
            LeaveDevice();
            device.Replace();
        }
        isReady = device.IsOpen;
        if (isReady) SetMasterVolume(MasterVolume * shown);
        for (int i = voices.Count - 1; i >= 0; i--)
        {
            if (!voices[i].IsPlaying)
            {
                voices[i].End();
                voices.RemoveAt(i);
            }
            else voices[i].Feed(GetFrameTime());
        }
        // It takes a few milliseconds to begin a loop, so at most one begins before each picture
        if (isReady && voices.Find(v => v is Loop { HasBegun: false }) is Loop loop && !loop.Begin()) loop.End();
    }

    void LeaveDevice()
    {
        foreach (var voice in voices) voice.LeaveDevice();
        foreach (var clip in loaded)
        {
            UnloadSound((Sound)clip.Handle!);
            clip.Handle = null;
        }
        loaded.Clear();
    }

    public void Dispose()
    {
        LeaveDevice();
        device.Dispose();
    }
}
