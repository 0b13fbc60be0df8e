/*
 * Keeps the tools that are unlocked for a time, each with its remaining seconds as a reactive
 * property. Add, Remove and Clear change the list and request a save. No code here counts the
 * seconds down; ConvertToVo reads what is left when the file is written.
 */
using Loom.Frames;
using R3;

namespace Tilewake.Persistence;

/// <summary>A tool that is unlocked for a limited time.</summary>
public sealed record UnlockedTool(EToolType ToolType, ReactiveProperty<int> RemainingTimeS);

public interface IUnlockToolState
{
    IReadOnlyList<UnlockedTool> Tools { get; }
    void Add(EToolType toolType, int remainingTimeS);
    bool Remove(EToolType toolType);
    void Clear();

    /// <summary>The seconds that are left, or null if the tool isn't unlocked.</summary>
    ReadOnlyReactiveProperty<int>? GetUnlockEndTimeS(EToolType toolType);
}

public sealed class UnlockToolState : APersistentData<UnlockedToolsVo>, IUnlockToolState
{
    readonly List<UnlockedTool> tools;

    /// <summary>
    /// Drops unknown tool types and times that have run out, then keeps the first entry of each
    /// type: 0 and 30 seconds for one tool load as 30.
    /// </summary>
    public UnlockToolState(IDao<UnlockedToolsVo> dao, ICrashChecker crashes, FrameLoop loop) : base(dao, crashes, loop) =>
        tools = [.. (dao.Load(new([])).Tools ?? [])
            .Where(t => Enum.IsDefined(t.ToolType) && t.RemainingTimeS.Value > 0)
            .DistinctBy(t => t.ToolType)
            .Select(t => new UnlockedTool(t.ToolType, new(t.RemainingTimeS.Value)))];

    public IReadOnlyList<UnlockedTool> Tools => tools;

    public void Add(EToolType toolType, int remainingTimeS)
    {
        SetDirty();
        // Assigning to the existing property keeps its subscribers. The time is replaced, not
        // added: with 20 left, Add with 30 gives 30.
        if (Find(toolType) is { } tool) tool.RemainingTimeS.Value = remainingTimeS;
        else tools.Add(new(toolType, new(remainingTimeS)));
    }

    public bool Remove(EToolType toolType)
    {
        if (Find(toolType) is not { } tool) return false;
        tools.Remove(tool);
        // Disposal ends the subscriptions, so after a later Add, callers must fetch the new
        // property.
        tool.RemainingTimeS.Dispose();
        SetDirty();
        return true;
    }

    public void Clear()
    {
        foreach (var tool in tools) tool.RemainingTimeS.Dispose();
        tools.Clear();
        SetDirty();
    }

    public ReadOnlyReactiveProperty<int>? GetUnlockEndTimeS(EToolType toolType) => Find(toolType)?.RemainingTimeS;

    UnlockedTool? Find(EToolType toolType) => tools.Find(t => t.ToolType == toolType);

    protected override UnlockedToolsVo ConvertToVo() =>
        new([.. tools.Select(t => new UnlockedToolVo(t.ToolType, new(t.RemainingTimeS.Value)))]);
}
