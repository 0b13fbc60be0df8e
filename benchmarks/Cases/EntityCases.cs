/*
 * Measures the entity framework by itself, without a game around it. One case replaces the
 * position of entities that groups, a collector and a listener all watch; the other builds
 * entities out of many components and destroys them again. Both build their contexts, arrays and
 * delegates before the runs, and both have a baseline that only writes the same amount of data
 * into a plain array.
 */
using System.Numerics;
using System.Reflection;
using Loom.Entities;
using Tilewake.Entities;

namespace Benchmarks.Cases;

/// <summary>10,000 entities are in 20 groups and watched by a collector; one of them has a listener.</summary>
sealed class EntitiesMove() : Case("entities: 10,000 change their position", 2)
{
    const int Count = 10_000;

    sealed class Listener : IGamePositionListener
    {
        public void OnPosition(GameEntity entity, Vector2 value) { }
    }

    readonly GameEntity[] entities = new GameEntity[Count];
    readonly Vector2[] plain = new Vector2[Count];
    ICollector<GameEntity> collector = null!;
    GameEventSystems events = null!;
    float time;

    public override void SetUp()
    {
        var contexts = new Contexts();
        var game = contexts.game;
        for (int i = 0; i < Count; i++)
        {
            var entity = entities[i] = game.CreateEntity();
            entity.AddPosition(default);
            entity.AddUid((Uid)(i + 1));
            entity.AddSpriteIndex(0);
            entity.AddMapPosition(default);
            entity.isPlant = true;
            entity.isTree = true;
        }
        // The place in this array is the bit that selects the matcher in the query below, so the
        // order decides which combinations arise.
        Matcher<GameEntity>[] others =
            [GameMatcher.Uid, GameMatcher.SpriteIndex, GameMatcher.Plant, GameMatcher.Tree, GameMatcher.MapPosition];
        // The bits of each number from 1 to 20 choose what a group asks for besides Position: 5 is
        // binary 101 and takes Uid and Plant, 20 is 10100 and takes Plant and MapPosition. ToArray
        // runs the query here, so the groups exist before the first run.
        var groups = Enumerable.Range(1, 20).Select(choice => others.Where((_, bit) => (choice >> bit & 1) != 0))
            .Select(chosen => game.GetGroup(GameMatcher.AllOf([GameMatcher.Position, .. chosen]))).ToArray();
        // A group that missed entities would have less to do and make the result look too good.
        if (groups.Distinct().Any(group => group.count != Count)) throw new InvalidOperationException("A group does not hold all entities");
        entities[0].AddGamePositionListener(new Listener());
        events = new GameEventSystems(contexts);
        collector = game.CreateCollector(GameMatcher.Position);
    }

    public override void Run()
    {
        // Counting up makes every position differ from the one written before. The baseline shares
        // the counter.
        time++;
        for (int i = 0; i < Count; i++) entities[i].ReplacePosition(new(time, i));
        collector.ClearCollectedEntities();
        events.Execute();
    }

    public override Action Baseline => () =>
    {
        time++;
        for (int i = 0; i < Count; i++) plain[i] = new(time, i);
    };
}

sealed class EntitiesComeAndGo() : Case("entities: create and destroy 10,000 of 30 components", 20)
{
    const int Count = 10_000;

    readonly GameContext game = new Contexts().game;
    readonly GameEntity[] entities = new GameEntity[Count];
    (int Index, Func<GameEntity, int, IComponent> New)[] parts = [];
    /// <summary>
    /// Sample holds one finished component for each part, and plain has room for all references of
    /// a run: 10,000 * 30 = 300,000.
    /// </summary>
    IComponent[] plain = [], sample = [];

    public override int Runs => 40;

    public override void SetUp()
    {
        // Takes 31 components in their order, values and flags. Uid is left out because every entity would need its own
        var indices = Enumerable.Range(GameComponentsLookup.DestroyAfterTime, 31).Where(index => index != GameComponentsLookup.Uid);
        parts = [.. indices.Select(index => (index, Maker(index)))];
        sample = [.. parts.Select(part => part.New(game.CreateEntity(), part.Index))];
        plain = new IComponent[Count * parts.Length];
    }

    public override void Run()
    {
        for (int i = 0; i < Count; i++)
        {
            var entity = entities[i] = game.CreateEntity();
            foreach (var (index, make) in parts) entity.AddComponent(index, make(entity, index));
        }
        // Destroying begins only when all are created, so 10,000 entities are alive at once.
        foreach (var entity in entities) game.DestroyEntity(entity);
    }

    public override Action Baseline => () =>
    {
        for (int i = 0; i < plain.Length; i++) plain[i] = sample[i % sample.Length];
        Array.Clear(plain);
    };

    /// <summary>
    /// Component types are known only by index, so New is closed over the type by reflection and
    /// turned into a delegate. That happens once for each index in SetUp; the runs only call
    /// delegates. The lookup goes by name, so a second method called New would make it ambiguous.
    /// </summary>
    static Func<GameEntity, int, IComponent> Maker(int index) => typeof(EntitiesComeAndGo)
        .GetMethod(nameof(New), BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(GameComponentsLookup.componentTypes[index])
        .CreateDelegate<Func<GameEntity, int, IComponent>>();

    static IComponent New<T>(GameEntity entity, int index) where T : class, IComponent, new() => entity.CreateComponent<T>(index);
}
