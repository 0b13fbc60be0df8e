namespace Tilewake.Tools;

/// <summary>What one tool does.</summary>
public interface IUseToolStrategy
{
    EToolType Type { get; }
    void Use(Vector2 worldPoint);

    /// <summary>The end of a press, or the tool was put away.</summary>
    void Stop();
}

/// <summary>All tools by their type. One whose rule is not written yet shows a sign that says so.</summary>
public sealed class ToolStrategies
{
    readonly Dictionary<EToolType, IUseToolStrategy> byType;

    public ToolStrategies(IEnumerable<IUseToolStrategy> strategies, IParticleEffectService particles)
    {
        byType = strategies.ToDictionary(s => s.Type);
        foreach (var type in Enum.GetValues<EToolType>()) byType.TryAdd(type, new Missing(type, particles));
    }

    public IUseToolStrategy this[EToolType type] => byType[type];

    sealed class Missing(EToolType type, IParticleEffectService particles) : IUseToolStrategy
    {
        bool isShown;

        public EToolType Type => type;

        // One sign a press
        public void Use(Vector2 worldPoint)
        {
            if (!isShown) particles.Play(EParticleEffectType.Prohibited, worldPoint);
            isShown = true;
        }

        public void Stop() => isShown = false;
    }
}

/// <summary>Uses a tool for each touch of the last frame that wants it.</summary>
public sealed class UseToolSystem(InputContext input, ToolStrategies strategies, ISceneCamera camera, IBrushService brushes,
    IToolsDatabase tools, IWorldAudioEngine audio) : ReactiveSystem<InputEntity>(input)
{
    protected override Collector<InputEntity> GetTrigger(Context<InputEntity> context) => context.CreateCollector(InputMatcher.UseTool);
    protected override bool Filter(InputEntity entity) => entity is { hasUseTool: true, isDestroyed: false };

    protected override void Execute(List<InputEntity> entities)
    {
        foreach (var entity in entities)
        {
            entity.isDestroyed = true;
            var point = camera.ScreenToWorldPoint(entity.useTool.ScreenPosition);
            strategies[entity.useTool.ToolType].Use(point);
            if (tools.GetTool(entity.useTool.ToolType).Sound is { } sound) audio.Play(sound, point);
            if (!brushes.IsDrawModeActive) Analytics.Event("game.tool.mode", ("click", entity.useTool.ToolType.ToString()));
        }
    }
}

public sealed class StopUseToolSystem(InputContext input, ToolStrategies strategies) : ReactiveSystem<InputEntity>(input)
{
    protected override Collector<InputEntity> GetTrigger(Context<InputEntity> context) => context.CreateCollector(InputMatcher.StopUseTool);
    protected override bool Filter(InputEntity entity) => entity is { hasStopUseTool: true, isDestroyed: false };

    protected override void Execute(List<InputEntity> entities)
    {
        foreach (var entity in entities)
        {
            entity.isDestroyed = true;
            strategies[entity.stopUseTool.ToolType].Stop();
        }
    }
}
