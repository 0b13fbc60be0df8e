namespace Loom.Tests.Entities;

public class ReactiveSystemTests
{
    sealed class Feeder(AnimalContext animals) : ReactiveSystem<AnimalEntity>(animals)
    {
        public bool FailsToChoose, FailsToFeed;
        public readonly List<string> Fed = [];

        protected override Collector<AnimalEntity> GetTrigger(Context<AnimalEntity> context) =>
            context.CreateCollector(AnimalMatcher.Hunger);

        protected override bool Filter(AnimalEntity animal) =>
            FailsToChoose ? throw new InvalidOperationException() : animal.hasHunger && !animal.isAsleep;

        protected override void Execute(List<AnimalEntity> animals)
        {
            Fed.Add(string.Join(' ', animals.Select(animal => animal.hunger.Value)));
            if (FailsToFeed) throw new InvalidOperationException();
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
        Assert.Equal(["5 3"], feeder.Fed);
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_failed_pass_holds_no_entity_and_is_not_repeated(bool failsToChoose, bool failsToFeed)
    {
        var feeder = new Feeder(animals) { FailsToChoose = failsToChoose, FailsToFeed = failsToFeed };
        var animal = Animal(1);
        Assert.Throws<InvalidOperationException>(feeder.Execute);
        Assert.Equal(1, animal.retainCount);
        feeder.FailsToChoose = false;
        feeder.FailsToFeed = false;
        feeder.Fed.Clear();
        feeder.Execute();
        Assert.Empty(feeder.Fed);
    }
}
