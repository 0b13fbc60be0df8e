/*
 * Checks the systems that react to entities: those that configure things and give them views, and
 * one that turns component changes into keyed events. Small fakes feed them: OnlyPigs fails for a
 * wolf, Hurt describes one event, and Diary writes down what it is told. The tests of these
 * systems create the system first, because it collects changes from then on, then change entities
 * and call Execute to have the changes handled.
 */
using Tilewake.Presentation;

namespace Tilewake.Tests.Frame;

public sealed class EntityEventTests
{
    // Not Contexts.sharedInstance.game, which all games use: the systems of these tests never stop collecting the entities of their context
    readonly GameContext game = new();

    /// <summary>Fails for all other animals.</summary>
    sealed class OnlyPigs : IConfigureGameEntity, IObjectFactory, ILinkable
    {
        static void Check(GameEntity entity)
        {
            if (entity.objectType.Value != EObjectType.Pig) throw new InvalidOperationException("Not a pig");
        }

        public void Configure(GameEntity entity)
        {
            Check(entity);
            entity.AddLevel(0);
        }

        public ILinkable Create(GameEntity entity)
        {
            Check(entity);
            return this;
        }

        public void Link(IEntity entity, IContext context) { }
        public void Unlink() { }
    }

    /// <summary>
    /// The wolf stands in the middle, so from whichever end a pass begins, a pig comes after the
    /// failure and would lose its turn if the pass broke off.
    /// </summary>
    GameEntity[] CreateWolfBetweenPigs() => Array.ConvertAll([EObjectType.Pig, EObjectType.Wolf, EObjectType.Pig], type =>
    {
        var thing = game.CreateEntity();
        thing.AddObjectType(type);
        thing.isInstantiated = true;
        return thing;
    });

    [Fact]
    public void A_thing_that_cannot_be_configured_is_removed_and_costs_no_other_its_turn()
    {
        using var log = new LogLines();
        var system = new ConfigureSystem(game, new OnlyPigs());
        var things = CreateWolfBetweenPigs();
        system.Execute();
        // The pigs get their level and stay. The wolf gets none and is marked as destroyed.
        Assert.Equal([(true, false), (false, true), (true, false)], things.Select(thing => (thing.hasLevel, thing.isDestroyed)));
        Assert.Single(log.Lines);
    }

    [Fact]
    public void A_thing_without_a_view_leaves_the_others_theirs()
    {
        using var log = new LogLines();
        var system = new InstantiateSystem(game, new OnlyPigs());
        var things = CreateWolfBetweenPigs();
        system.Execute();
        // Link does nothing in OnlyPigs, so it is the system that sets hasLink.
        Assert.Equal([true, false, true], things.Select(thing => thing.hasLink));
        Assert.Single(log.Lines);
    }

    sealed class Wound
    {
        [Parameter("depth")] public int Depth = 3;
        [Parameter("place")] public string Place = "arm";
        /// <summary>
        /// Has no Parameter attribute, so the reader must leave it out.
        /// </summary>
        public int Secret = 1;
    }

    [Fact]
    public void Marked_fields_are_read_by_their_names()
    {
        var accesses = new ParameterReaderService([new FieldParameterReader()]).GetParameterAccesses(typeof(Wound));
        Assert.Equal([("depth", (object)3), ("place", "arm")], accesses.Select(a => (a.Name, a.GetValue(new Wound())!)));
    }

    sealed class ValueReader : IParameterReader
    {
        sealed class Access() : ParameterAccess("health")
        {
            public override object GetValue(object obj) => ((HealthComponent)obj).Value;
        }

        public List<ParameterAccess> GetParametersAccess(Type type) => type == typeof(HealthComponent) ? [new Access()] : [];
    }

    sealed class Hurt()
        : AEntityEventFactory<EventTrigger, EventTriggerBuilder<EventTrigger>>(new ParameterReaderService([new ValueReader()]))
    {
        protected override Type[] GetComponentTypes() => GameComponentsLookup.componentTypes;

        /// <summary>
        /// Answers to a replaced Health, not to one that is added for the first time, and not for
        /// destroyed entities. ValueReader supplies the value.
        /// </summary>
        protected override EventTrigger InternalCreate(EventTriggerBuilder<EventTrigger> builder) => builder.EventKey("hurt")
            .TriggerOn(GameComponentsLookup.Health, EInvokeCondition.Replace)
            .NoneOf(GameComponentsLookup.Destroyed).Parameters(GameComponentsLookup.Health).Build();
    }

    sealed class Diary(GameContext game) : AEntityEventReactiveSystem<GameEntity, EventTrigger>(game, [new Hurt()])
    {
        public readonly List<string> Lines = [];

        /// <summary>
        /// The key must match the name that Access passes to its base, or the lookup throws.
        /// </summary>
        protected override void OnEventTrigger(EventTrigger trigger, GameEntity entity, Dictionary<string, object?> parameters) =>
            Lines.Add($"{trigger.Key} {parameters["health"]}");
    }

    [Fact]
    public void A_change_is_told_under_its_key_with_the_values_of_the_entity()
    {
        var diary = new Diary(game);
        GameEntity calm = game.CreateEntity(), hurt = game.CreateEntity(), gone = game.CreateEntity();
        foreach (var entity in (GameEntity[])[calm, hurt, gone]) entity.AddHealth(10);
        hurt.ReplaceHealth(7);
        gone.ReplaceHealth(0);
        // Destroyed after the change but before Execute: the state at Execute decides, so no line
        // is written.
        gone.isDestroyed = true;
        diary.Execute();
        // The first pass has used up the changes, so this one must add nothing.
        diary.Execute();
        Assert.Equal(["hurt 7"], diary.Lines);
    }

    /// <summary>
    /// Without TriggerOn nothing could set the event off, so Build throws.
    /// </summary>
    [Fact]
    public void An_event_without_a_change_is_refused() =>
        Assert.Throws<InvalidOperationException>(() => new EventTriggerBuilder<EventTrigger>().EventKey("never").Build());
}
