using System.Diagnostics.CodeAnalysis;

namespace Tilewake.Living;

public sealed class UnitUtils(GameContext game) : IUnitUtils
{
    readonly Group<GameEntity> onMap =
        game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit).NoneOf(GameMatcher.Inside, GameMatcher.Dead, GameMatcher.Destroyed));

    public ListPool<GameEntity>.IReusable GetUnitsOnMap()
    {
        var units = ListPool<GameEntity>.Instance.Obtain();
        onMap.GetEntities(units.List);
        return units;
    }

    GameEntity? TargetOf(GameEntity unit) =>
        unit.hasTarget && unit.target.TargetType == ETargetType.GameEntity ? game.GetEntityWithUid(unit.target.Uid) : null;

    public bool GetAliveTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target) =>
        (target = TargetOf(unit)) is { hasInside: false, isDead: false, isDestroyed: false };
    public bool GetAliveEntity(Uid uid, [NotNullWhen(true)] out GameEntity? entity) =>
        (entity = game.GetEntityWithUid(uid)) is { hasInside: false, isDead: false };
    public bool GetDeadTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target) =>
        (target = TargetOf(unit)) is { hasInside: false, isDead: true, isDestroyed: false };
    public bool GetTargetEntity(GameEntity unit, [NotNullWhen(true)] out GameEntity? target) =>
        (target = TargetOf(unit)) is { hasInside: false };
}
