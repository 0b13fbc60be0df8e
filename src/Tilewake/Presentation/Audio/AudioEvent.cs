namespace Tilewake.Presentation;

public enum EAudioAction { Play, Stop }

public enum EEventType { OneShot, Loop }

/// <summary>A request for a sound: played once, or the one background loop started and stopped.</summary>
public readonly record struct AudioEvent(EAudioAction AudioAction, string EventName, EEventType EventType)
{
    public static AudioEvent OneShot(string name) => new(EAudioAction.Play, name, EEventType.OneShot);
    public static AudioEvent LoopPlay(string name) => new(EAudioAction.Play, name, EEventType.Loop);
    public static AudioEvent LoopStop(string name) => new(EAudioAction.Stop, name, EEventType.Loop);
}
