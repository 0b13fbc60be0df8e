namespace Tilewake.Tools;

/// <param name="UseBrush">It paints with the current brush, and goes on painting while a finger is down in draw mode.</param>
/// <param name="Interruption">The least time between two uses within one press, in seconds.</param>
/// <param name="Chances">For each brush size, how many tiles of the brush one use works on, as a part of them.</param>
/// <param name="Shake">How the camera shakes.</param>
/// <param name="Radius">Tiles that an explosion reaches.</param>
/// <param name="Sound">Is heard with each use.</param>
public sealed record ToolVo(EToolType Type, bool UseBrush = false, float Interruption = 0, float[]? Chances = null,
    ToolShakingVo? Shake = null, int Radius = 0, string? Sound = null)
{
    /// <summary>The touch states on which the tool is used.</summary>
    [JsonIgnore] public ETouchState ExecutionEvent =>
        UseBrush ? ETouchState.Begin | ETouchState.Drag | ETouchState.End | ETouchState.Update : ETouchState.End;

    public ToolShakingVo GetShake() => Shake ?? throw new InvalidDataException($"[ToolShakingDatabase] No shaking settings for {Type}");

    /// <summary>The touch state on which it is stopped.</summary>
    [JsonIgnore] public ETouchState StopEvent => ETouchState.End;
}

/// <param name="Amplitude">In tiles.</param>
public sealed record ToolShakingVo(float Amplitude, float Duration, int Vibration);

public sealed record ToolCategoryVo(EToolCategory Category, ToolVo[] Tools);

public enum ELockType { None = 0, Technology = 3 }

/// <param name="EraType">The era whose technology unlocks the tool.</param>
public sealed record UnlockToolSetting(EToolType ToolType, ELockType LockType, EEraType EraType);

public interface IToolsDatabase
{
    ToolCategoryVo[] ToolCategories { get; }
    ToolVo GetTool(EToolType tool);
    ToolCategoryVo GetCategory(EToolCategory category);
}

public interface ILockedToolsDatabase
{
    UnlockToolSetting? Get(EToolType tool);
}

public sealed record ToolTable(ToolCategoryVo[] ToolCategories, UnlockToolSetting[] LockedTools)
    : IToolsDatabase, ILockedToolsDatabase, ITable
{
    readonly Dictionary<EToolType, ToolVo> tools =
        ToolCategories.SelectMany(c => c.Tools).DistinctBy(t => t.Type).ToDictionary(t => t.Type);

    public ToolVo GetTool(EToolType tool) => tools.GetValueOrDefault(tool)
        ?? throw new KeyNotFoundException($"[ToolDatabase] Not tool for: {tool}");

    public ToolCategoryVo GetCategory(EToolCategory category) => Array.Find(ToolCategories, c => c.Category == category)
        ?? throw new KeyNotFoundException($"[ToolDatabase] No category {category} in database");

    public UnlockToolSetting? Get(EToolType tool) => Array.Find(LockedTools, t => t.ToolType == tool);

    public void Check(TableCheck check)
    {
        check.Rows(ToolCategories, c => c.Category);
        var all = ToolCategories.SelectMany(c => c.Tools).Select(t => t.Type).ToArray();
        foreach (var tool in Enum.GetValues<EToolType>())
            check.That(all.Count(t => t == tool) == 1, "toolCategories", $"must hold {tool} once");
    }
}
