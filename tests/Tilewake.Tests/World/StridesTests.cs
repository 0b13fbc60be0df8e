/*
 * Sends the same unit through the same event twice, once with a position listener and once
 * without, and compares the two walks. Walk makes a fresh game each time, notes the place after
 * every frame and counts how often the position component changes. Equal places prove the same
 * walk, and far fewer changes prove that there were strides. The last test searches the systems
 * for those that react to Position, because a stride would pass them by.
 */
namespace Tilewake.Tests.World;

/// <summary>
/// A unit that only goes straight on is moved by <see cref="Strides"/>, except while somebody listens to its position. Both must give the
/// same walk.
/// </summary>
public sealed class StridesTests : IDisposable
{
    sealed class Listener : IGamePositionListener
    {
        public Vector2 Last;
        public void OnPosition(GameEntity entity, Vector2 value) => Last = value;
    }

    /// <summary>
    /// Lies on the row where the unit starts, about a tile in front of the point where the event
    /// finds it, just past x = 6.8.
    /// </summary>
    static readonly Vector2Short ahead = new(8, 8);

    public StridesTests() => Mock.MapWithSize(24, ETileType.GroundPlain);

    public void Dispose() => ResourceSubstitute.Clear();

    /// <summary>
    /// Keyed by name, because xUnit can list and show a text as test data, but cannot serialise a
    /// delegate. The first entry changes nothing, so it compares undisturbed walks.
    /// </summary>
    static readonly Dictionary<string, Action<GameFixture, GameEntity>> events = new()
    {
        ["nothing"] = (_, _) => { },
        ["water ahead"] = (game, _) => game.Get<IMapService>().UpdateTileType(ahead, ETileType.Ocean),
        ["wall ahead"] = (game, _) =>
            game.Get<IBuildingPlacementService>().TryCreateBuilding(EObjectType.WoodenWall, ahead, isCompleted: true, 0),
        ["other goal"] = (_, unit) => unit.ReplaceEndPoint(new(3, 15)),
        ["other speed"] = (_, unit) => unit.ReplaceSpeed(unit.speed.Value / 2),
        ["put elsewhere"] = (_, unit) => unit.ReplacePosition(new(12, 12)),
        ["death"] = (_, unit) => unit.isDead = true,
    };

    public static TheoryData<string> Events => [.. events.Keys];

    [Theory, MemberData(nameof(Events))]
    public void A_stride_ends_with_whatever_changes_the_way(string name)
    {
        var heard = Walk(events[name], new Listener());
        var unheard = Walk(events[name], listener: null);
        Assert.Equal(heard.Places, unheard.Places);
        // With 101 changes heard, the whole-number half is 50, so at most 49 may remain without a
        // listener.
        Assert.True(unheard.Changes < heard.Changes / 2,
            $"{unheard.Changes} changes, {heard.Changes} with a listener: there were no strides");
    }

    static (List<Vector2> Places, int Changes) Walk(Action<GameFixture, GameEntity> happen, Listener? listener)
    {
        int changes = 0;
        using var game = new GameFixture().Enter();
        // Strides must also work in a second world of the same game
        game.Get<IBootstrap>().Reset();
        game.Run(3);
        GameEntity? unit = null;
        game.Get<IUnitService>().Spawn(EObjectType.Human, new(2, 8), 0, spawned => unit = spawned);
        game.Run(2);
        // Keeps the brain from choosing another goal, so that the end point set below leads the
        // unit.
        unit!.brain.Value.SetStop(true);
        if (listener is not null) unit.AddGamePositionListener(listener);
        // Registered before the goal is set, so the way up to the event counts too. Changes of
        // other entities are reported as well and must be filtered out.
        game.Get<GameContext>().Watch(GameComponentsLookup.Position, (changed, _, _) =>
        {
            if (changed == unit) changes++;
        });
        unit.ReplaceEndPoint(new(20, 11));
        // The event happens while the unit is within a tile, not at its edge
        Assert.True(game.Game.StepUntil(() => unit.position.Value.X > 6.8f, 30), "He does not walk");
        happen(game, unit);
        List<Vector2> places = [];
        for (int i = 0; i < 90; i++)
        {
            game.Run(1);
            places.Add(unit.position.Value);
            // Proves that the listener heard the newest place of each frame.
            if (listener is not null) Assert.Equal(unit.position.Value, listener.Last);
        }
        return (places, changes);
    }

    [Fact]
    public void No_system_misses_the_steps_of_a_stride()
    {
        using var game = new GameFixture().Enter();
        // Gathers names and not just a number, so that the message can tell which systems to
        // change. The two systems excluded here are allowed to react to Position.
        var deaf = game.Get<IEnumerable<ISystem>>().OfType<ReactiveSystem<GameEntity>>()
            .Where(system => system is not (UpdateMapPositionSystem or GamePositionEventSystem))
            .Where(system => system.ReactsTo(GameComponentsLookup.Position)).Select(system => system.GetType().Name).ToArray();
        Assert.True(deaf.Length == 0, $"{string.Join(", ", deaf)} would not hear of steps within a tile. React to GameMatcher.MapPosition, "
            + "or listen to the position of the entities that matter, with AddGamePositionListener.");
    }
}
