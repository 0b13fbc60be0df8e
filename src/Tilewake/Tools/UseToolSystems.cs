using Tilewake.Frame;
using Tilewake.Messages;
using Tilewake.Outside;
using Tilewake.Presentation;
using Tilewake.World;

namespace Tilewake.Tools;

/// <summary>What one tool does.</summary>
[Family(typeof(EToolType))]
public interface IUseToolStrategy
{
    EToolType Type { get; }
    void Use(Vector2 worldPoint);

    /// <summary>Is called when a press ends or the tool is deselected.</summary>
    void Stop();
}

/// <summary>All tools by their type.</summary>
public sealed class ToolStrategies
{
    readonly IUseToolStrategy[] strategies;

    public ToolStrategies(IEnumerable<IUseToolStrategy> strategies)
    {
        var byType = strategies.ToDictionary(strategy => strategy.Type);
        this.strategies = [.. Enum.GetValues<EToolType>().Select(type => byType[type])];
    }

    public IUseToolStrategy this[EToolType type] => strategies[(int)type];
}

/// <summary>Uses the tool at each point that the touch strategies have requested since the last frame.</summary>
public sealed class UseToolSystem(InputContext input, ToolStrategies strategies, ISceneCamera camera, IBrushService brushes,
    IToolsDatabase tools, IMapMath math, LoomWorldAudioEngine audio, ITimeProvider time)
    : ReactiveSystem<InputEntity>(input, InputMatcher.UseTool)
{
    // The least time between two sounds in draw mode, in seconds. A tool works in many frames there, and its sound would rattle
    const float PaintingPause = 0.45f;

    float nextSound;

    protected override bool Filter(InputEntity entity) => entity is { hasUseTool: true, isDestroyed: false };

    protected override void Execute(InputEntity entity)
    {
        entity.isDestroyed = true;
        var point = camera.ScreenToWorldPoint(entity.useTool.ScreenPosition);
        strategies[entity.useTool.ToolType].Use(point);
        PlaySound(tools.GetTool(entity.useTool.ToolType), point);
        if (!brushes.IsDrawModeActive) Analytics.Event("game.tool.mode", ("click", entity.useTool.ToolType.ToString()));
    }

    void PlaySound(ToolVo tool, Vector2 point)
    {
        if (!brushes.IsDrawModeActive) audio.HearClick();
        else if (time.UnscaledTime < nextSound) return;
        if (tool.Sound is not { } sound || tool.UseBrush && !CoversMap(point)) return;
        audio.Play(sound, point);
        nextSound = time.UnscaledTime + PaintingPause;
    }

    bool CoversMap(Vector2 point)
    {
        if (!input.hasBrushName || !input.hasBrushSize) return false;
        using var covered = ListPool<Vector2Short>.Instance.Obtain();
        math.GetTilePositions(point, input.brushName.Value, input.brushSize.Value, covered.List);
        return covered.List.Count > 0;
    }
}

public sealed class StopUseToolSystem(InputContext input, ToolStrategies strategies)
    : ReactiveSystem<InputEntity>(input, InputMatcher.StopUseTool)
{
    protected override bool Filter(InputEntity entity) => entity is { hasStopUseTool: true, isDestroyed: false };

    protected override void Execute(InputEntity entity)
    {
        entity.isDestroyed = true;
        strategies[entity.stopUseTool.ToolType].Stop();
    }
}
