using System.Numerics;
using System.Reflection;
using Loom.Entities;
using Tilewake.Entities;

namespace Benchmarks;

static class EntityCases
{
    const int Count = 10_000;

    sealed class Listener : IGamePositionListener
    {
        public long Heard;
        public void OnPosition(GameEntity entity, Vector2 value) => Heard++;
    }

    public static void Run(Report report)
    {
        var contexts = Contexts.sharedInstance;
        Replace(report, contexts.game);
        contexts.game.Reset();
        Create(report, contexts.game);
        contexts.game.Reset();
    }

    // 10,000 things move while 20 groups hold them, a collector gathers them and one of them has a listener
    static void Replace(Report report, GameContext game)
    {
        IMatcher<GameEntity>[] others = [GameMatcher.Uid, GameMatcher.SpriteIndex, GameMatcher.Plant, GameMatcher.Tree, GameMatcher.MapPosition];
        var groups = new List<Group<GameEntity>>();
        for (int i = 1; groups.Count < 20; i++)
            groups.Add(game.GetGroup(GameMatcher.AllOf([GameMatcher.Position, .. others.Where((_, bit) => (i >> bit & 1) != 0)])));
        var entities = new GameEntity[Count];
        for (int i = 0; i < Count; i++)
        {
            var entity = entities[i] = game.CreateEntity();
            entity.AddPosition(default);
            entity.AddUid((Tilewake.Frame.Uid)(i + 1));
            entity.AddSpriteIndex(0);
            entity.AddMapPosition(default);
            (entity.isPlant, entity.isTree) = (true, true);
        }
        if (groups.Any(group => group.count != Count)) throw new InvalidOperationException("A group does not hold all entities");
        var listener = new Listener();
        entities[0].AddGamePositionListener(listener);
        var events = new GameEventSystems(Contexts.sharedInstance);
        var collector = game.CreateCollector(GameMatcher.Position);

        float time = 0;
        var plain = new Vector2[Count];
        report.Measure("entities: 10,000 change their position", 2, () =>
        {
            time++;
            for (int i = 0; i < Count; i++) entities[i].ReplacePosition(new(time, i));
            collector.ClearCollectedEntities();
            events.Execute();
        }, () =>
        {
            time++;
            for (int i = 0; i < Count; i++) plain[i] = new(time, i);
        });
        collector.Deactivate();
        events.DeactivateReactiveSystems();
    }

    static void Create(Report report, GameContext game)
    {
        var parts = Enumerable.Range(0, GameComponentsLookup.TotalComponents)
            .Where(i => GameComponentsLookup.componentTypes[i].GetFields().Length == 0 && GameComponentsLookup.componentTypes[i].GetConstructor([]) is not null).Take(30)
            .Select(i => (Index: i, New: typeof(EntityCases).GetMethod(nameof(New), BindingFlags.Static | BindingFlags.NonPublic)!
                .MakeGenericMethod(GameComponentsLookup.componentTypes[i]).CreateDelegate<Func<GameEntity, int, IComponent>>())).ToArray();
        var entities = new GameEntity[Count];
        report.Measure("entities: create and destroy 10,000 of 30 components", 20, () =>
        {
            for (int i = 0; i < Count; i++)
            {
                var entity = entities[i] = game.CreateEntity();
                foreach (var (index, make) in parts) entity.AddComponent(index, make(entity, index));
            }
            foreach (var entity in entities) game.DestroyEntity(entity);
        }, runs: 40);
    }

    static IComponent New<T>(GameEntity entity, int index) where T : class, IComponent, new() => entity.CreateComponent<T>(index);
}
