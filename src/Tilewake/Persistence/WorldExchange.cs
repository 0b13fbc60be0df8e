using Loom.Signals;
using Serilog;
using Tilewake.Frame;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>
/// Replaces the running world by another. If that can't be built or doesn't start, its backup is tried, and then the old world returns. No
/// file changes before the other world runs.
/// </summary>
public sealed class WorldExchange(IAccess<GameState> access, Lazy<IBootstrap> bootstrap, SignalBus signalBus, ICrashChecker crashes,
    WorldContext world)
{
    /// <summary>The world that is starting; the default stands for none.</summary>
    /// <param name="File">Null for a new world.</param>
    /// <param name="Found">Which copy of the file was loaded.</param>
    /// <param name="Started">Called as soon as the world runs.</param>
    /// <param name="IsNew">The player has asked for a new world.</param>
    readonly record struct NextWorld(GameStateDao? File, EFound Found, Action<EFound>? Started, bool IsNew);

    NextWorld next;
    (byte[] Bytes, bool HasExceptions)? before;

    public bool IsRunning => bootstrap.Value.HasStarted && world.infoEntity is not null;

    /// <summary>The player has asked for a new world, so the saved one must not be loaded.</summary>
    public bool IsNewWanted => next.IsNew;

    /// <summary>Loads a world while none is running.</summary>
    /// <returns>False if the files hold no undamaged world.</returns>
    public bool Begin(GameStateDao file) => Read(file) || next.File is not null && StepBack();

    /// <summary>Replaces the running world by that of a slot.</summary>
    /// <param name="started">Called as soon as the new world runs, with the copy that was loaded.</param>
    /// <returns>False if the old world continues.</returns>
    public bool Replace(GameStateDao slot, Action<EFound> started)
    {
        var (state, found) = slot.Load();
        if (state is null)
        {
            if (found == EFound.Closed) signalBus.Fire(ErrorTexts.SlotClosed);
            else Tell(found);
            return false;
        }
        Leave(new(slot, found, started, IsNew: false));
        return Build(state) || StepBack();
    }

    /// <summary>Ends the running world, so that a new one can be made.</summary>
    public void MakeNew(Action started) => Leave(new(null, EFound.Whole, _ => started(), IsNew: true));

    void Leave(NextWorld next)
    {
        // If no world is running, the last copy is still the one to return to
        if (IsRunning) before = Copy();
        this.next = next;
        Clear();
    }

    bool Read(GameStateDao file)
    {
        var (state, found) = file.Load();
        next = next with { File = state is null ? null : file, Found = found };
        return state is not null && Build(state);
    }

    bool Build(GameState state)
    {
        try
        {
            access.ReadState(state);
            return true;
        }
        catch (Exception e)
        {
            Log.Warning(e, "[WorldExchange] The world could not be built");
            return false;
        }
    }

    (byte[], bool)? Copy()
    {
        var bytes = new ByteWriter(new byte[1 << 18]);
        return TryWrite(bytes) ? (bytes.ToArray(), crashes.HasExceptions) : null;
    }

    /// <summary>Copies the running world.</summary>
    public bool TryWrite(ByteWriter bytes)
    {
        try
        {
            access.WriteState(bytes);
            return true;
        }
        catch (Exception e)
        {
            Log.Warning(e, "[WorldExchange] The running world could not be copied");
            return false;
        }
    }

    /// <summary>Removes the running world, and forgets the errors in it.</summary>
    public void Clear()
    {
        // Reset goes through all parts of the world even if one throws an exception
        try { bootstrap.Value.Reset(); }
        catch (AggregateException e) { Log.Error(e, "[WorldExchange] A part of the world was not reset"); }
        crashes.HasExceptions = false;
    }

    /// <summary>Must be called if a world couldn't be built or didn't start: loads its backup, or else the old world.</summary>
    /// <returns>Whether the backup was loaded.</returns>
    public bool StepBack()
    {
        bool isSaved = next.File is not null;
        while (next.File is { } file)
        {
            file.Reject();
            Clear();
            if (Read(file)) return true;
        }
        if (before is { } last)
        {
            before = null;
            next = default;
            Clear();
            access.ReadState(new ByteReader(last.Bytes).Read<GameState>());
            crashes.HasExceptions = last.HasExceptions;
            signalBus.Fire(ErrorTexts.OtherReturned);
        }
        // There is no world to return to. After Clear, Bootstrap starts again and makes a new world. If that is what has just failed, the
        // game gives up
        else if (!isSaved)
        {
            next = default;
            signalBus.Fire(ErrorTexts.StartFailed);
        }
        return false;
    }

    /// <summary>Must be called when the new world runs. Only now may files change.</summary>
    public void Settle()
    {
        Tell(next.Found);
        next.File?.Accept();
        next.Started?.Invoke(next.Found);
        before = null;
        next = default;
    }

    /// <summary>Tells the player if a world couldn't be loaded, or if it isn't the latest save.</summary>
    void Tell(EFound found)
    {
        SignalOpenErrorWindow? text = found switch
        {
            EFound.BackupOfDamaged => ErrorTexts.Damaged,
            EFound.BackupOfClosed => ErrorTexts.OlderLoaded,
            EFound.BackupOfNewer => ErrorTexts.OlderThanNewer,
            EFound.Newer => ErrorTexts.Newer,
            EFound.Damaged => ErrorTexts.Unreadable,
            EFound.Closed => ErrorTexts.WorldClosed,
            _ => null,
        };
        if (text is { } message) signalBus.Fire(message);
    }
}
