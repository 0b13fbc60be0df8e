using Tilewake.World;

namespace Tilewake.Living;

public interface IUnitStateService
{
    /// <summary>Call this when the unit has come to another tile, or when the ground of its tile has changed.</summary>
    void TileChange(GameEntity unit, Vector2Short tile);
}

/// <summary>What the ground does to units that stand on it: the deep sea drowns, lava burns, water puts out fire.</summary>
public sealed class UnitStateService(IMapEntityHolder tiles, IMovingLayersDatabase moving, IUnitSettingsDatabase settings,
    IBuildingTileService buildings, IDamageService damages, IEffectService effects, ITileLayersService layers, ILavaBurningService lava,
    IEnumerable<IUnitTileChangeStrategy> strategies) : IUnitStateService
{
    readonly IUnitTileChangeStrategy[] strategies = [.. strategies];

    public void TileChange(GameEntity unit, Vector2Short position)
    {
        if (!unit.hasMaxHealth) return;
        var kind = unit.objectType.Value;
        var moveType = settings.Get(kind).MoveType;
        var tile = tiles.GetEntity(position);
        var type = tile.tileType;
        var way = moving.Get(moveType);
        bool isOnPier = (buildings.GetBuildingLayerMask(position) & way.AllowException) != 0;
        bool isInWater = layers.IsWaterLayer(type) && !isOnPier;
        unit.isSwimming = isInWater && moveType != EMoveType.Nautical;
        if (unit.isDead) return;
        foreach (var strategy in strategies)
            if (strategy.Type == kind) strategy.Execute(unit, tile);
        if (isInWater) effects.RemoveEffect(unit.uid.Value, EEffectType.Burning);
        if (layers.IsLavaLayer(type)) lava.Burn(unit);
        // Ground that is closed to a unit kills it, except for ice, in which a boat only gets stuck. Walls don't count here: they only
        // block the way
        else if (way.NotAllowedForMove.Has(type) && !isOnPier && type != ETileType.Ice) damages.Damage(unit, unit.maxHealth.Value);
    }
}
