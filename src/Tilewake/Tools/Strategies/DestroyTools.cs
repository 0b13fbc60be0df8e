/*
 * Lowers, melts, burns and infects the map with an earthquake, a ray and a plague. The earthquake
 * acts at once on a touched point but leaves the sinking to a service that gives each tile its own
 * timer. The ray keeps state over a press: the first Use lets it descend, later ones burn once its
 * height is zero, and Stop hides it or lets it fade. The plague uses the plain brush path without
 * throttling. Timers outlive the pooled lists, so their callbacks hold positions and fetch the
 * tiles when they fire.
 */
using Loom.Motion;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Outside;
using Tilewake.Presentation;
using Tilewake.World;

namespace Tilewake.Tools;

public interface IEarthquakeService
{
    /// <summary>Lowers the tiles, each at a random moment within a second and a half.</summary>
    void SetTiles(List<Vector2Short> positions);
}

public sealed class EarthquakeService(IMapEntityHolder tiles, IMapService map, Craters craters, IParticleEffectService particles,
    IRandomProvider random, ILifeTimeService lifeTimes) : IEarthquakeService
{
    const int TilesPerDust = 3;

    /// <summary>
    /// The list is read to its end before this returns, so the caller may give it back to its pool
    /// right away. A position that is listed twice gets two timers.
    /// </summary>
    public void SetTiles(List<Vector2Short> positions)
    {
        foreach (var (i, position) in positions.Index())
            lifeTimes.Create(random.Range(ConstantValues.Tool.EARTHQUAKE_DURATION)).Subscribe(() =>
            {
                var tile = tiles.GetEntity(position);
                // Softness is tested when the timer fires, so the second sinking of a tile is
                // judged by the ground that the first one left.
                map.ChangeTileLevel(tile, craters.IsSoft(tile) ? -2 : -1);
                // Dust rises at the list entries 0, 3, 6 and so on, not at each tile.
                if (i % TilesPerDust == 0) particles.Play(EParticleEffectType.Dust, position);
            });
    }
}

/// <summary>Lowers the ground in a random pattern.</summary>
public sealed class EarthquakeToolStrategy(TileToolServices services, IEarthquakeService earthquakes, GameContext game,
    IBrushDatabase brushes, IWorldAudioEngine sounds, ToolShakes shakes) : IUseToolStrategy
{
    /// <summary>
    /// Distance from the touched point at which houses no longer tremble.
    /// </summary>
    const float Reach = 20;

    readonly Group<GameEntity> houses = game.GetGroup(GameMatcher.AllOf(GameMatcher.Building, GameMatcher.Link));

    public EToolType Type => EToolType.Earthquake;

    public void Use(Vector2 worldPoint)
    {
        // Drawn once for all three sizes, so that their patterns keep the same rotation.
        int rotation = services.Random.Range(4);
        using var hit = ListPool<Vector2Short>.Instance.Obtain();
        // Tiles in more than one of the three brushes sink more than once
        for (int size = 0; size < 3; size++)
            services.Math.GetTilePositionsWithRotate(worldPoint.RoundVector2Short(),
                brushes.GetBrush(ConstantValues.BrushName.EARTHQUAKE, size), hit.List, rotation);
        earthquakes.SetTiles(hit.List);
        shakes.Shake(Type);
        ShakeHouses(worldPoint);
        sounds.Play(AudioPack.EARTHQUAKE, worldPoint);
    }

    // The farther away a house is, the later and the shorter it trembles
    void ShakeHouses(Vector2 from)
    {
        foreach (var house in houses)
        {
            // Runs from 0 at the touched point to 1 at the reach. A house 10 away gets 0.5, so it
            // starts after 0.25 and trembles for 0.7 times the duration. Just inside the reach a
            // factor of about 0.2 is left, so the duration stays above zero.
            float way = Vector2.Distance(house.position.Value, from) / Reach;
            if (way < 1 && house.link.Value is BuildingView view)
                view.Tremble(way * 0.5f, ConstantValues.Tool.EARTHQUAKE_DURATION * (1.2f - way));
        }
    }

    public void Stop() { }
}

/// <summary>A ray from above that follows the finger and melts, dries and burns what is under it.</summary>
public sealed class LaserRayToolStrategy(TileToolServices services, GroundToolServices ground, LaserRayView view, Tweens tweens,
    ILaserRayDatabase settings, ITileLayersService layers, IEffectService effects)
    : AInterruptionToolStrategy(EToolType.LaserRay, services)
{
    // FadingHeight is in tiles, FadingTime in seconds
    const float FadingHeight = 2, FadingTime = 0.4f;

    /// <summary>
    /// The tween that currently moves or fades the ray. It is kept so that a new movement can kill
    /// it first; otherwise two tweens would write to the view in turn.
    /// </summary>
    Tween flight;
    /// <summary>
    /// True from the first Use of a press to its Stop. It lets Start run once per press and makes a
    /// Stop without a press harmless to the view.
    /// </summary>
    bool isHeld;

    public override void Use(Vector2 worldPoint)
    {
        if (!isHeld) Start();
        view.Position = worldPoint;
        // The ray follows the finger on each call, but the throttled work, and with it the timer,
        // begins only when the ray has touched down.
        if (view.Height <= 0) base.Use(worldPoint);
    }

    void Start()
    {
        isHeld = true;
        view.IsShown = true;
        view.Opacity = 1;
        Fly(settings.StartHeight, 0);
        Services.Loops.Event(AudioEvent.LoopPlay(AudioPack.LASER_RAY));
    }

    /// <summary>
    /// The time is in proportion to the way, so short flights are as fast as long ones. With a
    /// start height of 10 and a flight time of 1, going from 4 to 2 takes 0.2.
    /// </summary>
    Tween Fly(float from, float to)
    {
        flight.Kill();
        return flight = tweens.To(from, to, settings.FlightTime * (from - to) / settings.StartHeight, height => view.Height = height);
    }

    protected override void ModifyTile(MapEntity tile)
    {
        Melt(tile, tile.tileType);
        // Reads the type anew, because Melt may just have changed it; scorching depends on the
        // result.
        if (!layers.IsLiquidLayer(tile.tileType)) view.Scorch(tile.tilePosition);
        using var here = ListPool<GameEntity>.Instance.Obtain();
        Services.Objects.Get(tile.tilePosition, here.List);
        foreach (var entity in here.List) effects.AddEffect(entity.uid.Value, EEffectType.Burning);
    }

    /// <summary>
    /// Takes off one cover per use: when snow or grass was removed, the method ends and the ground
    /// below waits for the next use. Lava is left as it is.
    /// </summary>
    void Melt(MapEntity tile, ETileType type)
    {
        if (ground.Snow.TryPlaceUnderSnowTile(tile) || ground.Grass.TryPlaceUnderGrassTile(tile) || layers.IsLavaLayer(type))
            return;
        if (type is ETileType.Hill or ETileType.Rock)
        {
            Services.Map.UpdateTileType(tile, ETileType.YellowLava);
            return;
        }
        // Water and acid sink by one level, and other ground becomes sand unless it is sand or
        // ground of water already. All of these go on to the burn mark.
        if (type == ETileType.Acid || layers.IsWaterLayer(type)) Services.Map.ChangeTileLevel(tile, -1);
        else if (type != ETileType.Sand && !layers.IsWaterGroundLayer(type)) Services.Map.UpdateTileType(tile, ETileType.Sand);
        // Marks above 70 stay, so a long press does not keep rolling new values: 80 is kept, while
        // 40 is replaced by a value from 70 to 95.
        if (!tile.hasBurnt || tile.burnt <= 70) tile.ReplaceBurnt(Services.Random.Range(70, 95));
    }

    public override void Stop()
    {
        base.Stop();
        if (!isHeld) return;
        isHeld = false;
        // A height above zero means that the ray is still descending. Fade stores its second tween
        // in flight as well, so a press that begins meanwhile can kill it.
        if (view.Height <= 0) Hide();
        else Fade();
    }

    // A press that ends before the ray has reached the ground burns nothing. The ray still comes down, but ends above the ground
    void Fade() => Fly(view.Height, Math.Min(view.Height, FadingHeight)).OnComplete(() =>
        flight = tweens.To(1, 0, FadingTime, opacity => view.Opacity = opacity).SetEase(Ease.InQuad).OnComplete(Hide));

    /// <summary>
    /// The loop ends here and not in Stop, so the sound lasts as long as a fading ray is visible.
    /// </summary>
    void Hide()
    {
        view.IsShown = false;
        Services.Loops.Event(AudioEvent.LoopStop(AudioPack.LASER_RAY));
    }
}

/// <summary>Infects all units and most plants under the brush.</summary>
public sealed class PlagueToolDrawStrategy(TileToolServices services, IMap map, GameContext game, IBrushDatabase brushes,
    IEffectService effects) : ABrushToolStrategy(EToolType.Plague, services)
{
    const float SkipChance = 0.3f;

    /// <summary>
    /// Time and place of the last cloud, compared on the next use.
    /// </summary>
    float cloudTime;
    Vector2 cloud;

    public override void Use(Vector2 worldPoint)
    {
        base.Use(worldPoint);
        if (Services.Input is not { hasBrushName: true, hasBrushSize: true } input) return;
        // A fast stroke uses the tool many times in one frame, so clouds are only shown at some distance from each other
        float half = brushes.GetBrush(input.brushName.Value, input.brushSize.Value).Height / 2f;
        // Equal times mean the same frame. With a brush of height 6, a second use in that frame
        // needs a distance of at least 3 for another cloud; in a new frame the distance does not
        // matter.
        if (cloudTime == Services.Time.Time && Vector2.Distance(cloud, worldPoint) < half) return;
        cloudTime = Services.Time.Time;
        cloud = worldPoint;
        Services.Particles.Play(EParticleEffectType.Plague, worldPoint);
    }

    protected override void InternalModifyTiles(List<Vector2Short> positions)
    {
        var plants = map.PlacedOnTile;
        // Each use rolls again for each plant, so plants that were skipped can still be infected
        // while the press lasts. The pattern also drops buildings and ids without an entity.
        foreach (var position in positions)
            if (plants.Has(position) && Services.Random.Value >= SkipChance
                && game.GetEntityWithUid(plants.Get(position)) is { isPlant: true } plant)
                effects.AddEffect(plant.uid.Value, EEffectType.Plague);
        // Units get no roll: each living unit under the brush is infected.
        using var units = GetUnits(positions);
        foreach (var unit in units.List) effects.AddEffect(unit.uid.Value, EEffectType.Plague);
    }
}
