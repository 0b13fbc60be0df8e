/*
 * Harms units through the tile they stand on. Flames are looked up in each Execute and give the
 * Burning effect, while acid does its damage directly, at a fixed interval. Both pass over units
 * that have the matching immunity effect.
 */
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>Units that stand in flames burn.</summary>
public sealed class UnitBurningSystem(GameContext game, IMap map, IEffectService effects) : IExecuteSystem
{
    readonly Group<GameEntity> units =
        game.GetGroup(GameMatcher.AllOf(GameMatcher.Unit, GameMatcher.MapPosition).NoneOf(GameMatcher.Dead, GameMatcher.Destroyed));

    public void Execute()
    {
        // Without a fire on the map there is no need to go through all units.
        if (map.Fires.GetGroupCollection().Count == 0) return;
        foreach (var unit in units)
            if (map.Fires.Get(unit.mapPosition.Value) > 0 && !effects.HasEffect(unit.uid.Value, EEffectType.FireImmune))
                effects.AddEffect(unit.uid.Value, EEffectType.Burning);
    }
}

public sealed class AcidDamageSystem(ITimeProvider timeProvider, IUnitUtils units, IMapEntityHolder tiles, IEffectService effects,
    IDamageService damages) : IntervalExecuteSystem(timeProvider, ConstantValues.Tiles.ACID_DAMAGE_INTERRUPTION)
{
    protected override void UpdateInterval()
    {
        using var all = units.GetUnitsOnMap();
        // The position is tested first because the tile is looked up by it. Acid slimes stay
        // unhurt through the effect that AcidSlimeSpawnStrategy gives them.
        foreach (var unit in all.List)
            if (unit.hasMapPosition && tiles.GetEntity(unit.mapPosition.Value).tileType == ETileType.Acid
                && !effects.HasEffect(unit.uid.Value, EEffectType.AcidImmune))
                damages.Damage(unit, ConstantValues.Tiles.ACID_DAMAGE);
    }
}
