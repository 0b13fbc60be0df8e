using Loom.Drawing;

namespace Tilewake.Presentation;

/// <summary>
/// Shows how the tools of workers hit whenever their work advances in the simulation, with dust at a building site. When a plant falls, its
/// workers stop.
/// </summary>
public sealed class BlowSystem(GameContext game, WorldParticles particles)
    : ReactiveSystem<GameEntity>(game, GameMatcher.AnyOf(GameMatcher.Progress, GameMatcher.Interacted, GameMatcher.DestroyAfterTime)),
        IInitializeSystem
{
    readonly Sprite[] dust = particles.Sprites("dust") is [var small, var large, ..] ? [small, large, small] : [];

    protected override bool Filter(GameEntity entity) => entity is { hasUid: true, hasMapPosition: true, isDestroyed: false };

    public void Initialize() => Clear();

    protected override void Execute(GameEntity work)
    {
        foreach (var worker in game.PeekEntitiesWithTarget(work.uid.Value))
        {
            if (worker is not { hasLink: true, link.Value: UnitView view }) continue;
            if (work.hasDestroyAfterTime) view.Rest();
            else if (view.Hit() is { } blow && work.isBuilding) Shake(work, blow.Place, blow.Side);
        }
    }

    void Shake(GameEntity site, Vector2 place, int side)
    {
        if (site is { hasLink: true, link.Value: BuildingView view }) view.Jolt();
        // The palisade hides a builder who stands behind it, so there is no dust
        if (site.objectType.Value.IsBuildingWallTile() && place.Y > site.position.Value.Y) return;
        // The dust flies away from the builder, or it would hide his face
        particles.Add(dust, place + new Vector2(side * 0.1f, 0), 0.35f, new(side * 0.7f, 0.5f));
    }
}
