using Autofac;
using Loom.Frames;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Outside;
using Tilewake.Persistence;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Wiring;

/// <summary>
/// A small world in which a village is founded, animals fall ill and all is saved before the game starts. This is a warm-up: the JIT
/// compiles code when it is first used, and players would see the game stumble if that happened when they found their first village or
/// first use the plague.
/// </summary>
public static class Rehearsal
{
    sealed class SmallMap : IMapSettings
    {
        public MapSetting MapSetting { get; } = new(64, 64);
    }

    const int Seconds = 4;

    [ThreadStatic] static bool isRunning;

    /// <summary>Whether this thread runs the rehearsal. What it logs is about a world that nobody sees.</summary>
    public static bool IsRunning => isRunning;

    /// <summary>No game may run in the process meanwhile, because all worlds share their contexts.</summary>
    public static void Run()
    {
        isRunning = true;
        try
        {
            using var world = new LoneWorld(1, builder =>
            {
                builder.Single<SmallMap>();
                builder.RegisterModule<StatesInstaller>();
            });
            var map = world.Get<IMap>();
            var land = Enumerable.Range(0, map.RectPoints.Points).Select(i => map.RectPoints[i])
                .First(tile => map.TileTypes.Get(tile) == ETileType.Plain);
            foreach (var type in (EObjectType[])[EObjectType.Human, EObjectType.Sheep, EObjectType.Wolf])
                world.Get<IUnitService>().Spawn(type, land, 0, unit =>
                {
                    if (type == EObjectType.Human)
                        unit.ReplaceSettlement(world.Get<ISettlementService>().Create(unit.uid.Value).uid.Value);
                    else world.Get<IEffectService>().AddEffect(unit.uid.Value, EEffectType.Plague);
                });
            for (int second = 0; second < Seconds; second++)
            {
                world.Run(Clock.FramesPerSecond);
                world.Get<GameStateAccess>().WriteState(new ByteWriter());
            }
        }
        finally
        {
            Contexts.sharedInstance = new();
            UidGenerator.Clear();
            isRunning = false;
        }
    }
}
