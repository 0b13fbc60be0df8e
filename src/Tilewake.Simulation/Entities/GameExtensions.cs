namespace Tilewake.Entities;

/// <summary>Creates all objects of the world, except those that come from a save.</summary>
public static class GameExtensions
{
    public static GameEntity CreateObject(this GameContext context, EObjectType type)
    {
        var entity = context.CreateEntity();
        entity.AddUid(UidGenerator.Next());
        entity.AddObjectType(type);
        entity.isInstantiated = true;
        return entity;
    }

    public static GameEntity CreateUnit(this GameContext context, EObjectType unitType, Vector2 position, int level)
    {
        var entity = context.CreateObject(unitType);
        entity.AddPosition(position);
        entity.AddMapPosition(position.ToVector2Short());
        entity.AddLevel(level);
        entity.isUnit = true;
        return entity;
    }

    public static GameEntity CreateBuilding(this GameContext context, EObjectType type, Vector2Short tile)
    {
        var entity = context.CreateOnTile(type, tile);
        entity.isBuilding = true;
        return entity;
    }

    public static GameEntity CreatePlant(this GameContext context, EObjectType type, Vector2Short tile)
    {
        var entity = context.CreateOnTile(type, tile);
        entity.isPlant = true;
        return entity;
    }

    static GameEntity CreateOnTile(this GameContext context, EObjectType type, Vector2Short tile)
    {
        var entity = context.CreateObject(type);
        entity.AddPosition(tile);
        entity.AddMapPosition(tile);
        return entity;
    }

    /// <summary>Appends all entities that have this target for this task.</summary>
    public static void GetInteractors(this GameContext context, Uid target, ETaskType interactionType, List<GameEntity> interactors)
    {
        foreach (var entity in context.PeekEntitiesWithTarget(target))
            if (entity.target.TaskType == interactionType) interactors.Add(entity);
    }

    public static void GetEnemies(this GameContext context, GameEntity target, List<GameEntity> enemies) =>
        context.GetInteractors(target.uid.Value, ETaskType.Attacking, enemies);

    public static int GetInteractorsCount(this GameContext context, Uid target, ETaskType interactionType)
    {
        int count = 0;
        foreach (var entity in context.PeekEntitiesWithTarget(target))
            if (entity.target.TaskType == interactionType) count++;
        return count;
    }

    /// <summary>Removes the target of an entity, and the targets of all others that have this entity as theirs.</summary>
    public static void EndFight(this GameContext context, GameEntity entity)
    {
        entity.SafeRemoveTarget();
        foreach (var other in context.PeekEntitiesWithTarget(entity.uid.Value).ToArray()) other.RemoveTarget();
    }

    /// <summary>How many others than this attacker attack the target.</summary>
    public static int GetEnemiesCount(this GameContext context, GameEntity target, GameEntity attacker) =>
        context.GetInteractorsCount(target.uid.Value, ETaskType.Attacking) - (attacker.IsAttacking(target) ? 1 : 0);

    /// <summary>Appends the living units that work in a building.</summary>
    public static void GetWorkersInside(this GameContext context, Uid building, List<GameEntity> workers)
    {
        foreach (var entity in context.PeekEntitiesWithInside(building))
            if (!entity.isDead) workers.Add(entity);
    }

    public static int GetWorkersInsideCount(this GameContext context, Uid building)
    {
        int count = 0;
        foreach (var entity in context.PeekEntitiesWithInside(building))
            if (!entity.isDead) count++;
        return count;
    }

    /// <summary>False when the target is dead or when three others attack it already.</summary>
    public static bool CanAttackTarget(this GameContext context, GameEntity target, GameEntity attacker) =>
        context.GetEnemiesCount(target, attacker) <= 2 && !target.isDead;
}
