/*
 * Keeps the speaker's master volume in step with the player's settings: a change goes into one
 * reactive property, the subscription made in Initialize passes it on, and only Save stores it.
 */
using Loom.Frames;
using R3;
using Tilewake.Persistence;

namespace Tilewake.Presentation;

public interface IAudioService
{
    AudioSettingDto Setting { get; }
    Observable<AudioSettingDto> OnVolumeChange();

    /// <summary>Changes the volume at once; <see cref="Save"/> stores it.</summary>
    void SetMasterVolume(float volume);

    void Save();
}

public sealed class AudioService(PlayerSettings settings, IAudioSettingDatabase database, IHost host)
    : IAudioService, IInitializable, IDisposable
{
    readonly ReactiveProperty<AudioSettingDto> setting = settings.Of<AudioSettingDto>();
    IDisposable subscription = Disposable.Empty;

    public AudioSettingDto Setting => setting.Value;
    /// <summary>
    /// Leaves out the current value, which a ReactiveProperty hands to each new subscriber at once.
    /// </summary>
    public Observable<AudioSettingDto> OnVolumeChange() => setting.Skip(1);

    public void Initialize()
    {
        subscription = setting.Subscribe(now => host.Speaker.MasterVolume = now.MasterVolume);
        Save();
    }

    /// <summary>
    /// Clamping would let NaN through, so a volume that isn't finite becomes the default; 1.7
    /// becomes 1.
    /// </summary>
    public void SetMasterVolume(float volume) => setting.Value = setting.Value with
    {
        MasterVolume = float.IsFinite(volume) ? Math.Clamp(volume, 0, 1) : database.DefaultMasterVolume,
    };

    public void Save() => settings.Save<AudioSettingDto>();
    public void Dispose() => subscription.Dispose();
}
