/*
 * Checks how a manager loads, composes and ends scenes in the steps of a frame loop. The
 * constructor defines three: Menu has no pieces and is composed as soon as it is loaded, World
 * reports two pieces and waits for RunContext, and Ruin throws when its loading begins. Compose
 * notes the start, and disposing its result notes the end, so calls shows their order.
 */
using Loom.Frames;
using Loom.Scenes;
using R3;

namespace Loom.Tests.Scenes;

public sealed class SceneManagerTests
{
    readonly FrameLoop loop = new();
    readonly SceneManager scenes;
    readonly List<string> calls = [];

    public SceneManagerTests()
    {
        scenes = new SceneManager(loop);
        scenes.Define(new Scene("Menu", () => [], "MenuContext", () => Compose("menu"), RunsAtOnce: true));
        scenes.Define(new Scene("World", () => [0.25f, 0.75f], "WorldContext", () => Compose("world")));
        scenes.Define(new Scene("Ruin", () => throw new InvalidOperationException("ruined"), "RuinContext", () => Compose("ruin")));
    }

    IDisposable Compose(string name)
    {
        calls.Add(name + " composed");
        return Disposable.Create(() => calls.Add(name + " ended"));
    }

    [Fact]
    public void A_scene_loads_piece_by_piece_and_is_composed_when_it_is_asked_for()
    {
        scenes.Load("Menu");
        loop.Step();
        var loading = scenes.Load("World");
        var progress = new List<float>();
        while (loading.Progress < 1)
        {
            loop.Step();
            progress.Add(loading.Progress);
        }
        // World gives one value a step, and a last step makes it 1. Though loaded, it is not
        // composed yet and Menu stays active.
        Assert.Equal([0.25f, 0.75f, 1], progress);
        Assert.Equal("Menu", scenes.ActiveScene);
        Assert.Equal(["menu composed"], calls);
        Assert.True(scenes.RunContext("WorldContext"));
        // Ruin was not loaded, so there is no context of that name to run.
        Assert.False(scenes.RunContext("RuinContext"));
        scenes.Unload("Menu");
        loop.Step();
        loop.Step();
        Assert.Equal(["menu composed", "world composed", "menu ended"], calls);
        scenes.Dispose();
        Assert.Equal("world ended", calls[^1]);
    }

    [Fact]
    public void A_scene_that_fails_is_told_and_the_next_one_still_loads()
    {
        var faults = new List<string>();
        scenes.Failed += e => faults.Add(e.Message);
        scenes.Load("Ruin");
        // Loading goes on in the steps, so there is time to subscribe to Completed. An error in
        // its handler reaches Failed too and leaves Menu loaded.
        scenes.Load("Menu").Completed += () => throw new InvalidOperationException("nothing follows");
        loop.Step();
        loop.Step();
        Assert.Equal(["ruined", "nothing follows"], faults);
        Assert.True(scenes.IsLoaded("Menu"));
    }
}
