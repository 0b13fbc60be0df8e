using Loom.Signals;
using Serilog;
using Tilewake.Frame;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>
/// Puts another world in the place of the running one. When it cannot be built or does not start, the copy before it is tried, and then the
/// running one comes back. No file changes before another world runs.
/// </summary>
public sealed class WorldExchange(IAccess<GameState> access, Lazy<IBootstrap> bootstrap, SignalBus signalBus, ICrashChecker crashes,
    WorldContext world)
{
    (byte[] Bytes, bool HasExceptions)? before;

    // Where the world that starts came from
    GameStateDao? source;
    EFound found;
    Action<EFound>? started;
    bool hasStarted;

    public bool IsRunning => hasStarted && world.infoEntity is not null;

    /// <summary>A new world starts at the player's wish; the saved one is not to be read.</summary>
    public bool IsNewWanted { get; private set; }

    /// <summary>Fills a game that has no world yet.</summary>
    /// <returns>False when no whole world is in the files.</returns>
    public bool Begin(GameStateDao file) => Read(file) || source is not null && StepBack();

    /// <summary>Puts the world of a slot in the place of the running one.</summary>
    /// <param name="started">Hears which copy it is, as soon as the world runs.</param>
    /// <returns>False when the running one goes on.</returns>
    public bool Replace(GameStateDao slot, Action<EFound> started)
    {
        var (state, found) = slot.Load();
        if (state is null)
        {
            if (found == EFound.Closed) signalBus.Fire(ErrorTexts.SlotClosed);
            else Tell(found);
            return false;
        }
        Leave(slot, found);
        this.started = started;
        return Build(state) || StepBack();
    }

    /// <summary>Forgets the running world; a new one follows.</summary>
    public void MakeNew(Action started)
    {
        Leave(null, EFound.Whole);
        (this.started, IsNewWanted) = (_ => started(), true);
    }

    void Leave(GameStateDao? next, EFound found)
    {
        // Else there is nothing new to come back to
        if (IsRunning) before = Copy();
        source = next;
        this.found = found;
        started = null;
        IsNewWanted = false;
        Clear();
    }

    bool Read(GameStateDao file)
    {
        (var state, found) = file.Load();
        source = state is null ? null : file;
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
        try { access.WriteState(bytes); }
        catch (Exception e)
        {
            Log.Warning(e, "[WorldExchange] The running world could not be copied");
            return null;
        }
        return (bytes.ToArray(), crashes.HasExceptions);
    }

    /// <summary>Leaves nothing of the running world, nor of what went wrong in it.</summary>
    public void Clear()
    {
        // It is all gone even when something did not let go
        try { bootstrap.Value.Reset(); }
        catch (AggregateException e) { Log.Error(e, "[WorldExchange] A part of the world was not reset"); }
        UidGenerator.Clear();
        crashes.HasExceptions = hasStarted = false;
    }

    /// <summary>Answers a world that could not be built or did not start.</summary>
    /// <returns>Whether the copy before it has taken its place.</returns>
    public bool StepBack()
    {
        bool isSaved = source is not null;
        while (source is { } file)
        {
            file.Reject();
            Clear();
            if (Read(file)) return true;
        }
        if (before is { } last)
        {
            before = null;
            found = EFound.Whole;
            started = null;
            IsNewWanted = false;
            Clear();
            access.ReadState(new ByteReader(last.Bytes).Read<GameState>());
            crashes.HasExceptions = last.HasExceptions;
            signalBus.Fire(ErrorTexts.OtherReturned);
        }
        // After a saved world comes a new one, and after that nothing
        else if (!isSaved)
        {
            IsNewWanted = false;
            signalBus.Fire(ErrorTexts.StartFailed);
        }
        return false;
    }

    /// <summary>The world runs: now its files may change.</summary>
    public void Settle()
    {
        hasStarted = true;
        Tell(found);
        source?.Accept();
        started?.Invoke(found);
        before = null;
        source = null;
        started = null;
        found = EFound.Whole;
        IsNewWanted = false;
    }

    /// <summary>Tells the player when a world is not what he saved last.</summary>
    void Tell(EFound found)
    {
        SignalOpenErrorWindow? text = found switch
        {
            EFound.BackupOfDamaged => ErrorTexts.Damaged,
            EFound.BackupOfClosed => ErrorTexts.OlderLoaded,
            EFound.Damaged => ErrorTexts.Unreadable,
            EFound.Closed => ErrorTexts.WorldClosed,
            _ => null,
        };
        if (text is { } message) signalBus.Fire(message);
    }
}
