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

    /// <summary>
    /// The places at which a new shipyard would have the pier that an earlier shipyard of this village has left, the longest pier first.
    /// </summary>
    IEnumerable<Vector2Short> GetPlacesAtPier(Uid settlement);

    /// <summary>Whether boats could sail from the pier that a shipyard of this village would have at this place.</summary>
    bool HasHarbour(Uid settlement, Vector2Short place);

    /// <summary>Whether a tile of its pier is missing, so that the rest is cut off from the shore.</summary>
    bool IsPierBroken(Uid shipyard);

    /// <summary>
    /// The next tile for its pier, first where a part is missing; null when the pier is long enough or when boats could not sail from its
    /// new end.
    /// </summary>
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
    IAllowForMovingService moving, IBuildingParametersDatabase parameters) : IShipyardService
{
    // Boats need this many connected water tiles. A flood fill counts them
    const int OpenWater = 50;

    /// <param name="PierPosition">The first tile of the pier.</param>
    /// <param name="Orientation">Zero if the shipyard has no water beside it.</param>
    /// <param name="CurrentPierCount">The number of tiles up to the end of the pier. Some before the end may be missing.</param>
    public readonly record struct ShipyardData(Vector2Short PierPosition, Vector2Short Orientation, int CurrentPierCount = 0)
    {
        public Vector2Short this[int index] => PierPosition + Orientation * index;
    }

    // The piers that a shipyard can have, one from the middle of each side
    readonly ShipyardData[] sides = SidesOf(parameters.GetPlacementArea(EObjectType.Shipyard));
    readonly Dictionary<Uid, ShipyardData> _datas = [];
    readonly HashSet<Vector2Short> water = [];
    readonly Queue<Vector2Short> border = new();

    static ShipyardData[] SidesOf(RectPoints area)
    {
        int column = area.x + area.width / 2, row = area.y + area.height / 2;
        return
        [
            new(new(column, area.yMax + 1), Vector2Short.up), new(new(column, area.y - 1), Vector2Short.down),
            new(new(area.x - 1, area.y + (area.height - 1) / 2), Vector2Short.left), new(new(area.xMax + 1, row), Vector2Short.right),
        ];
    }

    GameEntity? PierAt(Vector2Short position) => tiles.GetEntityOrEmpty(position) is { IsEmpty: false, hasPlacedOnTile: true } tile
        && game.GetEntityWithUid(tile.placedOnTile) is { isDestroyed: false } building && piers.IsPier(building) ? building : null;

    bool HasPier(Vector2Short position) => PierAt(position) is not null;

    bool IsWater(Vector2Short position) =>
        tiles.GetEntityOrEmpty(position) is { IsEmpty: false } tile && layers.IsWaterLayer(tile.tileType);

    bool IsForPier(Vector2Short position) => IsWater(position) || HasPier(position);

    public void AddShipyard(GameEntity shipyard) =>
        _datas[shipyard.uid.Value] = ChoosePier(HomeOf(shipyard), shipyard.mapPosition.Value);

    public bool HasHarbour(Uid settlement, Vector2Short place) => FindHarbour(ChoosePier(settlement, place)) is not null;

    ShipyardData ChoosePier(Uid settlement, Vector2Short place)
    {
        ShipyardData? find(Func<ShipyardData, bool> condition)
        {
            foreach (var side in sides)
            {
                var pier = Recount(settlement, side with { PierPosition = place + side.PierPosition });
                if (condition(pier)) return pier;
            }
            return null;
        }
        return find(pier => pier.CurrentPierCount > 0 && IsForPier(pier.PierPosition))
            ?? find(pier => IsOpenWater(pier.PierPosition)) ?? find(pier => IsForPier(pier.PierPosition))
            ?? new(-Vector2Short.one, Vector2Short.zero);
    }

    /// <param name="plank">A tile that counts as a pier already.</param>
    bool IsOpenWater(Vector2Short start, Vector2Short? plank = null)
    {
        water.Clear();
        border.Clear();
        for (border.Enqueue(start); water.Count < OpenWater && border.TryDequeue(out var tile);)
            if (tile != plank && moving.CanMove(EMoveType.Nautical, tile) && !HasPier(tile) && water.Add(tile))
                foreach (var direction in ConstantValues.DistributionDirections) border.Enqueue(tile + direction);
        return water.Count >= OpenWater;
    }

    // Counts only piers of the shipyard's own village: another one may have a pier on the opposite shore
    ShipyardData Recount(Uid home, ShipyardData data)
    {
        int count = ConstantValues.Tiles.SHIPYARD_PIER_LENGTH;
        while (count > 0 && !(PierAt(data[count - 1]) is { } pier && HomeOf(pier) == home)) count--;
        return data with { CurrentPierCount = count };
    }

    static Uid HomeOf(GameEntity? building) => building is { hasSettlement: true } ? building.settlement.Uid : Uid.Empty;

    public Uid? GetShipyardByPierPosition(Vector2Short position)
    {
        foreach (var (shipyard, data) in _datas)
            for (int i = 0; i < ConstantValues.Tiles.SHIPYARD_PIER_LENGTH; i++)
                if (data[i] == position) return shipyard;
        return null;
    }

    public void RecountPierCount(Uid shipyard)
    {
        if (!_datas.TryGetValue(shipyard, out var data)) throw new KeyNotFoundException("[ShipyardService] No shipyard with such uid");
        _datas[shipyard] = Recount(HomeOf(game.GetEntityWithUid(shipyard)), data);
    }

    public IEnumerable<Vector2Short> GetPlacesAtPier(Uid settlement)
    {
        var planks = game.GetEntitiesWithSettlement(settlement).Where(member => member is { isBuilding: true, isDestroyed: false }
            && piers.IsPier(member)).Select(pier => pier.mapPosition.Value).ToHashSet();
        return
            from end in planks
            from side in sides
            from last in Enumerable.Range(0, ConstantValues.Tiles.SHIPYARD_PIER_LENGTH)
            let place = end - side[last]
            let pier = Enumerable.Range(0, last + 1).Select(index => place + side[index])
            where pier.All(IsForPier) && IsOpenWater(place + side[last + 1])
            orderby pier.Count(planks.Contains) descending
            select place;
    }

    public bool IsPierBroken(Uid shipyard) => _datas.TryGetValue(shipyard, out var data) && FindGap(data) is not null;

    Vector2Short? FindGap(ShipyardData data)
    {
        for (int i = 0; i < data.CurrentPierCount; i++)
            if (IsWater(data[i]) && !tiles.GetEntity(data[i]).hasPlacedOnTile) return data[i];
        return null;
    }

    public Vector2Short? GetNextPier(Uid shipyard)
    {
        if (!_datas.TryGetValue(shipyard, out var data)) return null;
        if (FindGap(data) is { } gap) return gap;
        return data.CurrentPierCount < ConstantValues.Tiles.SHIPYARD_PIER_LENGTH && GetHarbour(shipyard) is { } end
            && IsOpenWater(end + data.Orientation, plank: end) ? end : null;
    }

    public Vector2Short? GetHarbour(Uid shipyard) => _datas.TryGetValue(shipyard, out var data) ? FindHarbour(data) : null;

    Vector2Short? FindHarbour(ShipyardData data)
    {
        if (data.Orientation == Vector2Short.zero) return null;
        var end = data[data.CurrentPierCount];
        return IsOpenWater(end) ? end : null;
    }

    public bool RemoveShipyard(Uid shipyard) => _datas.Remove(shipyard);
    public void Clear() => _datas.Clear();
}

public sealed class ShipyardInitializeSystem(GameContext game, IShipyardService shipyards)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Building), IGameDestroyedListener, IResetable
{
    protected override bool Filter(GameEntity entity) =>
        entity is { isBuilding: true, hasMapPosition: true, isDestroyed: false, objectType.Value: EObjectType.Shipyard };

    protected override void Execute(GameEntity shipyard)
    {
        shipyards.AddShipyard(shipyard);
        shipyard.AddGameDestroyedListener(this);
    }

    public void OnDestroyed(GameEntity entity) => shipyards.RemoveShipyard(entity.uid.Value);
    public void Reset() => shipyards.Clear();
}

public sealed class PierInitializeSystem(GameContext game, IShipyardService shipyards, IPierService piers)
    : ReactiveSystem<GameEntity>(game, GameMatcher.Building), IGameDestroyedListener
{
    protected override bool Filter(GameEntity entity) => entity is { isBuilding: true, hasMapPosition: true, isDestroyed: false }
        && piers.IsPier(entity);

    protected override void Execute(GameEntity pier)
    {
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
