using System.Runtime.InteropServices;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Settlements;

/// <summary>
/// Keeps places for fishing in the open sea: the larger the sea, the more places. After a while one disappears and another appears
/// elsewhere.
/// </summary>
public sealed class FishPlaceGenerationSystem(GameContext game, IMap map, IBuildingPlacementService placement, IRandomProvider random,
    ITimeProvider timeProvider)
    : IntervalExecuteSystem(timeProvider, 0.5f), IResetable
{
    // A few tries are enough: most tiles are free, and the next update comes soon
    const int Tries = 8;

    readonly Group<GameEntity> buildings = game.GetGroup(GameMatcher.AllOf(GameMatcher.Building).NoneOf(GameMatcher.Destroyed));
    float diveTime;

    public void Reset() => diveTime = 0;

    // Divided by the number of places, so that each one lasts as long in a large sea as in a small one
    float GetTime(int places) => random.Range(ConstantValues.FISHING_PLACE_TIME_MIN, ConstantValues.FISHING_PLACE_TIME_MAX) / places;

    protected override void UpdateInterval()
    {
        int wanted = (OpenWater() + ConstantValues.TILES_PER_FISHING_PLACE - 1) / ConstantValues.TILES_PER_FISHING_PLACE;
        if (wanted == 0) return;
        using var places = ListPool<GameEntity>.Instance.Obtain();
        foreach (var building in buildings)
            if (building.objectType.Value == EObjectType.FishPlace) places.List.Add(building);
        int count = places.List.Count;
        if (count > 0 && timeProvider.Time >= diveTime)
        {
            places.List[random.Range(count)].isDestroyed = true;
            diveTime = timeProvider.Time + GetTime(wanted);
            count--;
        }
        for (int i = 0; i < Tries && count < wanted; i++)
        {
            if (!TryCreate(new(random.Range(map.RectPoints.width), random.Range(map.RectPoints.height)))) continue;
            if (count++ == 0) diveTime = timeProvider.Time + GetTime(wanted);
        }
    }

    int OpenWater()
    {
        var tiles = MemoryMarshal.AsBytes<ETileType>(map.TileTypes.ValueArray);
        return tiles.Count((byte)ETileType.DeepOcean) + tiles.Count((byte)ETileType.Ocean);
    }

    bool TryCreate(Vector2Short tile) => placement.CanPlaceDefault(EObjectType.FishPlace, tile)
        && placement.TryCreateBuilding(EObjectType.FishPlace, tile, isCompleted: true, level: 0) is not null;
}
