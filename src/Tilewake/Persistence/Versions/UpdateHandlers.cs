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
        File.Move(path, SafeFile.FreeName(Path.Combine(folder, name)));
    }
}

/// <summary>Releases that cannot read the worlds before them begin with empty slots.</summary>
public abstract class ARemoveSavesUpdateHandler(GameOptions options) : IVersionUpdateHandler
{
    const int SAVE_SLOT_COUNT = 15;

    public abstract Version Version { get; }

    public void Handle()
    {
        for (int i = 0; i < SAVE_SLOT_COUNT; i++)
        {
            OldFiles.Keep(options, "preview" + i);
            OldFiles.Keep(options, WorldFiles.OfSlot(i));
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

/// <summary>The world that is played used to lie in slot 0.</summary>
public sealed class UpdateHandlerTo_1_4_1(GameOptions options, IPlayerPrefsManager playerPrefsManager) : IVersionUpdateHandler
{
    public Version Version => new(1, 4, 1);

    public void Handle()
    {
        OldFiles.Keep(options, "preview0");
        string from = Path.Combine(options.DataFolder, WorldFiles.OfSlot(0)), to = Path.Combine(options.DataFolder, WorldFiles.AutoSave);
        if (!File.Exists(from)) return;
        OldFiles.Keep(options, WorldFiles.AutoSave);
        File.Move(from, to);
        string version = playerPrefsManager.GetString(WorldFiles.VersionKeyOf(WorldFiles.OfSlot(0)));
        if (version != "") playerPrefsManager.SetString(WorldFiles.VersionKeyOf(WorldFiles.AutoSave), version);
    }
}
