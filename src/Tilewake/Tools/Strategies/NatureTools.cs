/*
 * Changes ground and life with weather, fire, seeds, heat, lightning, a volcano and a deadly
 * brush. Tools that drop something act in OnComplete after the landing: rain, frost and lava on a
 * cross of tiles, the others on one. Heat works at once on random tiles of the brush, lightning on
 * a circle, and the volcano is placed as a building. Where several reactions are possible, the Try
 * methods of the ground services are asked in turn and a true answer ends the chain, so the order
 * of these calls decides what happens.
 */
using Tilewake.Living;
using Tilewake.Outside;
using Tilewake.Presentation;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Tools;

public sealed record GroundToolServices(IFireService Fire, ISnowService Snow, IGrassService Grass, IWaterService Water);

/// <summary>Puts out fires, lets grass grow, fills basins with water, and hardens lava.</summary>
public sealed class RainToolDrawStrategy(TileToolServices services, GroundToolServices ground, ITileLayersService layers,
    IEffectService effects)
    : AFormToolStrategy(EToolType.Rain, EParticleEffectType.Rain, services, AudioPack.RAIN)
{
    /// <summary>
    /// Called for each tile of the cross, so neighbouring drops can reach a tile several times in
    /// one shower.
    /// </summary>
    protected override void OnComplete(MapEntity tile)
    {
        // Flames are taken from the thing placed on the tile through its id, and then from
        // everything the object service lists at this position.
        if (tile.hasPlacedOnTile) effects.RemoveEffect(tile.placedOnTile, EEffectType.Burning);
        using var here = ListPool<GameEntity>.Instance.Obtain();
        Services.Objects.Get(tile.tilePosition, here.List);
        foreach (var entity in here.List) effects.RemoveEffect(entity.uid.Value, EEffectType.Burning);
        Blink(tile);
        // A fire uses up the whole drop. Washing off burn marks, growing grass and filling with
        // water are left to later drops.
        if (tile.hasFire)
        {
            tile.RemoveFire();
            return;
        }
        if (tile.hasBurnt) tile.ReplaceBurnt(0);
        // Grass comes first, water only where no grass was placed, and lava and acid are changed
        // only if both fail. Moving a line here would change what rain does to a tile.
        if (ground.Grass.TryPlaceGrass(tile) || ground.Water.TryPlaceWater(tile)) return;
        if (layers.IsLavaLayer(tile.tileType)) Services.Map.UpdateTileType(tile, ETileType.Hill);
        else if (tile.tileType == ETileType.Acid) Services.Map.UpdateTileType(tile, ETileType.ShallowWater);
    }
}

public sealed class FreezingToolStrategy(TileToolServices services, GroundToolServices ground)
    : AFormToolStrategy(EToolType.Freezing, EParticleEffectType.Snow, services, AudioPack.FREEZING)
{
    protected override void OnComplete(MapEntity tile)
    {
        // Unlike rain, frost does not stop after putting out a fire: the burn mark is reset and
        // snow is tried in the same call.
        if (tile.hasFire) tile.RemoveFire();
        if (tile.hasBurnt) tile.ReplaceBurnt(0);
        ground.Snow.TryPlaceSnow(tile);
    }
}

public sealed class LavaToolStrategy(TileToolServices services)
    : AFormToolStrategy(EToolType.LavaRain, EParticleEffectType.FlyLava, services, AudioPack.LAVA)
{
    protected override void OnComplete(MapEntity tile) => Services.Map.UpdateTileType(tile, ETileType.YellowLava);
}

public sealed class AcidToolStrategy(TileToolServices services)
    : AInterruptionDropToolStrategy(EToolType.AcidRain, EParticleEffectType.FlyAcid, services)
{
    protected override void OnComplete(MapEntity tile)
    {
        Services.Map.UpdateTileType(tile, ETileType.Acid);
        // Done in each case, also when the tile was acid before.
        tile.SetSleep(false);
    }
}

public sealed class FireToolStrategy(TileToolServices services, GroundToolServices ground)
    : AInterruptionDropToolStrategy(EToolType.Fire, EParticleEffectType.FlyFire, services)
{
    protected override void OnComplete(MapEntity tile) => ground.Fire.Burn(tile);
}

/// <summary>Plants grass at once, and one plant that can grow on the tile.</summary>
public sealed class PlantSeedsToolStrategy(TileToolServices services, GroundToolServices ground, IPlantService plants,
    IPlantsParametersDatabase parameters, IEnumerable<ISpreadStrategy> spreads, ITileLayersService layers, IWorldAudioEngine sounds)
    : AInterruptionDropToolStrategy(EToolType.PlantSeeds, EParticleEffectType.PlantSeeds, services)
{
    /// <summary>
    /// Copied into an array because OnComplete needs the length and access by index.
    /// </summary>
    readonly ISpreadStrategy[] spreads = [.. spreads];

    protected override void OnComplete(MapEntity tile)
    {
        // Burnt or burning ground takes neither grass nor a plant.
        if (tile.hasBurnt || tile.hasFire) return;
        // This call makes no decision of its own here, so the check of the layer has to stay in
        // front of it.
        if (layers.IsGrassGroundLayer(tile.tileType)) ground.Grass.PlaceGrassUnsafe(tile);
        // A random start with wrapping gives each strategy a turn without always preferring the
        // first. With 4 strategies and a start of 3, the order is 3, 0, 1, 2. The first success
        // ends the search, so at most one plant appears.
        int start = Services.Random.Range(spreads.Length);
        for (int i = 0; i < spreads.Length; i++)
        {
            if (!plants.TryExecuteStrategy(spreads[(start + i) % spreads.Length], tile.tilePosition, out var plant)) continue;
            bool isTree = parameters.Get(plant.objectType.Value).PlantType == EPlantType.Tree;
            sounds.Play(isTree ? AudioPack.TREE_SPAWN : AudioPack.BUSH_SPAWN, tile.tilePosition);
            return;
        }
    }
}

/// <summary>Melts snow, dries grass, turns soil into sand and lets water vanish.</summary>
public sealed class HeatToolStrategy(TileToolServices services, GroundToolServices ground, ITileLayersService layers)
    : ARandomInterruptionTool(EToolType.Heat, services, AudioPack.HEAT)
{
    /// <summary>
    /// Share of evaporated water layers that show steam, about one in twelve, so a large brush does
    /// not fill the screen with it.
    /// </summary>
    const float STEAM_CHANCE = 0.085f;

    /// <summary>
    /// Overrides UseNow and not Use, so that the effect appears once per interruption and not on
    /// each call.
    /// </summary>
    protected override void UseNow(Vector2 worldPoint)
    {
        base.UseNow(worldPoint);
        Services.Particles.Play(EParticleEffectType.Heat, worldPoint);
    }

    protected override void Execute(Vector2Short position)
    {
        var tile = Services.Tiles.GetEntity(position);
        var type = tile.tileType;
        // Snow or grass is removed first and ends the work on this tile. If neither was there, the
        // type read above still holds for the checks below.
        if (ground.Snow.TryPlaceUnderSnowTile(tile) || ground.Grass.TryPlaceUnderGrassTile(tile)) return;
        if (layers.IsDirt(type)) Services.Map.UpdateTileType(tile, ETileType.Sand);
        else if (layers.IsWaterLayer(type))
        {
            // A tile that is picked twice in one use can lose two layers.
            Services.Map.ChangeTileLevel(tile, -1);
            if (Services.Random.Value < STEAM_CHANCE) Services.Particles.Play(EParticleEffectType.Steam, position);
        }
    }
}

/// <summary>A lightning that burns a circle and kills what lives in it.</summary>
public sealed class LightingToolDrawStrategy(TileToolServices services, GroundToolServices ground, IUnitUtils allUnits,
    IDamageService damages, GameContext game, IWorldAudioEngine sounds, ToolShakes shakes)
    : ARadiusToolStrategy(EToolType.Lightning, services.Tiles)
{
    public override void Use(Vector2 worldPoint)
    {
        services.Particles.Play(EParticleEffectType.Lightning, worldPoint);
        using var points = GetPooledPointsInRadius(worldPoint);
        foreach (var point in points.List) Strike(services.Tiles.GetEntity(point));
        using var units = allUnits.GetUnitsOnMap();
        // Units are judged by their exact position and not by their tile: one that is 3 and 2 away
        // gives 13 and is hit, one that is 4 and 1 away gives 17 and is spared.
        foreach (var unit in units.List)
            if (unit.hasMaxHealth && Vector2.DistanceSquared(unit.position.Value, worldPoint) <= Radius * Radius)
                damages.Damage(unit, unit.maxHealth.Value);
        sounds.Play(AudioPack.LIGHTNING, worldPoint);
        shakes.Shake(Type);
    }

    void Strike(MapEntity tile)
    {
        ground.Fire.Burn(tile);
        // Plants with health die at once. A building on the tile gets only what the fire does to
        // it.
        if (tile.hasPlacedOnTile && game.GetEntityWithUid(tile.placedOnTile) is { isPlant: true, hasMaxHealth: true } plant)
            damages.Damage(plant, plant.maxHealth.Value);
    }
}

/// <summary>Builds a volcano, which is immune to its own fire and lava.</summary>
public sealed class VolcanoToolStrategy(IBuildingPlacementService placement, IEffectService effects, IWorldAudioEngine sounds,
    ToolShakes shakes) : IUseToolStrategy
{
    public EToolType Type => EToolType.Volcano;

    public void Use(Vector2 worldPoint)
    {
        var volcano = placement.TryCreateBuilding(EObjectType.Volcano, worldPoint.RoundVector2Short(), isCompleted: true, level: 0);
        // When the place is refused, nothing at all happens: no shaking, no sound and no sign.
        if (volcano is null) return;
        volcano.ReplaceCurrentAnimation(AnimationKeys.APPEAR);
        shakes.Shake(Type);
        // Added in the same call that creates the volcano, so there is no moment in which it
        // stands without protection.
        effects.AddEffect(volcano.uid.Value, EEffectType.FireImmune);
        effects.AddEffect(volcano.uid.Value, EEffectType.LavaImmune);
        sounds.Play(AudioPack.VOLCANO, worldPoint);
    }

    public void Stop() { }
}

public sealed class DeathToolStrategy(TileToolServices services, IDamageService damages, HeadSigns signs)
    : AUnitBrushToolStrategy(EToolType.Death, services)
{
    protected override void ProcessUnit(GameEntity unit)
    {
        // Asked before the damage, which may mark the unit as dead; afterwards the sign could be
        // missing.
        if (!unit.isDead) signs.Show("sign-death", unit);
        // No int is larger, so the unit's health need not be read.
        damages.Damage(unit, int.MaxValue);
    }
}
