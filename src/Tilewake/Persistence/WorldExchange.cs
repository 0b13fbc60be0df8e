using Loom.Frames;
using Loom.Signals;
using R3;
using Serilog;
using Tilewake.Frame;
using Tilewake.Messages;

namespace Tilewake.Persistence;

/// <summary>
/// Puts another world in the place of the running one, which comes back when the other cannot be built or does not start.
/// </summary>
public sealed class WorldExchange(IAccess<GameState> access, AutoSaveGameStateDaoFactory files, Lazy<IBootstrap> bootstrap,
    FrameProviders frames, SignalBus signalBus, WorldContext world)
{
    byte[]? before;

    /// <param name="next">Checked, or none for a new world.</param>
    /// <param name="prepare">Runs when the running world is safe.</param>
    /// <returns>False when the world could not be built.</returns>
    public bool Replace(GameState? next, Action? prepare = null)
    {
        before = Copy();
        prepare?.Invoke();
        try
        {
            Clear();
            if (next is not null) access.ReadState(next);
        }
        catch (Exception e)
        {
            Log.Warning(e, "[WorldExchange] The world could not be built");
            ComeBack();
            return false;
        }
        // The world starts at the end of the next frame, right before this
        Observable.NextFrame(frames.EndOfFrame).Subscribe(_ => before = null);
        return true;
    }

    /// <summary>Tells the player when a world is not what he saved last.</summary>
    public void Tell(EWorldSource source)
    {
        if (source != EWorldSource.Main) signalBus.Fire(source == EWorldSource.Backup ? ErrorTexts.Damaged : ErrorTexts.Unreadable);
    }

    // A world that could not start has nothing to come back to
    byte[]? Copy()
    {
        if (world.infoEntity is null) return null;
        var bytes = new ByteWriter(new byte[1 << 18]);
        try { access.WriteState(bytes); }
        catch (Exception e)
        {
            Log.Warning(e, "[WorldExchange] The running world could not be copied");
            return null;
        }
        return bytes.ToArray();
    }

    /// <summary>Leaves nothing of the running world.</summary>
    public void Clear()
    {
        // It is all gone even when something did not let go
        try { bootstrap.Value.Reset(); }
        catch (AggregateException e) { Log.Error(e, "[WorldExchange] A part of the world was not reset"); }
        UidGenerator.Clear();
    }

    /// <summary>Answers a world that did not start, and tells the player what goes on.</summary>
    public void ComeBack()
    {
        if (before is not { } bytes)
        {
            signalBus.Fire(ErrorTexts.StartFailed);
            return;
        }
        before = null;
        // An error stops the auto-save, so this may be its last
        files.Create().Save(bytes, _ => { });
        Clear();
        access.ReadState(new ByteReader(bytes).Read<GameState>());
        signalBus.Fire(ErrorTexts.OtherReturned);
    }
}
