/*
 * Measures two kinds of entity work and hands them to a report: replacing a watched position, and
 * creating and destroying entities with many components. Run asks the report which names it wants
 * and sets up only those. Each method prepares its data first and then passes Measure two
 * closures, the work itself and a plain array version of it, so that the preparation stays outside
 * the measured code.
 */
using System.Numerics;
using System.Reflection;
using Loom.Entities;
using Tilewake.Entities;
using Tilewake.Frame;

namespace Benchmarks;

static class EntityCases
{
    const int Count = 10_000;

    sealed class Listener : IGamePositionListener
    {
        public void OnPosition(GameEntity entity, Vector2 value) { }
    }

    public static void Run(Report report)
    {
        // The same string is used for asking and for measuring, so a filter and the table can't
        // disagree about a name.
        const string replace = "entities: 10,000 change their position", create = "entities: create and destroy 10,000 of 30 components";
        if (report.Wants(replace)) Replace(report, replace);
        if (report.Wants(create)) Create(report, create);
    }

    // 20 groups hold the entities, a collector gathers them, and one of them has a listener
    static void Replace(Report report, string name)
    {
        var contexts = new Contexts();
        var game = contexts.game;
        var entities = new GameEntity[Count];
        for (int i = 0; i < Count; i++)
        {
            var entity = entities[i] = game.CreateEntity();
            entity.AddPosition(default);
            // Starts at 1 and differs for each entity.
            entity.AddUid((Uid)(i + 1));
            entity.AddSpriteIndex(0);
            entity.AddMapPosition(default);
            (entity.isPlant, entity.isTree) = (true, true);
        }
        Matcher<GameEntity>[] others =
            [GameMatcher.Uid, GameMatcher.SpriteIndex, GameMatcher.Plant, GameMatcher.Tree, GameMatcher.MapPosition];
        // Reads each number from 1 to 20 as a set of bits over the five matchers: 3 is binary 11
        // and gives Position, Uid and SpriteIndex, while 16 gives Position and MapPosition. No
        // number is without a bit, so every group asks for more than Position alone.
        var groups = Enumerable.Range(1, 20).Select(choice => others.Where((_, bit) => (choice >> bit & 1) != 0))
            .Select(chosen => game.GetGroup(GameMatcher.AllOf([GameMatcher.Position, .. chosen]))).ToArray();
        // Every entity has all of these components, so any other count means that the groups are
        // not set up as the case assumes.
        if (groups.Distinct().Any(group => group.count != Count)) throw new InvalidOperationException("A group does not hold all entities");
        entities[0].AddGamePositionListener(new Listener());
        var events = new GameEventSystems(contexts);
        var collector = game.CreateCollector(GameMatcher.Position);

        // Both closures capture this one counter and raise it before writing, so neither writes
        // the values of its previous round again.
        float time = 0;
        var plain = new Vector2[Count];
        report.Measure(name, 2, () =>
        {
            time++;
            for (int i = 0; i < Count; i++) entities[i].ReplacePosition(new(time, i));
            // Empties the collector in each run; otherwise later runs would find the entities
            // already collected.
            collector.ClearCollectedEntities();
            events.Execute();
        }, () =>
        {
            time++;
            for (int i = 0; i < Count; i++) plain[i] = new(time, i);
        });
    }

    static void Create(Report report, string name)
    {
        var game = new Contexts().game;
        // Values and flags as they come; a uid is left out because every entity would need its own
        var parts = Enumerable.Range(GameComponentsLookup.DestroyAfterTime, 31).Where(index => index != GameComponentsLookup.Uid)
            .Select(index => (Index: index, New: Maker(index))).ToArray();
        var entities = new GameEntity[Count];
        // The baseline needs real references to copy, so one component of each type is made in
        // advance, each through an entity of its own.
        var sample = parts.Select(part => part.New(game.CreateEntity(), part.Index)).ToArray();
        var plain = new IComponent[Count * parts.Length];
        report.Measure(name, 20, () =>
        {
            for (int i = 0; i < Count; i++)
            {
                var entity = entities[i] = game.CreateEntity();
                // The component is made through the entity that receives it, and the index has to
                // be the same in both calls, since it stands for the type that the delegate was
                // built for.
                foreach (var (index, make) in parts) entity.AddComponent(index, make(entity, index));
            }
            foreach (var entity in entities) game.DestroyEntity(entity);
        }, () =>
        {
            // Repeats the samples in order, so every stretch of 30 slots is like one entity.
            // Clearing afterwards stands for the destruction.
            for (int i = 0; i < plain.Length; i++) plain[i] = sample[i % sample.Length];
            Array.Clear(plain);
        }, runs: 40);
    }

    /// <summary>
    /// Turns an index into a typed factory. Reflection is slow, so it is done while the parts are
    /// built, and the measured loop only calls the delegates. The binding flags have to match New,
    /// which is private and static.
    /// </summary>
    static Func<GameEntity, int, IComponent> Maker(int index) => typeof(EntityCases)
        .GetMethod(nameof(New), BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(GameComponentsLookup.componentTypes[index])
        .CreateDelegate<Func<GameEntity, int, IComponent>>();

    static IComponent New<T>(GameEntity entity, int index) where T : class, IComponent, new() => entity.CreateComponent<T>(index);
}
