namespace Tilewake.Persistence;

/// <summary>Keeps files that the game no longer reads in a folder of their own.</summary>
static class OldFiles
{
    public static void Keep(GameOptions options, string name)
    {
        string path = Path.Combine(options.DataFolder, name);
        if (!File.Exists(path)) return;
        string folder = Path.Combine(options.DataFolder, "old");
        Directory.CreateDirectory(folder);
        File.Move(path, FileUtils.FreeName(Path.Combine(folder, name)));
    }
}

/// <summary>For releases that can't read older worlds: moves all saved worlds aside, so that the slots are empty.</summary>
public abstract class ARemoveSavesUpdateHandler(GameOptions options) : IVersionUpdateHandler
{
    const int SAVE_SLOT_COUNT = 15;

    public abstract Version Version { get; }

    public void Handle()
    {
        for (int i = 0; i < SAVE_SLOT_COUNT; i++)
        {
            OldFiles.Keep(options, "preview" + i);
            OldFiles.Keep(options, GameStateDaoFactory.WORLD_FILE_NAME + i);
        }
    }
}

public sealed class UpdateHandlerTo_1_3_0(GameOptions options) : ARemoveSavesUpdateHandler(options)
{
    public override Version Version => new(1, 3, 0);
}

public sealed class UpdateHandlerTo_1_4_0(GameOptions options) : ARemoveSavesUpdateHandler(options)
{
    public override Version Version => new(1, 4, 0);
}

/// <summary>Before this version, the world being played was in slot 0. It moves to a file of its own.</summary>
public sealed class UpdateHandlerTo_1_4_1(GameOptions options, IPlayerPrefsManager playerPrefsManager) : IVersionUpdateHandler
{
    const string SAVE_KEY_OLD = GameStateDaoFactory.SAVE_KEY + "0", WORLD_FILE_NAME_OLD = GameStateDaoFactory.WORLD_FILE_NAME + "0";

    public Version Version => new(1, 4, 1);

    public void Handle()
    {
        OldFiles.Keep(options, "preview0");
        string from = Path.Combine(options.DataFolder, WORLD_FILE_NAME_OLD);
        if (!File.Exists(from)) return;
        string to = Path.Combine(options.DataFolder, AutoSaveGameStateDaoFactory.WORLD_FILE_NAME);
        // This file exists only if a newer version of the game was played in this folder before. ReturnedWorlds gives its world a slot
        if (File.Exists(to)) File.Move(to, FileUtils.FreeName(to + FileUtils.Newer));
        File.Move(from, to);
        string version = playerPrefsManager.GetString(SAVE_KEY_OLD);
        if (version != "") playerPrefsManager.SetString(AutoSaveGameStateDaoFactory.SAVE_KEY, version);
    }
}
