using Loom.Frames;
using R3;
using Tilewake.Persistence;

namespace Tilewake.Presentation;

public interface IAudioService
{
    AudioSettingDto Setting { get; }
    Observable<AudioSettingDto> OnVolumeChange();

    /// <summary>Is heard at once, and kept by <see cref="Save"/>.</summary>
    void SetMasterVolume(float volume);

    void Save();
}

public sealed class AudioService(IAudioSettingDatabase database, DataFiles files, IHost host)
    : IAudioService, IInitializable, IDisposable
{
    readonly AudioSettingDao dao = new(files);
    readonly Subject<AudioSettingDto> changes = new();

    public AudioSettingDto Setting { get; private set; } = new(database.DefaultMasterVolume);
    public Observable<AudioSettingDto> OnVolumeChange() => changes;

    public void Initialize()
    {
        SetMasterVolume(dao.Load(Setting).MasterVolume);
        Save();
    }

    public void SetMasterVolume(float volume)
    {
        Setting = new(float.IsFinite(volume) ? Math.Clamp(volume, 0, 1) : database.DefaultMasterVolume);
        host.Speaker.MasterVolume = Setting.MasterVolume;
        changes.OnNext(Setting);
    }

    public void Save() => dao.Save(Setting);
    public void Dispose() => changes.Dispose();
}
