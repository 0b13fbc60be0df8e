using Tilewake.Outside;

namespace Tilewake.Presentation;

/// <summary>Plays the attack sound of a unit that begins an attack: teeth, blades or a bowstring.</summary>
public sealed class FightingSoundSystem(GameContext game, IWorldAudioEngine sounds, IAudioSettingDatabase settings)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Task)
{
    protected override bool Filter(GameEntity entity) =>
        entity is { hasTask: true, task.Value: ETaskType.Attacking, hasPosition: true, hasObjectType: true };

    protected override void Execute(GameEntity entity) => sounds.Play(settings.GetAttack(entity.objectType.Value), entity.position.Value);
}

/// <summary>Plays the hammer of builders and the axe of woodcutters.</summary>
public sealed class WorkingSoundSystem(GameContext game, IWorldAudioEngine sounds)
    : ReactiveSystem<GameEntity>(game, GameMatcher.AnyOf(GameMatcher.Progress, GameMatcher.Interacted)), IInitializeSystem
{
    protected override bool Filter(GameEntity entity) => entity is { hasPosition: true, isDestroyed: false }
        && (entity.isPlant || entity is { isBuilding: true, hasProgress: true, progress.Value: > 0 });

    public void Initialize() => Clear();

    protected override void Execute(GameEntity entity) =>
        sounds.Play(entity.isBuilding ? AudioPack.HAMMER : entity.isTree ? AudioPack.AXE : AudioPack.RUSTLE, entity.position.Value);
}

/// <summary>
/// Plays the fall of bodies, trees and houses. Bodies that lay there when the world was loaded stay silent, and so do places for fishing,
/// which are only placed like buildings.
/// </summary>
public sealed class FallingSoundSystem(GameContext game, IWorldAudioEngine sounds)
    : ReactiveSystem<GameEntity>(game, GameMatcher.AnyOf(GameMatcher.Dead, GameMatcher.DestroyAfterTime)), IInitializeSystem
{
    protected override bool Filter(GameEntity entity) => entity.hasPosition
        && (entity.isUnit ? entity.isDead : entity is { hasDestroyAfterTime: true, objectType.Value: not EObjectType.FishPlace });

    public void Initialize() => Clear();

    protected override void Execute(GameEntity entity)
    {
        sounds.Play(entity.isUnit ? AudioPack.FALL : entity.isBuilding ? AudioPack.COLLAPSE
            : entity.isTree ? AudioPack.TREE_FALL : AudioPack.RUSTLE, entity.position.Value);
    }
}
