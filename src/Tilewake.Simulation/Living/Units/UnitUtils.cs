/*
 * Finds units for the simulation: the ones on the map as a pooled list, or a single one by uid or
 * through a unit's target. The two filtered target lookups build on GetTargetEntity and only add a
 * check for dead or destroyed.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tilewake.Living;

public sealed class UnitUtils(GameContext game) : IUnitUtils
{
    readonly Group<GameEntity> onMap =
        game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit).NoneOf(GameMatcher.Inside, GameMatcher.Dead, GameMatcher.Destroyed));

    /// <summary>
    /// The caller must dispose the result and not keep its list. It is a copy, so units may die or
    /// spawn during the walk.
    /// </summary>
    public ListPool<GameEntity>.IReusable GetUnitsOnMap()
    {
        var units = ListPool<GameEntity>.Instance.Obtain();
        onMap.GetEntities(units.List);
        return units;
    }

    public bool GetAliveTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target) =>
        GetTargetEntity(unit, out target) && target is { isDead: false, isDestroyed: false };
    public bool GetDeadTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target) =>
        GetTargetEntity(unit, out target) && target is { isDead: true, isDestroyed: false };

    /// <summary>
    /// May return false with target set, when that entity is inside something.
    /// </summary>
    public bool GetTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target)
    {
        bool hasTarget = unit.hasTarget && unit.target.TargetType == ETargetType.GameEntity;
        target = hasTarget ? game.GetEntityWithUid(unit.target.Uid) : null;
        return target is { hasInside: false };
    }

    public bool GetAliveEntity(Uid uid, [NotNullWhen(true)] out GameEntity? entity)
    {
        entity = game.GetEntityWithUid(uid);
        return entity is { hasInside: false, isDead: false };
    }
}
