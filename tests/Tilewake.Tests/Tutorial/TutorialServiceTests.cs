/*
 * Checks whether a start of the game counts as the first, and in which order the tutorial steps
 * follow. The file tests work on a temporary folder that belongs to one test; saving goes through
 * the writer of LooseFiles, so a test flushes before it looks at the disk. Dispose ends that
 * writer first and then deletes the folder. The swipe test leaves the files alone and feeds a
 * DrawView by hand.
 */
using Tilewake.Messages;
using Tilewake.Tests.Persistence;
using Tilewake.Tutorial;

namespace Tilewake.Tests.Tutorial;

public sealed class TutorialServiceTests : IDisposable
{
    sealed record Versions : IAppVersionService
    {
        public Version GetVersion() => new(1, 5, 2);
    }

    /// <summary>
    /// Create throws, so a test fails if the service builds a tree where it should merely look up a
    /// step.
    /// </summary>
    sealed class Step(string name) : ITutorialStepFactory
    {
        public int Index { get; set; }
        public string Name => name;
        public IBehaviourTree Create(TutorialEntity step) => throw new NotSupportedException();
    }

    readonly string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
    readonly LooseFiles files;

    public TutorialServiceTests() => files = new(folder);

    string Record => Path.Combine(folder, "tutorial");

    /// <summary>
    /// Each call makes a new service and a new DAO over the same files, so a later service finds
    /// what an earlier one has saved.
    /// </summary>
    TutorialService Service(params string[] steps) =>
        new(new Versions(), new TutorialDao(files.Files), steps.Select(name => new Step(name)));

    [Fact]
    public void The_first_start_ends_with_the_record_whatever_is_in_it()
    {
        var service = Service();
        Assert.True(service.IsFirstStart());
        service.SaveCompleteTutorial();
        Assert.False(service.IsFirstStart());
        files.Writer.Flush();
        Assert.Equal("""{"version":{"major":1,"minor":5,"patch":2}}""", File.ReadAllText(Record));
        // This is no valid JSON, so the new service can answer no more than that a record exists.
        File.WriteAllText(Record, "?");
        Assert.False(Service().IsFirstStart());
        // The game saves the record twice. Whoever deletes it sees the tutorial at the next start: no backup may take its place
        service.SaveCompleteTutorial();
        files.Writer.Flush();
        File.Delete(Record);
        using var next = new LooseFiles(folder);
        Assert.False(new TutorialDao(next.Files).Exists());
    }

    [Fact]
    public void Steps_follow_each_other()
    {
        var service = Service("hello", "draw", "end");
        Assert.Equal("hello", service.GetFirstTutorialStep()!.Name);
        Assert.Equal(("end", true, false), (service.GetNextTutorialStepFactory(1).Name, service.IsLastStep(2), service.IsLastStep(1)));
        Assert.Equal("[TutorialService] No tutorial steps",
            Assert.Throws<InvalidOperationException>(() => service.GetNextTutorialStepFactory(7)).Message);
        Assert.Null(Service().GetFirstTutorialStep());
    }

    [Fact]
    public void Only_a_line_is_a_swipe()
    {
        using var map = new DrawView();
        var task = TutorialTasks.WaitDrawSwipeCompleteActiveTask(map);
        // The pointer is lifted that far to the right of where it went down: 25 is too short for a
        // swipe, 26 is enough. The last 90 follows the success, where the task begins anew and
        // again passes over a line that is already there.
        ETaskStatus lift(float way)
        {
            map.OnPointerUp(new(0, new(100 + way, 100), default, new(100, 100)));
            return task.Update();
        }
        // Lines that were drawn before the task began don't count
        Assert.Equal([ETaskStatus.Continue, ETaskStatus.Continue, ETaskStatus.Success, ETaskStatus.Continue],
            new float[] { 90, 25, 26, 90 }.Select(lift));
    }

    public void Dispose()
    {
        files.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
