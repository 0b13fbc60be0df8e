using System.Text;
using Serilog;

namespace Tilewake.Persistence;

public interface IAppVersionService
{
    Version GetVersion();
}

/// <summary>Changes the files of older versions of the game, as one release needs it.</summary>
public interface IVersionUpdateHandler
{
    Version Version { get; }
    void Handle();
}

/// <summary>Holds the running version. At the start it runs the update handlers of all versions since the last start.</summary>
public sealed class AppVersionService : IAppVersionService
{
    const string APP_VERSION_KEY = "AppVersion";

    readonly Version version;

    public AppVersionService(GameOptions options, IPlayerPrefsManager playerPrefs, DataFiles files,
        IEnumerable<IVersionUpdateHandler> updateHandlers)
    {
        version = Version.Stored(options.Version);
        // At the game's first start there are no files of older versions
        if (playerPrefs.GetString(APP_VERSION_KEY) is { Length: > 0 } text)
        {
            // This file holds the version while the preferences can't be written. Without it the handlers would run again at the next
            // start, and move away the worlds that were saved meanwhile
            var updated = files.Get("updated", EBackup.None);
            Update(Version.Stored(updated.Load(Encoding.UTF8.GetString).Value ?? text), updateHandlers);
            if (!playerPrefs.IsKept) updated.Keep(Encoding.UTF8.GetBytes(options.Version));
            else if (updated.Exists()) updated.Remove();
        }
        playerPrefs.SetString(APP_VERSION_KEY, options.Version);
        playerPrefs.Save();
    }

    void Update(Version stored, IEnumerable<IVersionUpdateHandler> handlers)
    {
        foreach (var handler in handlers.Where(h => stored < h.Version && h.Version <= version).OrderBy(h => h.Version))
        {
            try { handler.Handle(); }
            catch (Exception e) { Log.Warning(e, "[AppVersionService] {Handler} failed", handler.GetType().Name); }
        }
    }

    public Version GetVersion() => version;
}
