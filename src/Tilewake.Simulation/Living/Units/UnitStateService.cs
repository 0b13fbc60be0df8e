using Tilewake.World;

namespace Tilewake.Living;

public interface IUnitStateService
{
    /// <summary>The unit stands on another tile, or its tile became another one.</summary>
    void TileChange(GameEntity unit, Vector2Short tile);
}

public sealed class UnitStateService(IMapEntityHolder tiles, IAllowForMovingService moving, IDamageService damages, IEffectService effects,
    ITileLayersService layers, ILavaBurningService lava, IEnumerable<IUnitTileChangeStrategy> strategies) : IUnitStateService
{
    readonly IUnitTileChangeStrategy[] strategies = [.. strategies];

    public void TileChange(GameEntity unit, Vector2Short position)
    {
        if (unit.isDead || !unit.hasMaxHealth) return;
        var tile = tiles.GetEntity(position);
        var kind = unit.objectType.Value;
        if (!moving.CanMove(kind, tile))
        {
            damages.Damage(unit, unit.maxHealth.Value);
            return;
        }
        foreach (var strategy in strategies)
            if (strategy.Type == kind) strategy.Execute(unit, tile);
        if (layers.IsWaterLayer(tile.tileType)) effects.RemoveEffect(unit.uid.Value, EEffectType.Burning);
        if (layers.IsLavaLayer(tile.tileType)) lava.Burn(unit);
    }
}

public interface IWeightHelpingService
{
    /// <summary>0 for a full unit, 1 for a starving one; it rises late.</summary>
    float GetNormalizedHungerWeight(GameEntity entity);

    /// <param name="condition">Gets the entity and what it sees.</param>
    bool HasEntityInVision(GameEntity entity, EVisibleObjectGroup group, Func<GameEntity, GameEntity, bool> condition);

    bool HasTileInVision(GameEntity entity, Func<MapEntity, bool> condition);
}

public sealed class WeightHelpingService : IWeightHelpingService
{
    public float GetNormalizedHungerWeight(GameEntity entity)
    {
        float lack = (float)(entity.maxHunger.Value - entity.hunger.Value) / entity.maxHunger.Value;
        return lack * lack * lack * lack;
    }

    public bool HasEntityInVision(GameEntity entity, EVisibleObjectGroup group, Func<GameEntity, GameEntity, bool> condition)
    {
        foreach (var other in entity.vision.Value.GetGroupWithWriteAccess(group))
            if (condition(entity, other)) return true;
        return false;
    }

    public bool HasTileInVision(GameEntity entity, Func<MapEntity, bool> condition)
    {
        foreach (var tile in entity.vision.Value.VisibleTiles)
            if (condition(tile)) return true;
        return false;
    }
}
