using Tilewake.Entities;
using Tilewake.Foundation;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Persistence;
using Tilewake.SettlementBot;
using Tilewake.Settlements;
using Tilewake.World;

namespace Benchmarks.Cases;

/// <summary>Islands with villages, animals and plants.</summary>
abstract class PeopledWorld(string name, double limit, int size, int villages, int settlers, int warriors, int animals, int plants)
    : GameCase(name, limit, size, ground: null)
{
    static readonly EObjectType[] kinds =
    [
        EObjectType.Sheep, EObjectType.Pig, EObjectType.Chicken,
        EObjectType.Sheep, EObjectType.Pig, EObjectType.Chicken,
        EObjectType.Wolf,
    ];

    public override int Runs => 300;
    public override (double, double) LongRuns => (33, 1);
    public override long ByteLimit => 30_000;

    readonly Random chance = new(1);
    IMap map = null!;
    IAllowForMovingService moving = null!;

    public override void SetUp()
    {
        base.SetUp();
        map = Game.Resolve<IMap>();
        moving = Game.Resolve<IAllowForMovingService>();
        var growing = Game.Resolve<IPlantService>();
        for (int i = 0; i < plants;)
        {
            var tile = Land();
            if (growing.PlacePlant(map.TileTypes.Get(tile) == ETileType.Forest ? EObjectType.Tree : EObjectType.Bush, tile, out _)) i++;
        }
        for (int i = 0; i < villages; i++) Found();
        for (int i = 0; i < animals; i++) Game.Resolve<IUnitService>().Spawn(kinds[i % kinds.Length], Land(), 0);
        for (int i = 0; i < 300; i++) Game.Step();
    }

    Vector2Short Land()
    {
        while (true)
        {
            var tile = map.RectPoints[chance.Next(map.RectPoints.Points)];
            if (map.TileTypes.Get(tile) is ETileType.Plain or ETileType.Forest) return tile;
        }
    }

    /// <summary>Creates a village: two huts and settlers around them.</summary>
    void Found()
    {
        var units = Game.Resolve<IUnitService>();
        var placement = Game.Resolve<IBuildingPlacementService>();
        GameEntity? hut = null;
        while (hut is null) hut = placement.TryCreateBuilding(EObjectType.HumanMainHut, Land(), isCompleted: true, 0);
        SettlementEntity? home = null;
        for (int i = 0; i < settlers + warriors; i++)
        {
            Vector2Short place;
            do place = hut.mapPosition.Value + new Vector2Short(chance.Next(-8, 9), chance.Next(-8, 9));
            while (!moving.CanMove(EMoveType.Land, place));
            units.Spawn(i < settlers ? EObjectType.Human : EObjectType.HumanWarrior, place, 0, unit =>
            {
                home ??= Game.Resolve<ISettlementService>().Create(unit.uid.Value);
                unit.ReplaceSettlement(home.uid.Value);
                if (!hut.hasSettlement) hut.ReplaceSettlement(home.uid.Value);
            });
        }
        Game.Step();
    }
}

/// <summary>16 times as large as the default map.</summary>
abstract class BigWorld(string name, double limit) : PeopledWorld(name, limit, 1024, 50, 40, 0, 8000, 70_000);

/// <summary>Settlements that are always at war, half of them on other islands.</summary>
sealed class WarFrame() : PeopledWorld("world: 50 grown villages at war", 10, 1024, 50, 30, 20, 0, 0)
{
    sealed class Raids : IRaidDatabase
    {
        RaidVo IRaidDatabase.Raids { get; } = new(Party: 3, Peace: 0);
    }

    public override double WorstLimit => 16;

    public override void SetUp()
    {
        ResourceSubstitute.ReplaceSubstitute<IRaidDatabase>(new Raids());
        base.SetUp();
    }

    public override void Run() => Game.Step();
}

sealed class PeaceFrame() : BigWorld("world: 1024 x 1024, 50 villages, 10,000 units, at peace", 9)
{
    public override void Run() => Game.Step();
}

sealed class SmallPeaceFrame()
    : PeopledWorld("world: 512 x 512, 12 villages, 2,500 units, at peace", 4, 512, 12, 40, 0, 2000, 17_500)
{
    public override void Run() => Game.Step();
}

/// <summary>
/// Nine times as many units as in the small world, on nine times as much land. A frame takes 13 to 18 times as much processor time. If each
/// village looked at all units in each frame, it would be over 25 times as much.
/// </summary>
sealed class HugePeaceFrame()
    : PeopledWorld("world: 1536 x 1536, 110 villages, 22,500 units, at peace", 40, 1536, 110, 40, 0, 18_000, 157_500)
{
    public override (double, double) LongRuns => (double.PositiveInfinity, 0);
    public override long ByteLimit => 100_000;
    public override Case Smaller => new SmallPeaceFrame();
    public override double RatioLimit => 22;

    public override void Run() => Game.Step();
}

/// <summary>
/// The part of a save that delays the frame. There are five seconds between two saves, in which the game prepares some of it.
/// </summary>
sealed class BigWorldSave() : BigWorld("world: 1024 x 1024, 50 villages, 10,000 units, save", 10)
{
    readonly ByteWriter bytes = new();

    public override int Runs => 30;

    public override void Prepare()
    {
        for (int i = 0; i < 30; i++) Game.Step();
    }

    public override void Run()
    {
        bytes.SeekZero();
        Game.Resolve<IAccess<GameState>>().WriteState(bytes);
    }
}
