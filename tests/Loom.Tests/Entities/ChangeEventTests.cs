/*
 * Checks how component changes reach listeners. Changes wait until the event systems of a context
 * execute, then go out in the order given by the Event attributes of the zoo. Diary listens for
 * both contexts and writes a line per call; Pass empties it, executes the systems once and returns
 * the joined lines. The systems are created before the entities whose changes they are to hear.
 */
namespace Loom.Tests.Entities;

public class ChangeEventTests
{
    sealed class Diary : IAnimalNameListener, IHungerListener, IHungerRemovedListener, IAsleepListener, IKeeperNameListener
    {
        public readonly List<string> Lines = [];
        public Action<AnimalEntity>? OnFed;

        public void OnName(AnimalEntity entity, string Value) => Lines.Add($"name {Value}");
        public void OnName(KeeperEntity entity, string Value) => Lines.Add($"keeper {Value}");
        public void OnHungerRemoved(AnimalEntity entity) => Lines.Add("no hunger");
        public void OnAsleep(AnimalEntity entity) => Lines.Add("asleep");
        public void OnHunger(AnimalEntity entity, int Value, int Limit)
        {
            // Written before OnFed runs, so a call that then throws has still left its trace.
            Lines.Add($"hunger {Value}/{Limit}");
            OnFed?.Invoke(entity);
        }
    }

    readonly Contexts contexts = new();
    readonly Diary diary = new();

    string Pass(Feature events)
    {
        diary.Lines.Clear();
        events.Execute();
        return string.Join(", ", diary.Lines);
    }

    [Fact]
    public void Listeners_hear_the_latest_value_once_a_pass()
    {
        var events = new AnimalEventSystems(contexts);
        var cat = contexts.animal.CreateEntity();
        cat.AddHunger(1, 9);
        cat.ReplaceHunger(2, 9);
        cat.AddName("Tom");
        cat.AddHungerListener(diary);
        cat.AddAnimalNameListener(diary);
        // Hunger comes first because its event has place 1 and that of the name has 2. Both
        // components were added before their listeners, which are looked up only during the pass.
        Assert.Equal("hunger 2/9, name Tom", Pass(events));
        Assert.Equal("", Pass(events));

        cat.ReplaceHunger(2, 9);
        Assert.Equal("hunger 2/9", Pass(events));

        cat.AddHungerRemovedListener(diary);
        cat.RemoveHunger();
        // With hunger back before the pass, the new value is told and the removal is not.
        cat.AddHunger(3, 9);
        Assert.Equal("hunger 3/9", Pass(events));
        cat.RemoveHunger();
        Assert.Equal("no hunger", Pass(events));
    }

    [Fact]
    public void A_change_by_a_listener_is_heard_now_by_later_systems_and_next_time_by_its_own()
    {
        var events = new AnimalEventSystems(contexts);
        var cat = contexts.animal.CreateEntity();
        cat.AddHungerListener(diary);
        cat.AddHungerListener(diary);
        cat.AddAsleepListener(diary);
        diary.OnFed = animal =>
        {
            // Cleared first, so the second registration of the diary doesn't change the animal
            // again.
            diary.OnFed = null;
            animal.isAsleep = true;
            animal.ReplaceHunger(0, 9);
        };
        cat.AddHunger(5, 9);
        // The second call still tells 5, though hunger is 0 by then. Asleep has place 4 and so
        // runs after hunger in this pass; the new hunger waits for the next.
        Assert.Equal("hunger 5/9, hunger 5/9, asleep", Pass(events));
        Assert.Equal("hunger 0/9, hunger 0/9", Pass(events));
    }

    [Fact]
    public void An_event_for_any_entity_reaches_the_listeners_of_all()
    {
        var events = new KeeperEventSystems(contexts);
        contexts.keeper.CreateEntity().AddKeeperNameListener(diary);
        contexts.keeper.CreateEntity().AddKeeperNameListener(diary);
        contexts.keeper.CreateEntity().AddName("Ann");
        // The named keeper has no listener of its own: EventKind.Any calls those of the two
        // others.
        Assert.Equal("keeper Ann, keeper Ann", Pass(events));
    }

    [Fact]
    public void A_failing_listener_does_not_silence_the_others()
    {
        var events = new AnimalEventSystems(contexts);
        var cat = contexts.animal.CreateEntity();
        var dog = contexts.animal.CreateEntity();
        cat.AddHungerListener(diary);
        dog.AddHungerListener(diary);
        diary.OnFed = animal =>
        {
            if (animal == cat) throw new InvalidOperationException("the cat bites");
        };
        cat.AddHunger(1, 1);
        dog.AddHunger(2, 2);
        Assert.Equal("hunger 1/1, hunger 2/2", Pass(events));
    }

    [Fact]
    public void The_last_listener_takes_its_component_along_and_a_reset_drops_what_waits()
    {
        var events = new AnimalEventSystems(contexts);
        var cat = contexts.animal.CreateEntity();
        cat.AddHungerListener(diary);
        cat.AddHunger(1, 1);
        events.Deactivate();
        events.Activate();
        Assert.Equal("", Pass(events));
        // The component stays with no listener in it and can take a new one.
        cat.RemoveHungerListener(diary, removeComponentWhenEmpty: false);
        Assert.True(cat.hasHungerListener);
        cat.AddHungerListener(diary);
        cat.RemoveHungerListener(diary);
        Assert.False(cat.hasHungerListener);
    }
}
