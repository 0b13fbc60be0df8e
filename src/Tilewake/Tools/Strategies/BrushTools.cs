namespace Tilewake.Tools;

/// <summary>What tools that change tiles work with.</summary>
public sealed record TileToolServices(InputContext Input, GameContext Game, IBrushDatabase Brushes, IMapMath Math, IMapEntityHolder Tiles, IMapService Map, ITileLayersService Layers,
    IParticleEffectService Particles, IDestroyingVisualizeService Destroying, IToolsDatabase Tools, ITimeProvider Time);

/// <summary>Works on the tiles that the current brush covers.</summary>
public abstract class ABrushToolStrategy(EToolType type, TileToolServices services) : IUseToolStrategy
{
    protected TileToolServices Services => services;

    public EToolType Type => type;

    public virtual void Use(Vector2 worldPoint)
    {
        if (!services.Input.hasBrushName || !services.Input.hasBrushSize) return;
        using var positions = ListPool<Vector2Short>.Instance.Obtain();
        services.Math.GetTilePositions(worldPoint, services.Input.brushName.Value, services.Input.brushSize.Value, positions.List);
        if (positions.List.Count > 0) InternalModifyTiles(positions.List);
    }

    protected virtual void InternalModifyTiles(List<Vector2Short> positions)
    {
        foreach (var position in positions) ModifyTile(services.Tiles.GetEntity(position));
    }

    protected virtual void ModifyTile(MapEntity tile) { }

    protected void Blink(MapEntity tile) => services.Particles.Play(EParticleEffectType.TileChange, tile.tilePosition);

    public virtual void Stop() { }
}

/// <summary>Works at most once each so many seconds while a press lasts; what comes too early is dropped.</summary>
public abstract class AInterruptionToolStrategy(EToolType type, TileToolServices services) : ABrushToolStrategy(type, services)
{
    readonly float interruption = services.Tools.GetTool(type).Interruption;

    public override void Use(Vector2 worldPoint)
    {
        float now = Services.Time.Time;
        if (Services.Input.hasTimer && Services.Input.timer.ExceedTime > now) return;
        Services.Input.ReplaceTimer(now + interruption);
        base.Use(worldPoint);
    }

    public override void Stop()
    {
        if (Services.Input.hasTimer) Services.Input.RemoveTimer();
    }
}

/// <summary>Paints one kind of ground. Painting it over itself clears the tile.</summary>
public abstract class ATileToolStrategy(EToolType type, ETileType tileType, TileToolServices services) : ABrushToolStrategy(type, services)
{
    protected override void ModifyTile(MapEntity tile)
    {
        if (tile.tileType != tileType)
        {
            Services.Map.UpdateTileType(tile, tileType);
            return;
        }
        Services.Map.RemoveFire(tile);
        Services.Map.RemoveBurnt(tile);
        Services.Map.ClearPlacedOnTile(tile);
        Blink(tile);
    }
}

public sealed class ShallowWaterTileToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.ShallowWater, ETileType.GroundShallowWater, services);

public sealed class OceanToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.Ocean, ETileType.GroundOcean, services);

public sealed class DeepOceanToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.DeepOcean, ETileType.GroundDeepOcean, services);

public sealed class SandTileToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.Sand, ETileType.Sand, services);

public sealed class PlainGroundTileToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.GroundPlain, ETileType.GroundPlain, services);

public sealed class ForestGroundTileToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.GroundForest, ETileType.GroundForest, services);

public sealed class HillToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.Hill, ETileType.Hill, services);

public sealed class RockTileToolStrategy(TileToolServices services) : ATileToolStrategy(EToolType.Rock, ETileType.Rock, services);
