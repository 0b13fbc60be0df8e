/*
 * Checks how a reactive system works through entities whose hunger was set. Feeder collects them,
 * and when it executes, Filter chooses and Execute(AnimalEntity) notes the hunger in Fed. The two
 * FailsTo functions make either stage throw for chosen values. The feeder is created before the
 * animals, so that it collects their changes.
 */
namespace Loom.Tests.Entities;

public class ReactiveSystemTests
{
    sealed class Feeder(AnimalContext animals) : ReactiveSystem<AnimalEntity>(animals, AnimalMatcher.Hunger)
    {
        public Func<int, bool> FailsToChoose = _ => false, FailsToFeed = _ => false;
        public readonly List<int> Fed = [];

        protected override bool Filter(AnimalEntity animal)
        {
            // An animal can lose its hunger after it was collected, and reading the value would
            // then throw.
            if (!animal.hasHunger) return false;
            if (FailsToChoose(animal.hunger.Value)) throw new InvalidOperationException($"{animal.hunger.Value}");
            return !animal.isAsleep;
        }

        protected override void Execute(AnimalEntity animal)
        {
            if (FailsToFeed(animal.hunger.Value)) throw new InvalidOperationException($"{animal.hunger.Value}");
            Fed.Add(animal.hunger.Value);
        }
    }

    readonly AnimalContext animals = new();

    AnimalEntity Animal(int hunger)
    {
        var animal = animals.CreateEntity();
        animal.AddHunger(hunger, 9);
        return animal;
    }

    [Fact]
    public void Works_once_through_what_changed_and_passes_the_filter()
    {
        var feeder = new Feeder(animals);
        var first = Animal(1);
        var second = Animal(2);
        Animal(3);
        second.isAsleep = true;
        first.ReplaceHunger(5, 9);
        animals.DestroyEntity(Animal(4));
        feeder.Execute();
        feeder.Execute();
        // The first animal changed twice but comes once, with its latest value; 2 is asleep and 4
        // destroyed.
        Assert.Equal([5, 3], feeder.Fed);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void If_it_fails_for_some_the_others_have_their_turn_and_the_first_error_is_thrown(bool choosing)
    {
        var feeder = new Feeder(animals);
        if (choosing) feeder.FailsToChoose = hunger => hunger is 2 or 4;
        else feeder.FailsToFeed = hunger => hunger is 2 or 4;
        AnimalEntity[] all = [Animal(1), Animal(2), Animal(3), Animal(4), Animal(5)];
        Assert.Equal("2", Assert.Throws<InvalidOperationException>(feeder.Execute).Message);
        // The feeder must let go of the failed animals too, which leaves one hold on each.
        Assert.All(all, animal => Assert.Equal(1, animal.retainCount));
        // The error isn't thrown again
        feeder.Execute();
        Assert.Equal([1, 3, 5], feeder.Fed);
        all[0].ReplaceHunger(6, 9);
        feeder.Execute();
        Assert.Equal([1, 3, 5, 6], feeder.Fed);
    }
}
