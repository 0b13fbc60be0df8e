using Loom.Drawing;
using Tilewake.Settlements;

namespace Tilewake.Presentation;

/// <summary>When work advances, the tools of the workers hit, and a building site answers with dust.</summary>
public sealed class BlowSystem(GameContext game, WorldParticles particles, IBuildingParametersDatabase buildings)
    : ReactiveSystem<GameEntity>(game), IInitializeSystem
{
    const float Arm = 0.4f;

    static readonly Vector2 edge = new(0.4f, 0.4f);

    readonly Sprite[] dust = particles.Sprites("dust") is [var small, var large, ..] ? [small, large, small] : [];

    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) =>
        context.CreateCollector(GameMatcher.AnyOf(GameMatcher.Progress, GameMatcher.Interacted));
    protected override bool Filter(GameEntity entity) => entity is { hasUid: true, hasMapPosition: true, isDestroyed: false };

    public void Initialize() => Clear();

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var work in entities)
            foreach (var worker in game.PeekEntitiesWithTarget(work.uid.Value))
                if (worker is { hasLink: true, link.Value: UnitView view } && view.Hit() && work.isBuilding)
                    Shake(work, worker.position.Value);
    }

    void Shake(GameEntity site, Vector2 worker)
    {
        if (site is { hasLink: true, link.Value: BuildingView view }) view.Jolt();
        var area = RectPoints.Moved(buildings.GetPlacementArea(site.objectType.Value), site.mapPosition.Value);
        // Where the tool hits, not over the worker
        var place = Vector2.Clamp(worker, area.min - edge, area.max + edge) + new Vector2(site.position.Value.X < worker.X ? -Arm : Arm, 0);
        for (int side = -1; side <= 1; side += 2)
            particles.Add(dust, place + new Vector2(side * 0.15f, 0.1f), 0.35f, new(side * 0.6f, 0.7f));
    }
}
