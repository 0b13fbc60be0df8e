using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.World;

namespace Tilewake.Settlements;

/// <summary>Keeps the position, the direction and the length of the pier of each shipyard.</summary>
public interface IShipyardService
{
    Uid? GetShipyardByPierPosition(Vector2Short position);
    void AddShipyard(GameEntity shipyard);
    bool RemoveShipyard(Uid shipyard);
    void RecountPierCount(Uid shipyard);

    /// <summary>The next tile for its pier; null when the pier is long enough or when boats could not sail from its new end.</summary>
    Vector2Short? GetNextPier(Uid shipyard);

    /// <summary>The water at the end of its pier, where new boats appear; null when they could not sail from there.</summary>
    Vector2Short? GetHarbour(Uid shipyard);

    void Clear();
}

public interface IPierService
{
    bool IsPier(GameEntity building);
}

public sealed class PierService : IPierService
{
    public bool IsPier(GameEntity building) => building.objectType.Value == EObjectType.WoodenPier;
}

public sealed class ShipyardService(ITileLayersService layers, IMapEntityHolder tiles, GameContext game, IPierService piers,
    IAllowForMovingService moving) : IShipyardService
{
    // Boats need this many connected water tiles
    const int OpenWater = 25;

    public readonly record struct ShipyardData(Uid EntityUid, Vector2Short PierPosition, Vector2Short Orientation, int CurrentPierCount);

    static readonly Vector2Short[] PierPositions = [new(0, 4), new(0, -1), new(-3, 1), new(2, 2)];
    static readonly Vector2Short[] PierOrientation = [Vector2Short.up, Vector2Short.down, Vector2Short.left, Vector2Short.right];

    readonly List<ShipyardData> _datas = [];
    readonly HashSet<Vector2Short> water = [];
    readonly Queue<Vector2Short> border = new();

    bool HasPier(Vector2Short position) => tiles.GetEntityOrEmpty(position) is { IsEmpty: false, hasPlacedOnTile: true } tile
        && game.GetEntityWithUid(tile.placedOnTile) is { isDestroyed: false } building && piers.IsPier(building);

    bool IsForPier(Vector2Short position) => tiles.GetEntityOrEmpty(position) is { IsEmpty: false } tile
        && (layers.IsWaterLayer(tile.tileType) || HasPier(position));

    public void AddShipyard(GameEntity shipyard)
    {
        var data = new ShipyardData(shipyard.uid.Value, -Vector2Short.one, Vector2Short.zero, 0);
        int side = FindSide(shipyard, HasPier);
        if (side < 0) side = FindSide(shipyard, IsOpenWater);
        if (side < 0) side = FindSide(shipyard, IsForPier);
        if (side >= 0)
            data = data with { PierPosition = shipyard.mapPosition.Value + PierPositions[side], Orientation = PierOrientation[side] };
        _datas.Add(Recount(data));
    }

    static int FindSide(GameEntity shipyard, Func<Vector2Short, bool> condition) =>
        Array.FindIndex(PierPositions, offset => condition(shipyard.mapPosition.Value + offset));

    bool IsOpenWater(Vector2Short start)
    {
        water.Clear();
        border.Clear();
        for (border.Enqueue(start); water.Count < OpenWater && border.TryDequeue(out var tile);)
            if (moving.CanMove(EMoveType.Nautical, tile) && !HasPier(tile) && water.Add(tile))
                foreach (var direction in ConstantValues.DistributionDirections) border.Enqueue(tile + direction);
        return water.Count >= OpenWater;
    }

    ShipyardData Recount(ShipyardData data)
    {
        int count = 0;
        while (count < ConstantValues.Tiles.SHIPYARD_PIER_LENGTH && HasPier(data.PierPosition + data.Orientation * count)) count++;
        return data with { CurrentPierCount = count };
    }

    public Uid? GetShipyardByPierPosition(Vector2Short position)
    {
        foreach (var data in _datas)
            for (int i = 0; i < ConstantValues.Tiles.SHIPYARD_PIER_LENGTH; i++)
                if (data.PierPosition + data.Orientation * i == position) return data.EntityUid;
        return null;
    }

    public void RecountPierCount(Uid shipyard)
    {
        int index = _datas.FindIndex(data => data.EntityUid == shipyard);
        if (index < 0) throw new KeyNotFoundException("[ShipyardService] No shipyard with such uid");
        _datas[index] = Recount(_datas[index]);
    }

    public Vector2Short? GetNextPier(Uid shipyard)
    {
        int index = _datas.FindIndex(data =>
            data.EntityUid == shipyard && data.CurrentPierCount < ConstantValues.Tiles.SHIPYARD_PIER_LENGTH);
        return index >= 0 && GetHarbour(shipyard) is { } end && IsOpenWater(end + _datas[index].Orientation) ? end : null;
    }

    public Vector2Short? GetHarbour(Uid shipyard)
    {
        int index = _datas.FindIndex(data => data.EntityUid == shipyard);
        if (index < 0 || _datas[index].Orientation == Vector2Short.zero) return null;
        var end = _datas[index].PierPosition + _datas[index].Orientation * _datas[index].CurrentPierCount;
        return IsOpenWater(end) ? end : null;
    }

    public bool RemoveShipyard(Uid shipyard) => _datas.RemoveWithSwapFirst(data => data.EntityUid == shipyard);
    public void Clear() => _datas.Clear();
}

public sealed class ShipyardInitializeSystem(GameContext game, IShipyardService shipyards)
    : ReactiveSystem<GameEntity>(game), IGameDestroyedListener, IResetable
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Building);
    protected override bool Filter(GameEntity entity) =>
        entity is { isBuilding: true, hasMapPosition: true, isDestroyed: false, objectType.Value: EObjectType.Shipyard };

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var shipyard in entities)
        {
            shipyards.AddShipyard(shipyard);
            shipyard.AddGameDestroyedListener(this);
        }
    }

    public void OnDestroyed(GameEntity entity) => shipyards.RemoveShipyard(entity.uid.Value);
    public void Reset() => shipyards.Clear();
}

public sealed class PierInitializeSystem(GameContext game, IShipyardService shipyards, IPierService piers)
    : ReactiveSystem<GameEntity>(game), IGameDestroyedListener
{
    protected override Collector<GameEntity> GetTrigger(Context<GameEntity> context) => context.CreateCollector(GameMatcher.Building);
    protected override bool Filter(GameEntity entity) => entity is { isBuilding: true, hasMapPosition: true, isDestroyed: false }
        && piers.IsPier(entity);

    protected override void Execute(List<GameEntity> entities)
    {
        foreach (var pier in entities)
            if (Recount(pier)) pier.AddGameDestroyedListener(this);
    }

    bool Recount(GameEntity pier)
    {
        if (shipyards.GetShipyardByPierPosition(pier.mapPosition.Value) is not { } shipyard) return false;
        shipyards.RecountPierCount(shipyard);
        return true;
    }

    public void OnDestroyed(GameEntity entity) => Recount(entity);
}
