/*
 * Checks that the accesses which live as long as the game write the same bytes as accesses newly
 * made from the same entities. Each round destroys or empties some plants, lets the game run and
 * compares both. A difference means that a kept record missed a change.
 */
namespace Tilewake.Tests.Persistence;

public sealed class KeptRecordTests
{
    static byte[] Write<T>(IAccess<T> access)
    {
        var writer = new ByteWriter();
        access.WriteState(writer);
        return writer.ToArray();
    }

    [Fact]
    public void Kept_records_are_those_that_would_be_written_now()
    {
        Mock.MapWithSize(48, ETileType.Forest);
        using var game = new GameFixture().Enter();
        for (int i = 0; i < 10; i++) game.Get<IUnitService>().Spawn(EObjectType.Sheep, new(20 + i, 20), 0);
        var world = game.Get<GameContext>();
        // The fixed seed makes the same choices in every run, so a failure can be repeated.
        var random = new Random(1);
        // Fetched once and held through all rounds, since its records must follow the changes.
        var plants = game.Get<PlantStateEntityAccess>();
        for (int round = 0; round < 8; round++)
        {
            foreach (var plant in world.GetEntities())
            {
                if (!plant.isPlant || random.Next(5) != 0) continue;
                if (random.Next(2) == 0) game.Get<IDestroyingVisualizeService>().Destroy(plant);
                else game.Get<IItemService>().RemoveAllItems(plant.uid.Value);
            }
            game.Run(frames: 45);
            using var newPlants = new PlantStateEntityAccess(world, game.Get<IPlantsParametersDatabase>());
            using var newItems = new ItemStateEntityAccess(game.Get<ItemContext>());
            Assert.Equal(Write(newPlants), Write(plants));
            Assert.Equal(Write(newItems), Write(game.Get<ItemStateEntityAccess>()));
        }
        ResourceSubstitute.Clear();
    }
}
