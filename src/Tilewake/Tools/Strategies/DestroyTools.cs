namespace Tilewake.Tools;

/// <summary>Lowers the ground in a random pattern, tile by tile within a second and a half.</summary>
public sealed class EarthquakeToolStrategy(TileToolServices services, ILifeTimeService lifeTimes) : IUseToolStrategy
{
    readonly ToolShakingVo shake = services.Tools.GetTool(EToolType.Earthquake).GetShake();

    public EToolType Type => EToolType.Earthquake;

    public void Use(Vector2 worldPoint)
    {
        int rotation = services.Random.Range(4);
        using var hit = ListPool<Vector2Short>.Instance.Obtain();
        // Where the three brushes overlap the ground sinks more than once
        for (int size = 0; size < 3; size++)
            services.Math.GetTilePositionsWithRotate(worldPoint.RoundVector2Short(),
                services.Brushes.GetBrush(ConstantValues.BrushName.EARTHQUAKE, size), hit.List, rotation);
        for (int i = 0; i < hit.List.Count; i++)
        {
            var tile = services.Tiles.GetEntity(hit.List[i]);
            bool raisesDust = i % 3 == 0;
            lifeTimes.Create(services.Random.Range(ConstantValues.Tool.EARTHQUAKE_DURATION)).Subscribe(() =>
            {
                services.Map.ChangeTileLevel(tile, Craters.IsSoft(services.Layers, tile) ? -2 : -1);
                if (raisesDust) services.Particles.Play(EParticleEffectType.Dust, tile.tilePosition);
            });
        }
        services.Shaking.Shake(shake.Amplitude, shake.Duration, shake.Vibration);
        services.Sounds.Play(AudioPack.EARTHQUAKE, worldPoint);
    }

    public void Stop() { }
}

/// <summary>Comes down from above, follows the finger, and melts, dries and burns what is under it.</summary>
public sealed class LaserRayToolStrategy(TileToolServices services, GroundServices ground, IObjectsOnMapService objects, LaserRayView view,
    Loom.Motion.Tweens tweens)
    : AInterruptionToolStrategy(EToolType.LaserRay, services)
{
    const float StartHeight = 30, FlightTime = 0.3f;

    Loom.Motion.Tween flight;

    public override void Use(Vector2 worldPoint)
    {
        if (!view.IsShown)
        {
            (view.IsShown, view.Height) = (true, StartHeight);
            flight = tweens.To(StartHeight, 0, FlightTime, height => view.Height = height);
            Services.Loops.Event(AudioEvent.LoopPlay(AudioPack.LASER_RAY));
        }
        view.Position = worldPoint;
        if (view.Height <= 0) base.Use(worldPoint);
    }

    protected override void ModifyTile(MapEntity tile)
    {
        Melt(tile, tile.tileType);
        using var here = ListPool<GameEntity>.Instance.Obtain();
        objects.Get(tile.tilePosition, here.List);
        foreach (var entity in here.List) Services.Effects.AddEffect(entity.uid.Value, EEffectType.Burning);
    }

    void Melt(MapEntity tile, ETileType type)
    {
        if (ground.Snow.TryPlaceUnderSnowTile(tile) || ground.Grass.TryPlaceUnderGrassTile(tile) || Services.Layers.IsLavaLayer(type))
            return;
        if (type is ETileType.Hill or ETileType.Rock)
        {
            Services.Map.UpdateTileType(tile, ETileType.YellowLava);
            return;
        }
        if (type == ETileType.Acid || Services.Layers.IsWaterLayer(type)) Services.Map.ChangeTileLevel(tile, -1);
        else if (type != ETileType.Sand && !Services.Layers.IsWaterGroundLayer(type)) Services.Map.UpdateTileType(tile, ETileType.Sand);
        if (!tile.hasBurnt || tile.burnt <= 70) tile.ReplaceBurnt(Services.Random.Range(70, 95));
    }

    public override void Stop()
    {
        base.Stop();
        if (!view.IsShown) return;
        flight.Kill();
        view.IsShown = false;
        Services.Loops.Event(AudioEvent.LoopStop(AudioPack.LASER_RAY));
    }
}

/// <summary>Makes most plants and all units under the brush ill.</summary>
public sealed class PlagueToolDrawStrategy(TileToolServices services) : ABrushToolStrategy(EToolType.Plague, services)
{
    const float SkipChance = 0.3f;

    public override void Use(Vector2 worldPoint)
    {
        base.Use(worldPoint);
        Services.Particles.Play(EParticleEffectType.Plague, worldPoint);
    }

    protected override void InternalModifyTiles(List<Vector2Short> positions)
    {
        foreach (var position in positions)
        {
            if (Services.Random.Value < SkipChance || Services.Tiles.GetEntity(position) is not { hasPlacedOnTile: true } tile) continue;
            if (Services.Game.GetEntityWithUid(tile.placedOnTile) is { isPlant: true } plant)
                Services.Effects.AddEffect(plant.uid.Value, EEffectType.Plague);
        }
        using var units = Services.Units.GetUnitsOnMap();
        foreach (var unit in units.List)
            if (unit.hasMapPosition && positions.Contains(unit.mapPosition.Value))
                Services.Effects.AddEffect(unit.uid.Value, EEffectType.Plague);
    }
}
