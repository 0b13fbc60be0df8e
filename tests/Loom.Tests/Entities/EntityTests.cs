/*
 * Exercises entities through the contexts of the zoo: what a change does to component objects,
 * then to the groups, collectors and indices that watch the context, and at last to an entity that
 * is destroyed and used again. The tests on animals share a field, but xUnit creates the class
 * anew for each test, so creation indices begin at 0 and no group or index is left over. Unique
 * components are tested on a keeper context.
 */
using System.Runtime.CompilerServices;

namespace Loom.Tests.Entities;

public class EntityTests
{
    readonly AnimalContext animals = new Contexts().animal;

    [Fact]
    public void A_component_can_be_added_read_replaced_and_removed_and_its_object_is_used_again()
    {
        var cat = animals.CreateEntity();
        cat.AddHunger(3, 10);
        var first = cat.hunger;
        Assert.Equal((3, 10), (cat.hunger.Value, cat.hunger.Limit));
        // Replacing brings in another object and puts the old one aside for reuse. After the
        // removal below two objects wait, with first under the later one.
        cat.ReplaceHunger(5, 10);
        Assert.NotSame(first, cat.hunger);
        cat.RemoveHunger();
        Assert.False(cat.hasHunger);

        var dog = animals.CreateEntity();
        dog.AddHunger(1, 2);
        // AddHunger took the object put aside last, so this replacement gets first. A component
        // that a caller keeps can thus turn into that of another entity, here with Value 7.
        dog.ReplaceHunger(7, 8);
        Assert.Same(first, dog.hunger);
        Assert.Equal(7, first.Value);
    }

    [Fact]
    public void Broken_rules_are_errors_and_change_nothing()
    {
        var cat = animals.CreateEntity();
        cat.AddHunger(3, 10);
        Assert.Throws<EntityException>(() => cat.AddHunger(4, 10));
        Assert.Equal(3, cat.hunger.Value);
        Assert.Throws<EntityException>(() => cat.name);
        Assert.Throws<EntityException>(cat.RemoveName);
        animals.DestroyEntity(cat);
        Assert.Throws<EntityException>(() => cat.AddName("late"));
        Assert.Throws<EntityException>(() => animals.DestroyEntity(cat));
    }

    [Fact]
    public void A_flag_that_does_not_change_is_not_announced()
    {
        var awakened = animals.CreateCollector(AnimalMatcher.Asleep, GroupEvent.AddedOrRemoved);
        var cat = animals.CreateEntity();
        cat.isAsleep = false;
        Assert.Equal(0, awakened.count);
        cat.isAsleep = true;
        // Emptied, so the 0 below shows that setting the flag to true again collected nothing.
        awakened.ClearCollectedEntities();
        cat.isAsleep = true;
        Assert.Equal(0, awakened.count);
        cat.isAsleep = false;
        Assert.Equal(1, awakened.count);
    }

    [Fact]
    public void A_group_keeps_the_order_of_entry_and_may_change_while_it_is_walked()
    {
        var hungry = animals.GetGroup(AnimalMatcher.Hunger.NoneOf(AnimalMatcher.Asleep));
        var all = Enumerable.Range(0, 100).Select(i =>
        {
            var animal = animals.CreateEntity();
            animal.AddHunger(i, 100);
            return animal;
        }).ToArray();

        // During the walk sleepers leave the group and 34 newcomers enter it. The walk must not
        // reach the newcomers: 1000 % 3 is 1, as it is for 1003 and the rest, so they would be put
        // to sleep and be missing below.
        foreach (var animal in hungry)
            if (animal.hunger.Value % 3 != 0) animal.isAsleep = true;
            else animals.CreateEntity().AddHunger(1000 + animal.hunger.Value, 0);

        var expected = Enumerable.Range(0, 100).Where(i => i % 3 == 0).ToArray();
        Assert.Equal([.. expected, .. expected.Select(i => 1000 + i)], hungry.Select(a => a.hunger.Value));

        // Once awake, the animal enters the group again at the end and not at its former place.
        all[1].isAsleep = false;
        Assert.Equal(1, hungry.GetEntities()[^1].hunger.Value);
        Assert.Throws<EntityException>(() => hungry.GetSingleEntity());
        // Built anew from indices, the matcher still finds the group that the context already has.
        Assert.Same(hungry, animals.GetGroup(AnimalMatcher.AllOf(AnimalComponentsLookup.Hunger).NoneOf(AnimalComponentsLookup.Asleep)));
    }

    [Fact]
    public void A_subscriber_that_fails_keeps_nothing_alive()
    {
        var both = AnimalMatcher.AllOf(AnimalMatcher.Hunger, AnimalMatcher.Cage);
        var groups = new[] { AnimalMatcher.Hunger, both, AnimalMatcher.Cage }.Select(animals.GetGroup).ToArray();
        for (int i = 0; i < 3; i++)
        {
            var animal = animals.CreateEntity();
            animal.AddHunger(i, 3);
            animal.AddCage(i);
        }
        groups[0].OnEntityRemoved += (_, animal, _, _) => throw new InvalidOperationException($"{animal.creationIndex} clings to its food");
        // The error about the first animal comes out only after the three are destroyed and the
        // groups are empty.
        Assert.Equal("0 clings to its food", Assert.Throws<InvalidOperationException>(animals.DestroyAllEntities).Message);
        Assert.Equal(0, animals.count);
        Assert.All(groups, Assert.Empty);
    }

    [Fact]
    public void A_listener_may_destroy_an_entity_that_is_being_destroyed()
    {
        // Runs in the middle of the destruction of the cat, so the inner call meets an entity that
        // is half gone. It must return without an error, unlike a second destruction afterwards.
        animals.GetGroup(AnimalMatcher.Hunger).OnEntityRemoved += (_, animal, _, _) => animals.DestroyEntity(animal);
        var cat = animals.CreateEntity();
        var dog = animals.CreateEntity();
        cat.AddHunger(1, 1);
        cat.AddCage(1);
        animals.DestroyEntity(cat);
        Assert.Same(dog, Assert.Single(animals.GetEntities()));
    }

    [Fact]
    public void Indices_follow_their_keys()
    {
        var cat = animals.CreateEntity();
        cat.AddName("Tom");
        cat.AddCage(4);
        // The set is live: it empties when the cat moves on to cage 5.
        var cage = animals.GetEntitiesWithCage(4);
        cat.ReplaceCage(5);
        Assert.Empty(cage);
        Assert.Same(cat, Assert.Single(animals.PeekEntitiesWithCage(5)));
        cat.ReplaceCage(6);
        Assert.Empty(animals.PeekEntitiesWithCage(5));
        cat.ReplaceCage(5);
        Assert.Same(cat, Assert.Single(animals.GetEntitiesWithCage(5)));

        var double_ = animals.CreateEntity();
        Assert.Throws<EntityException>(() => double_.AddName("Tom"));
        // Destroying the refused animal must not take the key Tom away from the cat.
        animals.DestroyEntity(double_);
        Assert.Same(cat, animals.GetEntityWithName("Tom"));
        animals.DestroyAllEntities();
        Assert.Null(animals.GetEntityWithName("Tom"));
    }

    [Fact]
    public void The_set_of_a_key_lists_its_entities_in_order_of_entry_also_in_the_next_world()
    {
        var cage = animals.GetEntitiesWithCage(1);
        for (int world = 0; world < 2; world++)
        {
            for (int i = 0; i < 5; i++) animals.CreateEntity().AddCage(1);
            Assert.Equal([0, 1, 2, 3, 4], cage.Select(animal => animal.creationIndex));
            animals.DestroyAllEntities();
            // Without this the second world would list 5 to 9.
            animals.ResetCreationIndex();
        }
    }

    [Fact]
    public void The_entities_of_a_key_stand_in_the_order_of_a_set_also_while_they_are_few()
    {
        var random = new Random(1);
        var all = Enumerable.Range(0, 4).Select(_ => animals.CreateEntity()).ToArray();
        var expected = new HashSet<AnimalEntity>();
        for (int i = 0; i < 2000; i++)
        {
            int cage = i / 20;      // every 20 rounds a new key, for which the index has no set yet
            if (i % 20 == 0)
            {
                expected = [];
                foreach (var animal in all.Where(animal => animal.hasCage)) animal.RemoveCage();
            }
            var one = all[random.Next(all.Length)];
            if (expected.Add(one)) one.AddCage(cage);
            else
            {
                expected.Remove(one);
                one.RemoveCage();
                // A HashSet fills freed places, the last freed first, even after it was emptied:
                // when a and then b have left, c and d would be listed as d, c. The index starts
                // over once a key has no entities, so the model must do so too.
                if (expected.Count == 0) expected = [];
            }
            // Asks for the set now and then, so the order is compared both before and after the
            // index has one.
            if (random.Next(20) == 0) animals.GetEntitiesWithCage(cage);
            Assert.Equal(expected.ToArray(), animals.PeekEntitiesWithCage(cage).ToArray());
        }
    }

    [Fact]
    public void Empty_sets_of_keys_stay_only_while_somebody_holds_them()
    {
        var held = animals.GetEntitiesWithCage(-1);
        var lost = ask(-2);
        for (int cage = 0; cage < 5000; cage++) animals.GetEntitiesWithCage(cage);
        GC.Collect();
        Assert.False(lost.IsAlive);
        animals.CreateEntity().AddCage(-1);
        Assert.Single(held);
        Assert.Same(held, animals.GetEntitiesWithCage(-1));

        // Not inlined, so that no strong reference to the set lingers in the frame of the test and
        // keeps it alive.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference ask(int cage) => new(animals.GetEntitiesWithCage(cage));
    }

    [Fact]
    public void A_destroyed_entity_is_used_again_only_when_nobody_retains_it()
    {
        var cat = animals.CreateEntity();
        var friends = new HashSet<AnimalEntity> { cat };
        cat.Retain();
        animals.DestroyEntity(cat);
        // The retained cat can't be used yet, so this is another object and takes creation index
        // 1, which leaves 2 for again.
        Assert.NotSame(cat, animals.CreateEntity());
        cat.Release();
        var again = animals.CreateEntity();
        Assert.Same(cat, again);
        Assert.Equal(2, again.creationIndex);
        // The very same object lies in friends, yet must not be found there: its hash or equality
        // has to differ in its new life.
        Assert.DoesNotContain(again, friends);
    }

    [Fact]
    public void Unique_components_live_on_the_context()
    {
        var keepers = new KeeperContext();
        Assert.False(keepers.hasLantern);
        keepers.ReplaceLantern(0.5f);
        keepers.ReplaceLantern(1);
        Assert.Equal(1, keepers.lantern.Light);
        var error = Assert.Throws<EntityException>(() => keepers.SetLantern(2));
        Assert.StartsWith("Could not set Lantern!\nKeeper already has an entity with Loom.Tests.Entities.LanternComponent!", error.Message);
        Assert.EndsWith("You should check if the context already has a lanternEntity before setting it or use context.ReplaceLantern().",
            error.Message);
        // The entity of the lantern goes too, or the count below would be 2 instead of 1.
        keepers.RemoveLantern();
        Assert.Throws<EntityException>(keepers.RemoveLantern);
        keepers.isOnDuty = true;
        keepers.isOnDuty = true;
        Assert.Equal(1, keepers.count);
        keepers.isOnDuty = false;
        Assert.Equal(0, keepers.count);
    }
}
