/*
 * Runs fire over the map through two numbers on a tile, fire and burnt. FireDistributionSystem
 * lowers fire, adds a part of what was used up to burnt, and lights neighbours once burnt is high
 * enough. FireDistributeOnPlacedObjectSystem gives the Burning effect to what stands on newly lit
 * tiles, and that effect in turn keeps the fire of the tile from sinking. RestoreAfterBurntSystem
 * lowers burnt again, also while the tile still burns. The mark systems follow both numbers with
 * particles.
 */
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>Fire gets weaker with time, burns the ground under it, and spreads to the tiles around.</summary>
public sealed class FireDistributionSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, IMapService mapService,
    ITileLayersService layers, GameContext game, ITileFireDistributionDatabase fires, ITileFireDistributionSettingsDatabase settings,
    IEffectService effects, IParticleEffectService particles)
    : AMapDataBlockSystem(time, tiles, interval: 0.25f)
{
    protected override TileSet GetCollection() => map.Fires.GetGroupCollection();

    protected override void ProcessEntity(MapEntity tile)
    {
        // Such a tile loses its fire at once, and its burnt value stays as it is.
        if (layers.IsFireResistantLayer(tile.tileType))
        {
            tile.RemoveFire();
            return;
        }
        var setting = settings.Get(tile.tileType);
        int burned = CalculateFireGoesOut(tile, setting.FireGoesOut);
        // Based on the fire really used up, not on the setting. MathF.Round takes halves to the
        // even number: 5 burned with a coefficient of 0.5 gives 2.
        int increment = (int)MathF.Round(setting.FireBurningCoeff * burned);
        int burnt = Math.Min(tile.burnt + increment, fires.MaxBurnt);
        // With a maximum of 100, a burnt of 95 and an increment of 10 reach the cap: a destroyable
        // tile burns down and starts again at 10, another one stays at 100.
        if (burnt == fires.MaxBurnt && setting.IsDestroyable)
        {
            mapService.BurnTile(tile);
            burnt = increment;
        }
        tile.ReplaceBurnt(burnt);
        particles.Play(EParticleEffectType.Burnt, tile.tilePosition);
        // The fire may have been removed just above, and DistributeFire reads it, so hasFire is
        // asked again. A tile that has just burned down is compared with its restarted value.
        if (tile.hasFire && setting.IsCanDistribute && burnt >= fires.BurntForDistribute) DistributeFire(tile);
    }

    /// <summary>
    /// Returns how much fire was used up. With goesOut 3, a fire of 10 leaves 7 and returns 3; a
    /// fire of 2 leaves 0 and returns 2, and the next pass finds nothing to burn and removes it.
    /// With a burning object on the tile, 10 stays 10 and 3 is still returned, so the ground goes
    /// on burning. The cap comes before this feeding, so the rest stays within MaxFire.
    /// </summary>
    int CalculateFireGoesOut(MapEntity tile, int goesOut)
    {
        int fire = Math.Min(tile.fire, fires.MaxFire);
        // What burns on the tile feeds its fire
        if (tile.hasPlacedOnTile && game.GetEntityWithUid(tile.placedOnTile) is not null
            && effects.HasEffect(tile.placedOnTile, EEffectType.Burning))
            fire += goesOut;
        int rest = Math.Max(fire - goesOut, 0), burned = rest > 0 ? goesOut : fire;
        if (burned < 1) tile.RemoveFire();
        else tile.ReplaceFire(rest);
        return burned;
    }

    void DistributeFire(MapEntity tile)
    {
        foreach (var direction in ConstantValues.DistributionDirections)
        {
            var next = Tiles.GetEntityOrEmpty(tile.tilePosition + direction);
            if (next.IsEmpty || next.hasFire || layers.IsFireResistantLayer(next.tileType) || !layers.IsFireDistributeLayer(next.tileType))
                continue;
            // The threshold is that of the neighbour's type, and tile.fire is already the weakened
            // value. A fire of 20 with a bonus of 1.6 lights the neighbour with 22; a result above
            // MaxFire is cut when that tile is processed.
            if (tile.fire >= settings.Get(next.tileType).FireDistributionThreshold)
                next.ReplaceFire(tile.fire + (int)MathF.Round(fires.FireDistributionBonusByTemperatureCoeff));
        }
    }
}

/// <summary>Sets alight what stands on a tile that catches fire.</summary>
public sealed class FireDistributeOnPlacedObjectSystem(IMap map, IMapEntityHolder tiles, GameContext game, IEffectService effects)
    : IExecuteSystem
{
    public void Execute()
    {
        if (map.Fires.GetAddedCollection().Count == 0) return;
        using var added = map.Fires.GetAdded();
        foreach (var position in added.List)
            if (tiles.GetEntity(position) is { hasPlacedOnTile: true } tile && game.GetEntityWithUid(tile.placedOnTile) is { } entity)
                effects.AddEffect(entity.uid.Value, EEffectType.Burning);
    }
}

/// <summary>
/// The interval is the inverse of the coefficient: 2 gives 0.5, so a larger coefficient restores
/// the ground faster.
/// </summary>
public sealed class RestoreAfterBurntSystem(ITimeProvider time, IMapEntityHolder tiles, IMap map, ITileFireDistributionDatabase fires,
    IParticleEffectService particles)
    : AMapDataBlockSystem(time, tiles, 1 / fires.BurntRestoreCoeff)
{
    const int Step = 10;

    protected override TileSet GetCollection() => map.Burnts.GetGroupCollection();

    protected override void ProcessEntity(MapEntity tile)
    {
        // Removes the value instead of writing 0 or less, so that the tile leaves map.Burnts. A
        // burnt of 25 goes to 15, then 5, and is gone in the third pass.
        if (tile.burnt <= Step)
        {
            tile.RemoveBurnt();
            return;
        }
        tile.ReplaceBurnt(tile.burnt - Step);
        particles.Play(EParticleEffectType.Burnt, tile.tilePosition);
    }
}

/// <summary>
/// Shows a mark on the tiles that got a value in this frame, and removes it from those that lost theirs. For a loaded world all marks are
/// shown at the start.
/// </summary>
public abstract class AShowTileMarkSystem(IMap map, IParticleEffectService particles, EParticleEffectType mark)
    : IInitializeSystem, IExecuteSystem
{
    protected abstract MapComponents<int> Values { get; }

    public void Initialize()
    {
        if (!map.IsLoaded) return;
        foreach (var tile in Values.GetGroupCollection()) particles.Play(mark, tile);
    }

    public void Execute()
    {
        foreach (var tile in Values.GetAddedCollection()) particles.Play(mark, tile);
        foreach (var tile in Values.GetRemovedCollection()) particles.Stop(mark, tile);
    }
}

/// <summary>
/// Sets no colour itself: it plays and stops the Burnt particles, which the fire and restore
/// systems also play after writing a new value.
/// </summary>
public sealed class SetTileBurntColorSystem(IMap map, IParticleEffectService particles)
    : AShowTileMarkSystem(map, particles, EParticleEffectType.Burnt)
{
    protected override MapComponents<int> Values => map.Burnts;
}

public sealed class DrawFireParticleSystem(IMap map, IParticleEffectService particles)
    : AShowTileMarkSystem(map, particles, EParticleEffectType.Fire)
{
    protected override MapComponents<int> Values => map.Fires;
}
