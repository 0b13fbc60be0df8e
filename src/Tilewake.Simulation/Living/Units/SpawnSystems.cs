/*
 * Lets animals and slimes appear on random tiles of the right ground. Both systems count the
 * living units on the map, compare them with a limit and ask IUnitService for new ones, which
 * appear later. Animals have a counter and a random waiting time for each kind, while slimes share
 * one running amount of tries. Reset starts both afresh.
 */
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>Wild animals come out of the woods, as long as there are not too many of their kind.</summary>
public sealed class AnimalSpawnSystem(ITimeProvider timeProvider, IAnimalsSpawnDatabase database, IUnitUtils units, IMapEntityHolder tiles,
    IRandomProvider random, IUnitService service, IAllowForMovingService moving)
    : IntervalExecuteSystem(timeProvider, 1), IResetable
{
    /// <summary>
    /// Both arrays have the same index as AnimalSpawnSettings.
    /// </summary>
    readonly int[] counters = new int[database.AnimalSpawnSettings.Length];
    readonly int[] spawnTimes = [.. database.AnimalSpawnSettings.Select(s => random.Range(s.MinSpawnInterval, s.MaxSpawnInterval))];

    protected override void UpdateInterval()
    {
        for (int i = 0; i < counters.Length; i++)
        {
            // With a spawn time of 30 the attempt comes in the 30th interval.
            if (++counters[i] < spawnTimes[i]) continue;
            TrySpawn(database.AnimalSpawnSettings[i]);
            // The wait begins again even if nothing was spawned, so a failed attempt is not
            // repeated at once.
            Begin(i);
        }
    }

    public void Reset()
    {
        for (int i = 0; i < counters.Length; i++) Begin(i);
    }

    // Starts the counter of this kind at 0 again, with a new time until its next spawn
    void Begin(int kind)
    {
        var settings = database.AnimalSpawnSettings[kind];
        counters[kind] = 0;
        spawnTimes[kind] = random.Range(settings.MinSpawnInterval, settings.MaxSpawnInterval);
    }

    void TrySpawn(AnimalSpawnSettingsVo settings)
    {
        using var all = units.GetUnitsOnMap();
        int alive = all.List.Count(unit => unit.objectType.Value == settings.AnimalType);
        if (alive >= settings.WorldLimit) return;
        // The number of tries is limited, so the rarer forest is, the more often an attempt ends
        // without an animal.
        for (int i = 0; i < ConstantValues.Unit.ANIMALS_TRY_SPAWN_AMOUNT; i++)
        {
            var tile = new Vector2Short(random.Range(tiles.MapRect.width), random.Range(tiles.MapRect.height));
            // A forest tile may be closed by a palisade
            if (tiles.GetEntity(tile).tileType != ETileType.Forest || !moving.CanMove(settings.AnimalType, tile)) continue;
            service.Spawn(settings.AnimalType, tile, 0);
            return;
        }
    }
}

/// <summary>Slimes come out of acid, as long as there are not too many.</summary>
public sealed class AcidSlimeSpawnSystem(ITimeProvider timeProvider, IUnitUtils units, IMapEntityHolder tiles, IRandomProvider random,
    IUnitService service) : IntervalExecuteSystem(timeProvider, ConstantValues.Unit.ACID_SLIME_SPAWN_INTERVAL), IResetable
{
    /// <summary>
    /// High enough to split twice: one slime can become two and then four. AcidSlimeDeathStrategy
    /// does not look at the world limit.
    /// </summary>
    const int SpawnLevel = 2;

    /// <summary>
    /// Kept between intervals, so that a remainder below 1 counts towards a later try.
    /// </summary>
    float amountToTrySpawn;

    public void Reset() => amountToTrySpawn = 0;

    protected override void UpdateInterval()
    {
        using var all = units.GetUnitsOnMap();
        int alive = all.List.Count(u => u.objectType.Value == EObjectType.AcidSlime);
        // A larger map gets more tries. The second value caps them at the free places, so none are
        // saved up while the world is full, and one interval cannot spawn past the limit.
        amountToTrySpawn = Math.Min(
            amountToTrySpawn + tiles.MapRect.Points / ConstantValues.Unit.ACID_SLIME_TILE_AMOUNT_PER_INTERVAL_SPAWN,
            ConstantValues.Unit.ACID_SLIME_WORLD_LIMIT - alive);
        // An amount of 2.5 gives two tries and leaves 0.5. A try on a tile without acid is used up
        // too, so slimes come more often the more acid there is.
        for (; amountToTrySpawn >= 1; amountToTrySpawn--)
        {
            var tile = new Vector2Short(random.Range(tiles.MapRect.width), random.Range(tiles.MapRect.height));
            if (tiles.GetEntity(tile).tileType == ETileType.Acid) service.Spawn(EObjectType.AcidSlime, tile, SpawnLevel);
        }
    }
}
