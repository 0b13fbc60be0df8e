using Loom.Frames;

namespace Tilewake.Persistence;

public interface IPersistentData
{
    /// <summary>Writes the file at the end of the next frame, however many changes come until then.</summary>
    void SetDirty();

    void PersistImmediate();
}

/// <summary>A part of the player's profile: its live values, and the file that follows them.</summary>
public abstract class APersistentData<T>(IDao<T> dao, ICrashChecker crashes, FrameLoop loop) : IPersistentData, IDisposable
{
    IDisposable? pending;

    protected virtual bool BlockSaveOnException => false;

    protected abstract T ConvertToVo();

    /// <summary>What follows when the record of this moment is on the disk.</summary>
    protected virtual Action? OnDisk() => null;

    public void SetDirty() => pending ??= loop.Add(FramePhase.EndOfFrame, PersistImmediate);

    public void PersistImmediate()
    {
        pending?.Dispose();
        pending = null;
        if (!crashes.HasExceptions || !BlockSaveOnException) dao.Save(ConvertToVo(), OnDisk());
    }

    /// <summary>A change of the last frame is not lost.</summary>
    public virtual void Dispose()
    {
        if (pending is not null) PersistImmediate();
    }
}
