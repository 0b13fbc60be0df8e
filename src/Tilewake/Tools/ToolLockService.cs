using R3;

namespace Tilewake.Tools;

public readonly record struct ToolUnlockingEvent(EToolType ToolType, ELockType UnlockType);

public interface IToolLockService
{
    Observable<ToolUnlockingEvent> OnToolUnlocked { get; }
    ELockType GetLockType(EToolType tool);
    void UnlockByTechnology(EToolType tool);
}

/// <summary>
/// Some tools are locked until a technology is learned. Learned technologies are reported again at each start, so this service saves
/// nothing.
/// </summary>
public sealed class ToolLockService(ILockedToolsDatabase locks) : IToolLockService, IDisposable
{
    readonly HashSet<EToolType> unlocked = [];
    readonly Subject<ToolUnlockingEvent> onToolUnlocked = new();

    public Observable<ToolUnlockingEvent> OnToolUnlocked => onToolUnlocked;

    public ELockType GetLockType(EToolType tool) =>
        locks.Get(tool) is { LockType: ELockType.Technology } && !unlocked.Contains(tool) ? ELockType.Technology : ELockType.None;

    public void UnlockByTechnology(EToolType tool)
    {
        if (locks.Get(tool) is not { LockType: ELockType.Technology }) return;
        unlocked.Add(tool);
        onToolUnlocked.OnNext(new(tool, ELockType.Technology));
    }

    public void Dispose() => onToolUnlocked.Dispose();
}
