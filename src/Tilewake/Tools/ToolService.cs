using R3;
using Tilewake.Messages;

namespace Tilewake.Tools;

/// <summary>The selected tool, and on which touches it is used.</summary>
public interface IToolService
{
    EToolCategory? CurrentToolCategory { get; }
    EToolType? CurrentTool { get; }

    /// <summary>The touch states on which the selected tool is used; if none is selected, those of the previous one.</summary>
    ETouchState? CurrentToolExecutionEvent { get; }

    /// <summary>Emits each newly selected tool, and null when the tool is deselected.</summary>
    Observable<EToolType?> OnToolChange { get; }

    /// <returns>False if no category is chosen or the tool is selected already.</returns>
    bool SetTool(EToolType tool);

    /// <returns>False if this is not the selected tool.</returns>
    bool RemoveTool(EToolType tool);

    bool CanUseTool(ETouchState state);
    bool IsStopUseTool(ETouchState state);

    /// <summary>Deselects the tool and its category. If no tool is selected, the category stays.</summary>
    void RemoveCurrentTool();

    bool SelectToolCategory(EToolCategory category);
    bool IsToolUseBrush(EToolType tool);
}

public sealed class ToolService(InputContext input, IToolsDatabase tools) : IToolService, IDisposable
{
    readonly Subject<EToolType?> onToolChange = new();
    ToolVo? tool;

    public EToolCategory? CurrentToolCategory { get; private set; }
    public EToolType? CurrentTool { get; private set; }
    public ETouchState? CurrentToolExecutionEvent => tool?.ExecutionEvent;
    public Observable<EToolType?> OnToolChange => onToolChange;

    public bool SetTool(EToolType type)
    {
        if (CurrentToolCategory is not { } category || CurrentTool == type) return false;
        tool = tools.GetTool(type);
        input.ReplaceTool(type);
        CurrentTool = type;
        Analytics.Event("game.tool", (category.ToString(), type.ToString()));
        onToolChange.OnNext(CurrentTool);
        return true;
    }

    public bool RemoveTool(EToolType type)
    {
        if (CurrentToolCategory is null || CurrentTool != type || !input.hasTool) return false;
        input.RemoveTool();
        input.CreateEntity().AddStopUseTool(type);
        CurrentTool = null;
        onToolChange.OnNext(null);
        return true;
    }

    public bool CanUseTool(ETouchState state) => (state & CurrentToolExecutionEvent.GetValueOrDefault()) != 0;
    public bool IsStopUseTool(ETouchState state) => tool is not null && state == tool.StopEvent;

    public void RemoveCurrentTool()
    {
        if (CurrentTool is not { } current) return;
        RemoveTool(current);
        CurrentToolCategory = null;
    }

    public bool SelectToolCategory(EToolCategory category)
    {
        if (CurrentToolCategory == category) return false;
        input.ReplaceToolCategory(category);
        CurrentToolCategory = category;
        Analytics.Event("game.tool", ("category", category.ToString()));
        return true;
    }

    public bool IsToolUseBrush(EToolType type) => tools.GetTool(type).UseBrush;

    public void Dispose() => onToolChange.Dispose();
}
