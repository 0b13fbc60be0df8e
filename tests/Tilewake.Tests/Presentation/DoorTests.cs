/*
 * Follows the picture of one worker, as found in the sprite field, while the test itself moves the
 * worker into a mine and out again. The picture has to walk to the door in small steps and vanish
 * there, then appear at the door and return to the exact spot where it began.
 */
using Loom.Drawing;

namespace Tilewake.Tests.Presentation;

public sealed class DoorTests : IDisposable
{
    public void Dispose() => ResourceSubstitute.Clear();

    [Theory]
    [InlineData(16, 22), InlineData(16, 10), InlineData(24, 17)]
    public void A_worker_is_seen_going_in_and_coming_out_of_the_door(int x, int y)
    {
        Mock.MapWithSize(32, ETileType.GroundPlain);
        using var fixture = new GameFixture().Enter();
        var sprites = fixture.Get<SpriteField>();
        var door = new Vector2(16, 16);
        var placement = fixture.Get<IBuildingPlacementService>();
        var mine = placement.TryCreateBuilding(EObjectType.HumanMine, new(16, 16), isCompleted: true, level: 0)!;
        var home = (Uid)1;
        mine.ReplaceSettlement(home);
        GameEntity? spawned = null;
        fixture.Get<IUnitService>().Spawn(EObjectType.Human, new(x, y), 0, unit => spawned = unit);
        fixture.Run(20);
        var worker = spawned!;
        // Stopped, so that the worker's moves come from the lines below and not from its own
        // brain.
        worker.brain.Value.SetStop(true);
        worker.ReplaceSettlement(home);
        static bool isPerson(FieldSprite sprite) => sprite is { Scale: > 0, Frames: [{ Name: var name }, ..] }
            && name.StartsWith("human/", StringComparison.Ordinal);
        Vector2[] people() =>
            [.. Enumerable.Range(0, 200).Select(i => sprites[i]).Where(isPerson).Select(sprite => sprite.Position)];
        // The picture of a unit stands a few pixels beside its position, always in the same direction
        var shown = Assert.Single(people());
        Assert.InRange(Vector2.Distance(shown, new(x, y)), 0, 0.3f);

        worker.isInstantiated = false;
        worker.ReplaceInside(mine.uid.Value);
        var last = shown;
        // Ends as soon as there is no longer exactly one person to see, with last holding the
        // final place seen. From (16, 22) the door is 6 cells away, which at no more than 0.1 a
        // frame takes over 50 of the 300 frames.
        for (int i = 0; i < 300 && people() is [var place]; i++, last = place)
        {
            Assert.InRange(Vector2.Distance(last, place), 0, 0.1f);
            fixture.Run(1);
        }
        Assert.InRange(Vector2.Distance(last, door), 0, 0.1f);
        Assert.Empty(people());

        // The position is set to the door while the worker is still inside, so it is already right
        // when the picture returns.
        worker.ReplacePosition(door);
        worker.RemoveInside();
        worker.isInstantiated = true;
        fixture.Run(3);
        Assert.InRange(Vector2.Distance(Assert.Single(people()), door), 0, 0.3f);
        worker.ReplacePosition(new(x, y));
        fixture.Run(300);
        Assert.Equal([shown], people());
    }
}
