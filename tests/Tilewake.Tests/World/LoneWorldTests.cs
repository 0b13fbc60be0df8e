/*
 * Plays whole worlds under the same events and compares their saves byte for byte, to show that
 * the outcome depends on the seed and not on pictures or earlier worlds. Stir supplies the events,
 * Save turns the outcome into bytes, and Play runs several worlds in one game by way of Chance.
 * The worlds share static state such as Contexts.sharedInstance and UidGenerator, so they are
 * played one after the other. The last test checks that Rehearsal leaves that state as if unused.
 */
using Autofac;
using Loom.Frames;

namespace Tilewake.Tests.World;

public sealed class LoneWorldTests : IDisposable
{
    public void Dispose() => ResourceSubstitute.Clear();

    const int Minutes = 3;

    // Fills the world with villages, animals, fire and lava, and lets it run
    static void Stir(ILifetimeScope scope, Action<int> run)
    {
        T the<T>() where T : notnull => scope.Resolve<T>();
        // Empty until the first human spawns and founds the settlement. The other seven find the
        // uid in this captured variable and join.
        var home = Uid.Empty;
        foreach (var (type, count) in (ReadOnlySpan<(EObjectType, int)>)
            [(EObjectType.Human, 8), (EObjectType.Sheep, 12), (EObjectType.Pig, 8), (EObjectType.Wolf, 4), (EObjectType.Bear, 2)])
            for (int i = 0; i < count; i++)
                the<IUnitService>().Spawn(type, new(20 + i * 7 % 24, 20 + i * 11 % 24), 0, unit =>
                {
                    if (type != EObjectType.Human) return;
                    if (home == Uid.Empty) home = the<ISettlementService>().Create(unit.uid.Value).uid.Value;
                    unit.ReplaceSettlement(home);
                });
        for (int second = 0; second < Minutes * 60; second++)
        {
            run(Clock.FramesPerSecond);
            // Places come from the loop counter, not from random numbers, so every world gets the
            // same events. Both coordinates stay within 10 to 53; second 1 gives (23, 39). The
            // variable belongs to one pass of the loop, so each drop of rain keeps its own tile
            // until it lands.
            Vector2Short tile = new(10 + second * 13 % 44, 10 + second * 29 % 44);
            if (second % 20 == 0) the<IFireService>().Burn(the<IMapEntityHolder>().GetEntity(tile));
            the<IFlightService>().Drop(EParticleEffectType.Rain, tile).Subscribe(() =>
                the<IWaterService>().TryPlaceWater(the<IMapEntityHolder>().GetEntity(tile)));
            if (second == 60)
                the<IBuildingPlacementService>().TryCreateBuilding(EObjectType.Volcano, new(50, 50), isCompleted: true, level: 0);
        }
    }

    static byte[] Save(GameStateAccess access)
    {
        var writer = new ByteWriter();
        access.WriteState(writer);
        return writer.ToArray();
    }

    [Fact]
    public void A_world_goes_the_same_way_with_and_without_pictures()
    {
        // The shortest wait for a bubble set below is 360 seconds, twice the 180 that Stir lasts.
        Mock.MapWithSize(64, ETileType.Plain);
        // Energy bubbles exist only in the game with pictures, but take uids, so none may appear during the test
        ResourceSubstitute.ReplaceSubstitute<IDailyEnergyDatabase>(new Mock.DailyEnergyDatabase(
            new(default, 1, 1, MinSpawnTimeS: 60 * Minutes * 2, MaxSpawnTimeS: 60 * Minutes * 3, 10, 10, 1)));
        byte[] seen, alone;
        long frames;
        using (var fixture = new GameFixture(seed: 5))
        {
            fixture.Enter();
            // Entering the game has already taken some time. The lone world must run just as many
            // frames before Stir, or the events would meet it at another age. The product is a
            // fraction, so it is rounded and not cut off.
            frames = (long)Math.Round(fixture.Game.Loop.Clock.Time * Clock.FramesPerSecond);
            Stir(fixture.Game.Scene!, fixture.Run);
            seen = Save(fixture.Get<GameStateAccess>());
        }
        Mock.MapWithSize(64, ETileType.Plain);
        using (var world = new LoneWorld(5, builder => builder.RegisterModule<StatesInstaller>()))
        {
            world.Run((int)frames);
            Stir(world.Scope, world.Run);
            alone = Save(world.Get<GameStateAccess>());
        }
        Assert.Equal(seen, alone);
    }

    /// <summary>Random numbers that can start again with another seed while the game goes on.</summary>
    sealed class Chance : IRandomProvider
    {
        LoomRandomProvider random = new(0);

        /// <summary>
        /// Swaps only the inner provider, so whoever already holds this object draws from the new
        /// seed.
        /// </summary>
        public void Begin(uint seed) => random = new(seed);
        public float Value => random.Value;
        public int Range(int min, int max) => random.Range(min, max);
        public int Range(int max) => random.Range(max);
        public short Range(short max) => random.Range(max);
        public float Range(float min, float max) => random.Range(min, max);
        public float Range(float max) => random.Range(max);
        public Vector2 GetVector2() => random.GetVector2();
    }

    // Plays one world after the other in the same game, and returns what each has become as the bytes of its save
    static List<byte[]> Play(params uint[] seeds)
    {
        var chance = new Chance();
        // Seeded before the world is made, because making it may already draw numbers.
        chance.Begin(seeds[0]);
        using var world = new LoneWorld(0, builder =>
        {
            builder.RegisterModule<StatesInstaller>();
            builder.RegisterInstance(chance).As<IRandomProvider>();
        });
        var ends = new List<byte[]>();
        foreach (uint seed in seeds)
        {
            // The first world is new already. For a later one the seed comes before the reset, so
            // that it draws from its beginning. Frames pass one by one only until IsNew is false,
            // so that Stir does not start late.
            if (ends.Count > 0)
            {
                chance.Begin(seed);
                world.Get<Bootstrap>().Reset();
                while (world.Get<Bootstrap>().IsNew) world.Run(1);
            }
            Stir(world.Scope, world.Run);
            ends.Add(Save(world.Get<GameStateAccess>()));
        }
        return ends;
    }

    [Fact]
    public void A_world_goes_the_same_way_whatever_was_played_before_it()
    {
        Mock.MapWithSize(64);
        var first = Play(5, 6, 5);
        // Without this check the next one would also pass if the seed had no effect.
        Assert.NotEqual(first[0], first[1]);
        Assert.Equal(first[0], first[2]);
        // As if another game had left an entity in the shared contexts meanwhile
        Contexts.sharedInstance.game.CreateEntity().AddUid(UidGenerator.Next());
        Assert.Equal(first[0], Play(5)[0]);
    }

    [Fact]
    public void The_rehearsal_leaves_nothing_behind()
    {
        Rehearsal.Run();
        Assert.False(Rehearsal.IsRunning);
        Assert.All<IContext>([Contexts.sharedInstance.game, Contexts.sharedInstance.settlement], context => Assert.Equal(0, context.count));
        // The count of uids must be back at its start too.
        Assert.Equal((Uid)1, UidGenerator.Next());
    }
}
