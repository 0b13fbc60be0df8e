using Tilewake.Living;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Ai;

public interface IWeightHelpingService
{
    /// <summary>0 for a unit that has eaten its fill, 1 for a starving one. It rises slowly at first.</summary>
    float GetNormalizedHungerWeight(GameEntity entity);

    /// <param name="condition">Gets the entity and what it sees.</param>
    bool HasEntityInVision(GameEntity entity, EVisibleObjectGroup group, Func<GameEntity, GameEntity, bool> condition);

    bool HasTileInVision(GameEntity entity, Func<MapEntity, bool> condition);
}

public sealed class WeightHelpingService(IVisionService vision, IMapEntityHolder tiles) : IWeightHelpingService
{
    public float GetNormalizedHungerWeight(GameEntity entity)
    {
        float lack = (float)(entity.maxHunger.Value - entity.hunger.Value) / entity.maxHunger.Value;
        return lack * lack * lack * lack;
    }

    public bool HasEntityInVision(GameEntity entity, EVisibleObjectGroup group, Func<GameEntity, GameEntity, bool> condition) =>
        vision.SeesAny(entity, group, condition);

    public bool HasTileInVision(GameEntity entity, Func<MapEntity, bool> condition)
    {
        foreach (var tile in entity.vision.Value.Area)
            if (condition(tiles.GetEntity(tile))) return true;
        return false;
    }
}

public interface IAttackHelpingService
{
    /// <param name="current">The settlement of the attacker; Uid.Empty if it has none.</param>
    bool IsEnemyBuilding(Uid current, GameEntity target);

    /// <summary>
    /// False for a settler who has no order and is outside the ground of his own settlement. Otherwise he would go on fighting in the
    /// enemy's village after a raid.
    /// </summary>
    bool IsOnDuty(GameEntity warrior);

    /// <summary>
    /// Whether the warrior should fight the other one. Raiders fight only the settlement that they raid: in a village on their way they
    /// would fight until nobody is left, and never arrive. People of settlements that have peace leave each other alone, or neighbours
    /// would die at every meeting. A mad unit is always an enemy.
    /// </summary>
    bool IsOwnFight(GameEntity warrior, GameEntity other);

    /// <summary>Whether the warrior may attack this building now. A zombie house may always be attacked.</summary>
    bool IsAtWarWith(GameEntity warrior, GameEntity building);

    /// <summary>Whether the attacker is near enough to hit the target from where it is.</summary>
    bool IsInReach(GameEntity attacker, GameEntity target);

    /// <summary>
    /// Whether the attacker can get near enough to hit the target. A tower can't walk, so its target must be in reach already.
    /// </summary>
    bool MayHunt(GameEntity attacker, GameEntity target);
}

public sealed class AttackHelpingService(SettlementContext settlements, ISettlementGridService grids, IObjectRectService rects,
    ICombatDatabase combat, ISettlementBuildingGroupCache buildings, IRaidOrders raids, IEffectService effects) : IAttackHelpingService
{
    public bool IsOnDuty(GameEntity warrior) => warrior.hasAction || !warrior.hasSettlement
        || settlements.GetEntityWithUid(warrior.settlement.Uid) is not { hasGrid: true, grid.Value.Count: > 0 } home
        || grids.IsInside(home.grid, warrior.mapPosition.Value);

    public bool IsOwnFight(GameEntity warrior, GameEntity other)
    {
        if (!other.hasSettlement || !warrior.hasSettlement || effects.HasEffect(other.uid.Value, EEffectType.Madness)) return true;
        var home = warrior.settlement.Uid;
        var enemy = raids.GetEnemy(warrior);
        if (enemy != Uid.Empty) return enemy == other.settlement.Uid;
        return other.isBuilding || raids.GetEnemy(other) == home || raids.MaySkirmish(home, other.settlement.Uid);
    }

    public bool IsAtWarWith(GameEntity warrior, GameEntity building) => IsEnemyBuilding(warrior.GetSettlementUid(), building)
        && IsOwnFight(warrior, building)
        // A pier may be attacked only when its village has no houses left: before, raiders may need it to reach them
        && (building.objectType.Value != EObjectType.WoodenPier || buildings.GetBuildings(building.GetSettlementUid()).Count == 0)
        // Soldiers attack a house of another settlement only when they have an order
        && (building.objectType.Value == EObjectType.ZombieHouse || !warrior.hasSettlement || warrior.objectType.Value == EObjectType.Human
            || warrior is { hasAction: true, action.Value: EActionType.AttackEnemySettlement or EActionType.AttackEnemyBuilding });

    public bool IsInReach(GameEntity attacker, GameEntity target)
    {
        var area = rects.GetEntityRect(target);
        var position = attacker.position.Value;
        var border = RectExtension.GetClosestPointOnRectBorder(area, position);
        return area.Contains(position) || Vector2.DistanceSquared(position, border) <= combat.Get(attacker).DistanceSqr;
    }

    public bool MayHunt(GameEntity attacker, GameEntity target) => attacker.isUnit || IsInReach(attacker, target);

    public bool IsEnemyBuilding(Uid current, GameEntity target) =>
        target.isBuilding
        && (target.hasSettlement && target.settlement.Uid != current || target.objectType.Value == EObjectType.ZombieHouse);
}

public interface IObjectRectService
{
    /// <summary>The room that a unit or building takes in the world.</summary>
    Rect GetEntityRect(GameEntity entity);
}

public sealed class ObjectRectService(IBuildingParametersDatabase buildings) : IObjectRectService
{
    public Rect GetEntityRect(GameEntity entity)
    {
        var area = entity.isUnit ? new RectPoints(0, 0, 1, 1)
            : entity.isBuilding ? buildings.GetPlacementArea(entity.objectType.Value) : default;
        if (area.IsEmpty()) return default;
        var corner = entity.position.Value + new Vector2(area.x - 0.5f, area.y - 0.5f);
        return new(corner.X, corner.Y, area.width, area.height);
    }
}
