using Loom.Audio;
using Loom.Ui;
using R3;

namespace Tilewake.Presentation;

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
        var voice = sounds.Pack(name) is { } pack && sounds.Draw(pack) is { } clip ? host.Speaker.Play(clip, pack.Volume, loop: type == EEventType.Loop) : null;
        if (type == EEventType.Loop) (currentLoop, loop) = (name, voice);
    }

    public void StopAll()
    {
        loop?.Stop();
        (currentLoop, loop) = (null, null);
    }
}

/// <summary>Sounds that have a place in the world.</summary>
public interface IWorldAudioEngine
{
    void Play(string packName, Vector2 position);
}

/// <summary>The farther the camera, the quieter; what happens at the side is heard from there. A pack that only just began is not begun again.</summary>
public sealed class LoomWorldAudioEngine(IHost host, Sounds sounds, ISceneCamera camera, IAudioSettingDatabase settings, ITimeProvider timeProvider) : IWorldAudioEngine
{
    // Without asking the file, a sound counts as one second long
    const float Length = 1;

    readonly Dictionary<string, float> started = [];

    public void Play(string packName, Vector2 position)
    {
        if (sounds.Pack(packName) is not { } pack) return;
        float now = timeProvider.UnscaledTime;
        if (started.TryGetValue(packName, out float last) && now - last < pack.Density * Length) return;
        if (sounds.Draw(pack) is not { } clip) return;
        started[packName] = now;
        float side = (camera.WorldToScreenPoint(position).X / host.ScreenSize.x - 0.5f) * 2;
        if (Math.Abs(side) > 2) return;
        host.Speaker.Play(clip, pack.Volume * settings.GetVolumeByZoom(camera.Size)).Pan = Math.Clamp(side, -1, 1) * 0.7f;
    }
}

/// <summary>The sea and the wind over the land, quieter from far away.</summary>
public sealed class MapAmbience(IHost host, Sounds sounds, ISceneCamera camera, IAudioSettingDatabase settings) : IInitializable, IDisposable
{
    IVoice? voice;
    IDisposable subscription = Disposable.Empty;

    public void Initialize()
    {
        if (sounds.Pack(AudioPack.AMBIENCE) is not { } pack || sounds.Draw(pack) is not { } clip) return;
        voice = host.Speaker.Play(clip, loop: true);
        subscription = camera.OnSize().Subscribe(size => voice.Volume = pack.Volume * settings.GetVolumeByZoom(size));
    }

    public void Dispose()
    {
        subscription.Dispose();
        voice?.Stop();
    }
}

/// <summary>A click on the control plays a sound.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AudioEventAttribute(string eventName = AudioPack.CLICK) : Attribute
{
    public string EventName => eventName;
}

public sealed class UiReflectionAudioManager(IMainAudioEngine engine) : IViewHook
{
    public void Hook(object control, Attribute attribute)
    {
        if (control is Button button && attribute is AudioEventAttribute mark) button.OnClickAsObservable().Subscribe(_ => engine.Event(AudioEvent.OneShot(mark.EventName)));
    }
}
