/*
 * Holds the input state as components: brush, selection, chosen tile type and tool, a timer, and
 * requests to use or stop a tool. The components marked Unique are meant for one entity at a time;
 * UseToolComponent and StopUseToolComponent are not, so several requests can stand side by side.
 */
namespace Tilewake.Entities;

[Input(1), Unique]
public sealed class BrushNameComponent : IComponent
{
    /// <summary>
    /// Null until it is set, although the type says otherwise.
    /// </summary>
    [Parameter("brush_name")] public string Value = null!;
}

[Input(2), Unique]
public sealed class BrushSizeComponent : IComponent
{
    [Parameter("brush_size")] public int Value;
}

[Input(3), Unique]
public sealed class CurentSettlement : IComponent
{
    /// <summary>
    /// A uid and not the entity itself, so a reader has to look the entity up.
    /// </summary>
    public Uid Value;
}

[Input(4), Unique]
public sealed class CurentUnit : IComponent
{
    public Uid Value;
}

[Input(5), Unique]
public sealed class SelectedTileTypeComponent : IComponent
{
    public ETileType Value;

    public override string ToString() => $"Selected tile type: {Value}";
}

[Input(6)]
public sealed class StopUseToolComponent : IComponent
{
    [Parameter("tool")] public EToolType ToolType;
}

[Input(7), Unique]
public sealed class TimerComponent : IComponent
{
    public float ExceedTime;

    public override string ToString() => $"Timer: {ExceedTime}";
}

/// <summary>Not in use, nothing reads it: ask IToolService.CurrentToolCategory.</summary>
[Input(8), Unique]
public sealed class ToolCategoryComponent : IComponent
{
    public EToolCategory Value;
}

/// <summary>Nothing reads which tool it is, only whether there is one: ask IToolService.CurrentTool.</summary>
[Input(9), Unique]
public sealed class ToolComponent : IComponent
{
    public EToolType Value;
}

[Input(10)]
public sealed class UseToolComponent : IComponent
{
    public EToolType ToolType;
    public Vector2 ScreenPosition;
}
