using Loom.Drawing;

namespace Tilewake.Entities;

public static class GameEntityExtensions
{
    // An equal value is not set again, so that no listener is called
    public static void ReplaceTaskIfNotEqual(this GameEntity entity, ETaskType task)
    {
        if (!entity.hasTask || entity.task.Value != task) entity.ReplaceTask(task);
    }

    public static void ReplaceAnimationIfNotEqual(this GameEntity entity, string animation)
    {
        if (!entity.hasCurrentAnimation || entity.currentAnimation.Value != animation) entity.ReplaceCurrentAnimation(animation);
    }

    /// <summary>
    /// Adds an action that a settlement or a building orders to the entity's brain. An entity has only one such action at a time.
    /// </summary>
    public static IWork AddWork(this GameEntity entity, IAction action)
    {
        entity.AddAction(action.Type);
        return entity.brain.Value.AddWork(action);
    }

    public static IWork ReplaceWork(this GameEntity entity, IAction action)
    {
        entity.RemoveWork();
        return entity.AddWork(action);
    }

    public static void RemoveWorkIfAction(this GameEntity entity, EActionType type)
    {
        if (entity.hasAction && entity.action.Value == type) entity.RemoveWork();
    }

    public static void RemoveWork(this GameEntity entity)
    {
        if (!entity.hasAction) return;
        var type = entity.action.Value;
        entity.RemoveAction();
        entity.brain.Value.RemoveWork(type);
    }

    public static bool SafeRemoveTarget(this GameEntity entity)
    {
        if (!entity.hasTarget) return false;
        entity.RemoveTarget();
        return true;
    }

    public static void StopMove(this GameEntity entity)
    {
        entity.isMovingToTile = false;
        entity.isMovingToGameEntity = false;
        if (entity.hasEndPoint) entity.RemoveEndPoint();
        if (entity.hasMoveEndPoint) entity.RemoveMoveEndPoint();
    }

    /// <summary>Sets the sprites with which the unit is drawn: those for carrying goods, or the standard ones.</summary>
    public static void ReplaceSpritePackIfNotEqual(this GameEntity entity, ESpritePackType pack)
    {
        if (entity.hasUnitSpritePack && entity.unitSpritePack.Value != pack) entity.ReplaceUnitSpritePack(pack);
    }

    /// <summary>The material of fire or a spell comes first. When it is removed, the colours of the settlement show again.</summary>
    public static Material? GetMaterial(this GameEntity entity) => entity.hasMaterial ? entity.material.Value
        : entity.hasDefaultMaterial ? entity.defaultMaterial.Value : null;

    public static bool IsProgressComplete(this GameEntity entity) => !entity.hasProgress || entity.progress.Value == 0;

    /// <summary>The food that the unit lacks.</summary>
    public static int GetHungryValue(this GameEntity entity) =>
        entity is { hasHunger: true, hasMaxHunger: true } ? entity.maxHunger.Value - entity.hunger.Value : 0;

    public static bool IsAttacking(this GameEntity entity, GameEntity target) =>
        entity.hasTarget && entity.target.Uid == target.uid.Value && entity.target.TaskType == ETaskType.Attacking;

    /// <summary>Whether the unit is on a raid of another settlement.</summary>
    public static bool IsRaider(this GameEntity entity) => entity is { hasAction: true, action.Value: EActionType.AttackEnemySettlement };
}
