/*
 * Checks that the picture of a worker jumps to the blow at the moment the work advances. The
 * worker is stopped and given its target, task and animation by hand, so that only the test
 * decides when something is hit. Each kind of work has its own tool, and the end of the picture's
 * name tells the tool and the frame.
 */
using Loom.Drawing;

namespace Tilewake.Tests.Presentation;

public sealed class WorkTests : IDisposable
{
    public void Dispose() => ResourceSubstitute.Clear();

    [Theory]
    [InlineData(EObjectType.Tree, "chop/2"), InlineData(EObjectType.Bush, "pick/0"), InlineData(EObjectType.Straw, "reap/1")]
    [InlineData(EObjectType.HumanHut, "hammer/2")]
    public void People_are_seen_at_their_work_and_hit_when_it_advances(EObjectType type, string blow)
    {
        Mock.MapWithSize(32, ETileType.GroundPlain);
        using var fixture = new GameFixture().Enter();
        var tile = new Vector2Short(16, 16);
        fixture.Get<IMapService>().UpdateTileType(tile, ETileType.Plain);
        GameEntity? worker = null;
        fixture.Get<IUnitService>().Spawn(EObjectType.Human, new(14, 16), 0, unit => worker = unit);
        if (type != EObjectType.HumanHut) Assert.True(fixture.Get<IPlantService>().PlacePlant(type, tile, out _));
        else fixture.Get<IBuildingPlacementService>().TryCreateBuilding(type, tile, isCompleted: false, level: 0);
        fixture.Run(20);
        var work = fixture.Get<GameContext>().GetEntityWithUid(fixture.Get<IMap>().PlacedOnTile.Get(tile))!;
        // The brain is stopped first, so that it doesn't replace the target and the task set
        // below.
        worker!.brain.Value.SetStop(true);
        var task = work.isBuilding ? ETaskType.Construct : ETaskType.Harvesting;
        worker.ReplaceTarget(work.uid.Value, task, ETargetType.GameEntity);
        worker.ReplaceTask(task);
        worker.ReplaceCurrentAnimation(AnimationKeys.INTERACTING);
        fixture.Run(40);

        var sprites = fixture.Get<SpriteField>();
        var time = fixture.Get<ITimeProvider>();
        // Works out which frame is shown now from the time since the animation started. With 0.2
        // seconds a frame and four frames, 0.5 seconds give frame 2, and 0.9 seconds wrap around
        // to frame 0. Single also demands that exactly one person is drawn.
        string picture()
        {
            var person = Enumerable.Range(0, 200).Select(i => sprites[i])
                .Single(sprite => sprite.Frames?[0].Name.StartsWith("human/", StringComparison.Ordinal) == true);
            return person.Frames![(int)((time.Time - person.Started) / person.FrameTime) % person.Frames.Length].Name;
        }
        // The blow must be seen in whatever picture of its animation the worker just is, so the pauses differ
        for (int pause = 10; pause < 30; pause += 7)
        {
            fixture.Run(pause);
            // A building shows its advance by a lower progress, a plant by a flag that it was
            // touched.
            if (work.isBuilding) work.ReplaceProgress(work.progress.Value - 100);
            else work.isInteracted = true;
            fixture.Run(2);
            Assert.EndsWith(blow, picture(), StringComparison.Ordinal);
        }
    }
}
