using Loom.Frames;
using R3;
using Tilewake.Frame;
using Tilewake.Persistence;

namespace Tilewake.Wiring;

/// <summary>
/// Runs the systems of the world in each frame while the game scene lives. If a world can't start, another one is loaded.
/// </summary>
public sealed class GameLoop : AFrameDriver
{
    public GameLoop(FrameLoop loop, Bootstrap bootstrap, WorldExchange worlds) : base(() => Disposable.Combine(
        Drive(loop, bootstrap),
        // Above the world, but below the interface
        loop.AddDrawing((_, _) => bootstrap.GuiRender(), 60)))
    {
        bootstrap.Failed += _ => worlds.StepBack();
        bootstrap.Started += worlds.Settle;
    }

    /// <summary>
    /// Calls the systems of a world in each frame. Each world begins at time 0, so it goes the same way whatever was played before it.
    /// </summary>
    public static IDisposable Drive(FrameLoop loop, Bootstrap bootstrap) => Disposable.Combine(
        loop.Add(FramePhase.Input, () =>
        {
            if (bootstrap.IsNew) loop.Clock.Restart();
        }, -1000),
        loop.Add(FramePhase.Tick, Flowing(loop.Clock, bootstrap.FixedTick), -20),
        loop.Add(FramePhase.Tick, Flowing(loop.Clock, bootstrap.Tick)),
        loop.Add(FramePhase.Late, Flowing(loop.Clock, bootstrap.LateTick), 10));

    // While the game is paused the systems don't run at all, so those that count frames stop too
    static Action Flowing(Clock clock, Action pass) => () =>
    {
        if (clock.TimeScale > 0) pass();
    };
}
