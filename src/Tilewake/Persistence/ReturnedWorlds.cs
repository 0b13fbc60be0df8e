using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>
/// An older version of the game moves aside the worlds that it can't read. The first start of a version that can read them puts them into
/// free slots, where the player finds them again. If no slot is free, he is told to make room, and a later start does it. Those that seemed
/// damaged are tried again at each start, since a later version of the game may be able to read them.
/// </summary>
public sealed class ReturnedWorlds(GameOptions options, GameStateDaoFactory worlds, DataFiles files, FileWriter writer,
    IWorldSlotsService slots) : IInitializable
{
    public void Initialize()
    {
        foreach (string path in Directory.GetFiles(options.DataFolder, $"*{GameStateDaoFactory.WORLD_FILE_NAME}*{FileUtils.Newer}*"))
        {
            string name = Path.GetFileName(path);
            if (name.Contains(FileUtils.Backup)) continue;
            Return(worlds.CreateAside(name), isTold: name.Contains(FileUtils.Damaged));
            // Waits for the file: only then does the next FindFreeSlot see that the slot is taken
            writer.Flush();
        }
    }

    /// <param name="isTold">Whether the player knows that it seems damaged.</param>
    void Return(GameStateDao kept, bool isTold)
    {
        if (kept.IsNewer) return;
        var (world, found) = kept.Load();
        if (found == EFound.Damaged && !isTold)
        {
            // Renames the file, since it is damaged. By the new name, later starts know that the player was told
            kept.Remove();
            files.Tell(ErrorTexts.NewerDamaged);
        }
        // If only the backup could be opened, a later start tries again: the file itself may hold a newer world
        if (world is null || found == EFound.BackupOfClosed) return;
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
            // If only the backup could be used, Remove renames the damaged file instead of deleting it
            kept.Remove();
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
