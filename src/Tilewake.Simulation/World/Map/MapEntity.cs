/*
 * Pairs a tile position with a map and passes reads and writes on to the map's component for that
 * kind of value. Changes made here reach the state but not the view, which MapService updates.
 * Positions are not checked against the map's size here; GetEntityOrEmpty does that.
 */
namespace Tilewake.World;

/// <summary>
/// A handle to a tile. It holds no values itself, so it stays valid when the map is built anew. Two are equal when their positions are.
/// </summary>
public readonly struct MapEntity(Vector2Short vector, IMap map) : IEquatable<MapEntity>
{
    /// <summary>No tile: off the map, not found, none chosen.</summary>
    public static readonly MapEntity Empty = new(-Vector2Short.one, null!);

    public Vector2Short tilePosition => vector;
    /// <summary>
    /// Test this before reading tile values, since Empty has no map and they would throw. Only the
    /// position counts: default(MapEntity) lies at (0, 0) and is not empty.
    /// </summary>
    public bool IsEmpty => vector == -Vector2Short.one;

    public Uid uid => map.Uids.Get(vector);

    public ETileType tileType => map.TileTypes.Get(vector);
    public void ReplaceTileType(ETileType tileType) => map.TileTypes.Replace(vector, tileType);

    public Uid placedOnTile => map.PlacedOnTile.Get(vector);
    public bool hasPlacedOnTile => map.PlacedOnTile.Has(vector);
    /// <summary>
    /// Set drops the tile's earlier value first, so adding and replacing do the same; a default uid
    /// leaves the tile with none.
    /// </summary>
    public void AddPlacedOnTile(Uid uid) => map.PlacedOnTile.Set(vector, uid);
    public void ReplacePlacedOnTile(Uid uid) => map.PlacedOnTile.Set(vector, uid);
    public void RemovePlacedOnTile() => map.PlacedOnTile.Remove(vector);

    public int spriteIndex => map.SpriteIndexes.Get(vector);
    public void ReplaceSpriteIndex(int tileIndex) => map.SpriteIndexes.Replace(vector, tileIndex);

    public int fire => map.Fires.Get(vector);
    public bool hasFire => map.Fires.Has(vector);
    public void ReplaceFire(int value) => map.Fires.Replace(vector, value);
    public void RemoveFire() => map.Fires.Remove(vector);

    public int burnt => map.Burnts.Get(vector);
    public bool hasBurnt => map.Burnts.Has(vector);
    public void ReplaceBurnt(int burnt) => map.Burnts.Replace(vector, burnt);
    public void RemoveBurnt() => map.Burnts.Remove(vector);

    public bool hasTimeout => map.Timeouts.Has(vector);
    /// <summary>
    /// The value is a point on the clock, not a duration: Map adds the present time to restored
    /// ones.
    /// </summary>
    public void ReplaceTimeout(float value) => map.Timeouts.Replace(vector, value);
    public void RemoveTimeout() => map.Timeouts.Remove(vector);

    /// <summary>
    /// The map lists the tiles that are awake, so on a new map all of them sleep.
    /// </summary>
    public bool isSleep => !map.NotSleeps.Has(vector);

    public void SetSleep(bool value)
    {
        if (value) map.NotSleeps.Remove(vector);
        else map.NotSleeps.Set(vector);
    }

    public bool Equals(MapEntity entity) => vector == entity.tilePosition;
    public override bool Equals(object? obj) => obj is MapEntity entity && Equals(entity);
    public override int GetHashCode() => vector.GetHashCode();
    public override string ToString() => $"Tile {vector}";

    public static bool operator ==(MapEntity a, MapEntity b) => a.Equals(b);
    public static bool operator !=(MapEntity a, MapEntity b) => !a.Equals(b);
}
