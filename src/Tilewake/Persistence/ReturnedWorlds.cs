using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>
/// An older version of the game moves worlds that it can't read aside. The first start of a version that can read them puts them into free
/// slots, where the player finds them again. If no slot is free, he is told to make room, and a later start does it.
/// </summary>
public sealed class ReturnedWorlds(GameOptions options, GameStateDaoFactory worlds, DataFiles files, FileWriter writer,
    IWorldSlotsService slots) : IInitializable
{
    public void Initialize()
    {
        foreach (string path in Directory.GetFiles(options.DataFolder, $"*{GameStateDaoFactory.WORLD_FILE_NAME}*{FileUtils.Newer}*"))
        {
            string name = Path.GetFileName(path);
            if (name.Contains(FileUtils.Backup) || name.Contains(FileUtils.Damaged)) continue;
            Return(worlds.Create(name, GameStateDaoFactory.NEWER_KEY, EBackup.ForMissing));
            // The slot counts as taken only when its file is written
            writer.Flush();
        }
    }

    void Return(GameStateDao kept)
    {
        if (kept.IsNewer) return;
        var (world, found) = kept.Load();
        if (found == EFound.Damaged)
        {
            // Now it is kept as a damaged file, so the player is told only once
            kept.Remove();
            files.Tell(ErrorTexts.NewerDamaged);
        }
        if (world is null) return;
        if (FindFreeSlot() is not { } slot)
        {
            files.Tell(ErrorTexts.NewerWaits);
            return;
        }
        var bytes = new ByteWriter();
        bytes.Write(world);
        worlds.Create(slot).Save(bytes.Written, isSaved =>
        {
            if (!isSaved) return;
            var land = world.MapState;
            new PreviewDao(files, slot).Save(new() { Width = land.Width, Height = land.Height, TileTypes = land.TileTypes });
            kept.Remove(isUnwanted: true);
            files.Tell(ErrorTexts.NewerReturned);
        });
    }

    int? FindFreeSlot()
    {
        for (int slot = 0; slot < slots.SlotsCount; slot++)
            if (!slots.IsSlotLocked(slot) && !worlds.Create(slot).Exists()) return slot;
        return null;
    }
}
