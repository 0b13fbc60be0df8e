using Loom.Frames;

namespace Tilewake.Persistence;

public interface IPersistentData
{
    /// <summary>Writes the file at the next end of a frame: once for all changes until then (write coalescing).</summary>
    void SetDirty();

    void PersistImmediate();
}

/// <summary>A part of the player's profile. Changes of its values are saved in its file.</summary>
public abstract class APersistentData<T>(IDao<T> dao, ICrashChecker crashes, FrameLoop loop) : IPersistentData, IDisposable
{
    IDisposable? pending;

    protected virtual bool BlockSaveOnException => false;

    protected abstract T ConvertToVo();

    public void SetDirty() => pending ??= loop.Add(FramePhase.EndOfFrame, PersistImmediate);

    public void PersistImmediate()
    {
        pending?.Dispose();
        pending = null;
        if (!crashes.HasExceptions || !BlockSaveOnException) dao.Save(ConvertToVo());
    }

    /// <summary>Saves a change that still waits for the end of the frame.</summary>
    public virtual void Dispose()
    {
        if (pending is not null) PersistImmediate();
    }
}
