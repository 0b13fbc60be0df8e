using Loom.Frames;
using R3;
using Tilewake.Frame;
using Tilewake.Persistence;

namespace Tilewake.Wiring;

/// <summary>
/// Gives the main loop its turns in each frame as long as the game scene lives. A world that cannot start gives way to another one.
/// </summary>
public sealed class GameLoop : AFrameDriver
{
    public GameLoop(FrameLoop loop, Bootstrap bootstrap, WorldExchange worlds) : base(() => Disposable.Combine(
        Drive(loop, bootstrap),
        loop.AddDrawing((_, _) => bootstrap.GuiRender(), 1000)))
    {
        bootstrap.Failed += _ => worlds.StepBack();
        bootstrap.Started += worlds.Settle;
    }

    /// <summary>Gives the systems of a world their turns in each frame.</summary>
    public static IDisposable Drive(FrameLoop loop, Bootstrap bootstrap) => Disposable.Combine(
        loop.Add(FramePhase.Tick, Flowing(loop.Clock, bootstrap.FixedTick), -20),
        loop.Add(FramePhase.Tick, Flowing(loop.Clock, bootstrap.Tick)),
        loop.Add(FramePhase.Late, Flowing(loop.Clock, bootstrap.LateTick), 10));

    // When time stands still the world does too, also what counts frames in it
    static Action Flowing(Clock clock, Action pass) => () =>
    {
        if (clock.TimeScale > 0) pass();
    };
}
