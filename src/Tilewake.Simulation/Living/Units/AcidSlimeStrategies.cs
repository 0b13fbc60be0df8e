/*
 * Gives acid slimes their special behaviour through three strategies, which other code picks by
 * comparing Type with the kind of the unit. OnUnitSpawnSystem runs the first for a new slime,
 * UnitDeadSystem the second once a slime is dead, and UnitStateService the third when the tile
 * under it changes. The strategies keep no state of their own.
 */
using Tilewake.World;

namespace Tilewake.Living;

public interface IUnitDeathStrategy
{
    EObjectType Type { get; }
    void Execute(GameEntity unit);
}

public interface IUnitTileChangeStrategy
{
    EObjectType Type { get; }
    void Execute(GameEntity unit, MapEntity tile);
}

public sealed class AcidSlimeSpawnStrategy(IEffectService effects) : IUnitSpawnStrategy
{
    public EObjectType Type => EObjectType.AcidSlime;
    /// <summary>
    /// AcidDamageSystem passes over units with this effect. Without it a slime would be hurt by the
    /// acid that it comes out of.
    /// </summary>
    public void Execute(GameEntity unit) => effects.AddEffect(unit.uid.Value, EEffectType.AcidImmune);
}

/// <summary>A slime that dies falls apart into two smaller ones.</summary>
public sealed class AcidSlimeDeathStrategy(IUnitService units) : IUnitDeathStrategy
{
    public EObjectType Type => EObjectType.AcidSlime;

    public void Execute(GameEntity unit)
    {
        // Destroyed at once, so PutrefactionSystem never treats it as a corpse.
        unit.isDestroyed = true;
        // A slime of level 2 leaves two of level 1, and each of these two of level 0, which leave
        // nothing.
        for (int i = 0; i < 2 && unit.level.Index > 0; i++) units.Spawn(EObjectType.AcidSlime, unit.position.Value, unit.level.Index - 1);
    }
}

/// <summary>Eats grass and snow off the ground, fills dry basins with acid, and dies in water and lava.</summary>
public sealed class AcidSlimeTileChangeStrategy(ITileLayersService layers, IMapService map, IDamageService damages)
    : IUnitTileChangeStrategy
{
    public EObjectType Type => EObjectType.AcidSlime;

    public void Execute(GameEntity unit, MapEntity tile)
    {
        var type = tile.tileType;
        if (layers.IsGrassLayer(type) || layers.IsSnowLayer(type)) map.ChangeTileLevel(tile, -1);
        else if (layers.IsWaterLayer(type) || layers.IsLavaLayer(type)) damages.Damage(unit, unit.maxHealth.Value);
        else if (layers.IsWaterGroundLayer(type)) map.UpdateTileType(tile, ETileType.Acid);
    }
}
