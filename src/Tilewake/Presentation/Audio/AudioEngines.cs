using Loom.Audio;
using Loom.Frames;
using Loom.Ui;
using R3;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Ui.Framework;

namespace Tilewake.Presentation;

/// <summary>
/// Plays sounds of the world: panned to the side where they happen, quieter outside the picture and with a distant camera. A great bomb
/// asks for its sound on each tile that it hits, so only the nearest request for a pack is played in a frame. While the last sound of a
/// pack is still young, the next one is dropped, unless it is clearly nearer or somebody has clicked for it.
/// </summary>
public sealed class LoomWorldAudioEngine(IHost host, Sounds sounds, ISceneCamera camera, IAudioSettingDatabase settings,
    ITimeProvider timeProvider, FrameLoop loop)
    : IWorldAudioEngine, IInitializable, IDisposable
{
    // Each sound is played a little higher or lower by chance, so that repeated ones don't sound alike
    const float Detune = 0.06f;

    const float ClearlyNearer = 1.5f;

    // A click is heard even while the last sound of its pack is young, but quieter: long sounds of fast clicks would add up
    const float EarlyVolume = 0.5f;

    const float LargestBlast = 2;

    // How long a pack with SoundPackVo.Rests is heard, and how long it is silent then, in seconds
    const float ShortestWork = 2, LongestWork = 6, ShortestRest = 5, LongestRest = 16;

    readonly record struct Sounding(IVoice Voice, float Near, float Volume, bool IsBlast, float Start, float Seconds);

    // The nearest request of this frame for each pack, as its place in the picture: the edges are at -1 and 1
    readonly Dictionary<string, Vector2> requests = [];
    readonly Dictionary<string, Sounding> latest = [];
    readonly List<Sounding> playing = [];
    readonly Dictionary<string, (float Begin, float End)> rests = [];
    IDisposable subscriptions = Disposable.Empty;
    bool isClick;

    public void Initialize() => subscriptions = Disposable.Combine(
        loop.Add(FramePhase.Late, PlayRequests),
        camera.OnSize().Subscribe(size =>
        {
            foreach (var sound in playing) sound.Voice.Volume = sound.Volume * settings.GetVolumeByZoom(size);
        }));

    public void Play(string packName, Vector2 position)
    {
        var place = (camera.WorldToScreenPoint(position) / (Vector2)host.ScreenSize - new Vector2(0.5f)) * 2;
        if (!requests.TryGetValue(packName, out var nearest) || Distance(place) < Distance(nearest)) requests[packName] = place;
    }

    /// <summary>
    /// Call it when the player has clicked with a tool: then no sound of this frame is dropped because the last one of its pack is young.
    /// </summary>
    public void HearClick() => isClick = true;

    static float Distance(Vector2 place) => Math.Max(Math.Abs(place.X), Math.Abs(place.Y));

    void PlayRequests()
    {
        foreach (var (packName, place) in requests) PlayNow(packName, place);
        requests.Clear();
        isClick = false;
    }

    void PlayNow(string packName, Vector2 place)
    {
        if (sounds.Pack(packName) is not { } pack) return;
        float now = timeProvider.UnscaledTime, near = MathF.Pow(Math.Clamp(2 - Distance(place), 0, 1), 2);
        bool isEarly = latest.TryGetValue(packName, out var last) && now - last.Start < pack.Density * last.Seconds
            && near < ClearlyNearer * last.Near;
        if (isEarly && !isClick) return;
        if (near == 0 || pack.Rests && IsResting(packName, now) || sounds.Draw(pack) is not { } clip) return;
        playing.RemoveAll(p => p.Start + p.Seconds < now);
        float volume = pack.Volume * near * (isEarly ? EarlyVolume : 1), zoom = settings.GetVolumeByZoom(camera.Size);
        var voice = host.Speaker.Play(clip, volume * zoom, 1 + Detune * sounds.Between(-1, 1));
        // A sound that got no voice because louder ones play is not noted as the latest, so it doesn't suppress the next one of its pack
        if (!voice.IsPlaying) return;
        // A blast is made quieter only after it has a voice: when all voices are taken, the speaker refuses quiet sounds
        if (pack.Blast)
        {
            volume *= RoomForBlast(now);
            voice.Volume = volume * zoom;
        }
        voice.Pan = Math.Clamp(place.X, -1, 1) * 0.7f;
        var sound = new Sounding(voice, near, volume, pack.Blast, now, clip.Seconds);
        latest[packName] = sound;
        playing.Add(sound);
    }

    // The next rest is planned only when a sound is asked for after the last rest, so work that begins after a while is heard at once
    bool IsResting(string packName, float now)
    {
        var (begin, end) = rests.GetValueOrDefault(packName);
        if (now < end) return now >= begin;
        begin = now + sounds.Between(ShortestWork, LongestWork);
        rests[packName] = (begin, begin + sounds.Between(ShortestRest, LongestRest));
        return false;
    }

    /// <summary>
    /// How much quieter a blast begins while others still sound, so that the sum of many doesn't overdrive the loudspeaker (ducking).
    /// </summary>
    float RoomForBlast(float now)
    {
        float taken = 0;
        foreach (var sound in playing)
            if (sound.IsBlast)
            {
                float rest = 1 - (now - sound.Start) / sound.Seconds;
                taken += MathF.Pow(sound.Volume / LargestBlast * rest * rest, 2);
            }
        return 1 / (1 + 2 * taken);
    }

    public void Dispose() => subscriptions.Dispose();
}

/// <summary>A click on the control plays a sound, or starts or ends the one that goes on in the background.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field, AllowMultiple = true)]
public sealed class AudioEventAttribute(EAudioAction audioAction, string eventName, EEventType eventType = EEventType.OneShot) : Attribute
{
    public AudioEventAttribute() : this(EAudioAction.Play, AudioPack.CLICK) { }

    public AudioEvent Event => new(audioAction, eventName, eventType);
}

public sealed class UiReflectionAudioManager(IMainAudioEngine engine, IUiReflectionManager manager,
    IEnumerable<IUiReflectionSubscriber> subscribers) : AUiReflectionAttributeBased<AudioEventAttribute>(manager, subscribers)
{
    protected override void OnClick(UiNode view, object control, AudioEventAttribute attribute) => engine.Event(attribute.Event);
}

/// <summary>Sounds of the interface, and one background loop at a time.</summary>
public interface IMainAudioEngine
{
    void Event(AudioEvent audioEvent);
    void StopAll();
}

public sealed class LoomMainAudioEngine(IHost host, Sounds sounds) : IMainAudioEngine
{
    string? currentLoop;
    IVoice? loop;

    public void Event(AudioEvent audioEvent)
    {
        var (action, name, type) = audioEvent;
        if (type == EEventType.Loop && action == EAudioAction.Stop)
        {
            if (name == currentLoop) StopAll();
            return;
        }
        if (action == EAudioAction.Stop || type == EEventType.Loop && name == currentLoop) return;
        if (type == EEventType.Loop) StopAll();
        var pack = sounds.Pack(name);
        var clip = pack is null ? null : sounds.Draw(pack);
        var voice = clip is null ? null : host.Speaker.Play(clip, pack!.Volume, loop: type == EEventType.Loop);
        if (type != EEventType.Loop) return;
        currentLoop = name;
        loop = voice;
    }

    public void StopAll()
    {
        loop?.Stop();
        currentLoop = null;
        loop = null;
    }
}
