/*
 * Shapes the ground and adds or removes what stands on it. Most tools take the brush path and
 * override only ModifyTile, where the map service changes the ground and the id stored on the tile
 * leads to the plant or building. Tools for levels, mowing, felling and demolition are throttled,
 * while bucket and finger work on each use. Plant tools leave out the brush and try the one
 * touched tile. The finger tool keeps the picked kind of ground in the input context from its
 * first Use to Stop.
 */
using Tilewake.Living;
using Tilewake.Outside;
using Tilewake.World;

namespace Tilewake.Tools;

/// <summary>
/// The sign of step gives the direction. A held press goes on changing the level, one step per
/// interruption.
/// </summary>
public abstract class AChangeLevelToolStrategy(EToolType type, int step, TileToolServices services)
    : AInterruptionToolStrategy(type, services)
{
    protected override void ModifyTile(MapEntity tile)
    {
        Services.Map.ChangeTileLevel(tile, step);
        // Clears the tile without asking whether the level could change, so plants and buildings
        // also go where the ground stays as it was.
        Services.Map.ClearPlacedOnTile(tile);
        Blink(tile);
    }
}

public sealed class DownToolStrategy(TileToolServices services) : AChangeLevelToolStrategy(EToolType.Down, -1, services);

public sealed class UpToolStrategy(TileToolServices services) : AChangeLevelToolStrategy(EToolType.Up, 1, services);

/// <summary>Mows grass and cuts bushes.</summary>
public sealed class SickleToolStrategy(TileToolServices services, ITileLayersService layers, GameContext game,
    IDestroyingVisualizeService destroying) : AInterruptionToolStrategy(EToolType.Sickle, services)
{
    /// <summary>
    /// Grass and bush are checked separately, so a bush on grass is cut in the same use in which
    /// the grass is mown. Only tiles without grass blink.
    /// </summary>
    protected override void ModifyTile(MapEntity tile)
    {
        if (layers.IsGrassLayer(tile.tileType)) Services.Map.ChangeTileLevel(tile, -1);
        else Blink(tile);
        // The id may only be read when the tile has one. An id without an entity gives null, which
        // the pattern rejects along with all that is no bush.
        if (tile.hasPlacedOnTile && game.GetEntityWithUid(tile.placedOnTile) is { isBush: true } bush)
            destroying.Destroy(bush);
    }
}

/// <summary>Works on the plant or building that stands on a tile.</summary>
public abstract class AStaticGameEntityProcessingTool(EToolType type, TileToolServices services, GameContext game)
    : AInterruptionToolStrategy(type, services)
{
    /// <summary>
    /// Gets whatever stands on the tile, plant or building, so each tool has to filter for its own
    /// kind.
    /// </summary>
    protected abstract void ProcessEntity(GameEntity entity);

    protected override void ModifyTile(MapEntity tile)
    {
        Blink(tile);
        // The tile has blinked by now, so the player sees the touched area even if nothing stands
        // there.
        if (tile.hasPlacedOnTile && game.GetEntityWithUid(tile.placedOnTile) is { } entity) ProcessEntity(entity);
    }
}

public sealed class AxeToolStrategy(TileToolServices services, GameContext game, IDestroyingVisualizeService destroying)
    : AStaticGameEntityProcessingTool(EToolType.Axe, services, game)
{
    protected override void ProcessEntity(GameEntity entity)
    {
        // Bushes and buildings are passed over here, although their tiles blink.
        if (entity.isTree) destroying.Destroy(entity);
    }
}

public sealed class DemolitionToolStrategy(TileToolServices services, GameContext game, IDestroyingVisualizeService destroying)
    : AStaticGameEntityProcessingTool(EToolType.Demolition, services, game)
{
    protected override void ProcessEntity(GameEntity entity)
    {
        if (entity.isBuilding) destroying.Destroy(entity);
    }
}

/// <summary>Removes liquids, one layer per use.</summary>
public sealed class BucketToolStrategy(TileToolServices services, ITileLayersService layers)
    : ABrushToolStrategy(EToolType.Bucket, services)
{
    /// <summary>
    /// There is no throttling here, so a held press can take a layer with each call of Use until
    /// the tile is no longer liquid.
    /// </summary>
    protected override void ModifyTile(MapEntity tile)
    {
        Blink(tile);
        if (layers.IsLiquidLayer(tile.tileType)) Services.Map.ChangeTileLevel(tile, -1);
    }
}

/// <summary>Spreads the kind of ground on which the press began.</summary>
public sealed class FingerToolStrategy(TileToolServices services, ITileLayersService layers)
    : ABrushToolStrategy(EToolType.Finger, services)
{
    /// <summary>
    /// The kind is picked once, from the tile under the finger, before any tile is painted. All
    /// later uses of the press spread that kind, whatever the finger crosses.
    /// </summary>
    public override void Use(Vector2 worldPoint)
    {
        if (!Services.Input.hasSelectedTileType)
        {
            var tile = Services.Tiles.GetEntityOrEmpty(worldPoint.RoundVector2Short());
            // A press that begins outside the map paints nothing at first; the first tile the
            // finger reaches then decides the kind.
            if (tile.IsEmpty) return;
            Services.Input.ReplaceSelectedTileType(tile.tileType);
        }
        base.Use(worldPoint);
    }

    protected override void ModifyTile(MapEntity tile)
    {
        // Relies on Use, which gets here only after a kind has been picked.
        var type = Services.Input.selectedTileType.Value;
        Blink(tile);
        Services.Map.UpdateTileTypeForce(tile, type);
        // Lava is left to burn what stands in it, as it does everywhere in the simulation
        if (!layers.IsLavaLayer(type)) Services.Map.ClearPlacedOnTile(tile);
    }

    /// <summary>
    /// If the picked kind stayed, the next press would go on spreading it instead of picking its
    /// own.
    /// </summary>
    public override void Stop()
    {
        if (Services.Input.hasSelectedTileType) Services.Input.RemoveSelectedTileType();
    }
}

/// <summary>Puts one plant on the touched tile, or shows that it cannot stand there.</summary>
public abstract class APlantToolStrategy(EToolType type, EObjectType plantType, string sound, TileToolServices services,
    IPlantService plants, IWorldAudioEngine sounds)
    : IUseToolStrategy
{
    public EToolType Type => type;

    /// <summary>
    /// Each use is a new attempt, without throttling. A drag can therefore leave a row of plants,
    /// and shows the sign wherever a plant is refused.
    /// </summary>
    public void Use(Vector2 worldPoint)
    {
        var tile = worldPoint.RoundVector2Short();
        // The bounds are tested first, so the plant service is not asked about points outside the
        // map. The plant is used only after a true result.
        if (services.Tiles.MapRect.Contains(tile) && plants.PlacePlant(plantType, tile, out var plant))
        {
            plant.ReplaceCurrentAnimation(AnimationKeys.PLANT_APPEAR);
            sounds.Play(sound, worldPoint);
        }
        else services.Particles.Play(EParticleEffectType.Prohibited, worldPoint);
    }

    public void Stop() { }
}

/// <summary>
/// Bush and cactus share one sound, and palm, tree and Christmas tree share another.
/// </summary>
public sealed class BushToolStrategy(TileToolServices services, IPlantService plants, IWorldAudioEngine sounds)
    : APlantToolStrategy(EToolType.Bush, EObjectType.Bush, AudioPack.BUSH_SPAWN, services, plants, sounds);

public sealed class CactusToolStrategy(TileToolServices services, IPlantService plants, IWorldAudioEngine sounds)
    : APlantToolStrategy(EToolType.Cactus, EObjectType.Cactus, AudioPack.BUSH_SPAWN, services, plants, sounds);

public sealed class PalmToolStrategy(TileToolServices services, IPlantService plants, IWorldAudioEngine sounds)
    : APlantToolStrategy(EToolType.Palm, EObjectType.Palm, AudioPack.TREE_SPAWN, services, plants, sounds);

public sealed class TreeToolStrategy(TileToolServices services, IPlantService plants, IWorldAudioEngine sounds)
    : APlantToolStrategy(EToolType.Tree, EObjectType.Tree, AudioPack.TREE_SPAWN, services, plants, sounds);

public sealed class CristmasTreeToolStrategy(TileToolServices services, IPlantService plants, IWorldAudioEngine sounds)
    : APlantToolStrategy(EToolType.ChristmasTree, EObjectType.ChristmasTree, AudioPack.TREE_SPAWN, services, plants, sounds);
