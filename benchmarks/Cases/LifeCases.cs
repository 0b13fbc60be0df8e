/*
 * Measures a plain full of living units, and the making of views for plants. LifeCase spawns the
 * units, spreads their hunger and lets 90 frames pass before anything is measured; its subclasses
 * then time either a whole frame or the brain system alone. ViewsComeAndGo has its own small map
 * and links and unlinks views on plants that stay where they are.
 */
using System.Numerics;
using Tilewake;
using Tilewake.Ai;
using Tilewake.Entities;
using Tilewake.Living;
using Tilewake.Presentation;

namespace Benchmarks.Cases;

/// <summary>A thousand animals and humans live on one plain.</summary>
abstract class LifeCase(string name, double limit) : GameCase(name, limit, 256, ETileType.Plain)
{
    /// <summary>
    /// Spawning goes through this list in turn, so repeated entries set the shares: 300 sheep, 200
    /// each of pigs, chickens and humans, and 100 wolves.
    /// </summary>
    static readonly EObjectType[] kinds =
    [
        EObjectType.Sheep, EObjectType.Pig, EObjectType.Chicken, EObjectType.Human, EObjectType.Sheep,
        EObjectType.Pig, EObjectType.Chicken, EObjectType.Human, EObjectType.Sheep, EObjectType.Wolf,
    ];

    public override int Runs => 300;

    public override void SetUp()
    {
        base.SetUp();
        var units = new List<GameEntity>();
        for (int i = 0; i < 1000; i++)
        {
            // Both coordinates stay within 4 to 251, clear of the map's edge: i = 7 gives 15, 145.
            // The pattern repeats after 248 units, so four or five share each place.
            var place = new Vector2(4 + i * 37 % 248, 4 + i * 91 % 248);
            Game.Resolve<IUnitService>().Spawn(kinds[i % kinds.Length], place, 0, units.Add);
        }
        Game.Step();
        // Sets hunger to between three and nine tenths of the maximum: uid 9 gives 3 + 2, so one
        // half. Multiplying before dividing keeps the fraction from being cut to zero in whole
        // numbers.
        foreach (var unit in units) unit.ReplaceHunger(unit.maxHunger.Value * (3 + (int)unit.uid.Value % 7) / 10);
        for (int i = 0; i < 90; i++) Game.Step();
    }
}

sealed class LifeFrame() : LifeCase("life: a frame with 1,000 minds", 3)
{
    /// <summary>Some units always reach new tiles, are born or die, which allocates.</summary>
    public override long ByteLimit => 4096;

    public override void Run() => Game.Step();
}

sealed class BrainFrame() : LifeCase("life: the thinking of 1,000 minds", 0.5)
{
    BrainSystem brains = null!;

    public override long ByteLimit => 2048;

    public override void SetUp()
    {
        base.SetUp();
        brains = Game.Resolve<BrainSystem>();
    }

    /// <summary>
    /// The world moves on by a frame outside the measurement, so the brains don't think about the
    /// same state again.
    /// </summary>
    public override void Prepare() => Game.Step();
    public override void Run() => brains.Execute();
}

/// <summary>Gives each plant a second view and removes it again.</summary>
sealed class ViewsComeAndGo() : GameCase("views: 1,000 plants appear and go", 2, 64, ETileType.Plain)
{
    readonly List<GameEntity> plants = [];
    readonly List<ILinkable> views = [];
    IObjectFactory factory = null!;
    GameContext context = null!;

    public override void SetUp()
    {
        base.SetUp();
        factory = Game.Resolve<IObjectFactory>();
        context = Game.Resolve<GameContext>();
        // Counts tries, not plants: a refused tile is skipped and the next one in the row is taken
        // until 1,000 plants stand.
        for (int i = 0; plants.Count < 1000; i++)
            if (Game.Resolve<IPlantService>().PlacePlant(EObjectType.Bush, new(i % 64, i / 64), out var plant)) plants.Add(plant);
        Game.Step();
    }

    public override void Run()
    {
        foreach (var plant in plants)
        {
            var view = factory.Create(plant);
            view.Link(plant, context);
            views.Add(view);
        }
        foreach (var view in views) view.Unlink();
        // Clearing keeps the list's capacity, so later runs need not grow it again.
        views.Clear();
    }
}
