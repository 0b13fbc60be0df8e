using R3;

namespace Tilewake.Frame;

/// <summary>
/// Gives the main loop its turns in each frame as long as the game scene lives. A world that cannot start gives way to the one before it.
/// </summary>
[ExecutionOrder(10000)]
public sealed class GameLoop : IInitializable, IDisposable
{
    readonly FrameLoop loop;
    readonly Bootstrap bootstrap;
    IDisposable hooks = Disposable.Empty;

    public GameLoop(FrameLoop loop, Bootstrap bootstrap, WorldExchange worlds)
    {
        (this.loop, this.bootstrap) = (loop, bootstrap);
        bootstrap.Failed += _ => worlds.ComeBack();
    }

    public void Initialize() => hooks = Disposable.Combine(
        loop.Add(FramePhase.Tick, bootstrap.FixedTick, -20),
        loop.Add(FramePhase.Tick, bootstrap.LateFixed, -10),
        loop.Add(FramePhase.Tick, bootstrap.Tick),
        loop.Add(FramePhase.Late, bootstrap.LateTick, 10),
        loop.Add(FramePhase.EndOfFrame, bootstrap.EndOfFrame, 10),
        loop.AddDrawing((_, _) => bootstrap.GuiRender(), 1000));

    public void Dispose() => hooks.Dispose();
}
