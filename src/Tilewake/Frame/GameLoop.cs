namespace Tilewake.Frame;

/// <summary>Gives the main loop its turns in each frame as long as the game scene lives.</summary>
[ExecutionOrder(10000)]
public sealed class GameLoop(FrameLoop loop, Bootstrap bootstrap) : IInitializable, IDisposable
{
    readonly List<IDisposable> hooks = [];

    public void Initialize() => hooks.AddRange(
    [
        loop.Add(FramePhase.Tick, bootstrap.Tick),
        loop.Add(FramePhase.Late, bootstrap.LateTick, 10),
        loop.Add(FramePhase.EndOfFrame, bootstrap.EndOfFrame, 10),
    ]);

    public void Dispose() => hooks.ForEach(hook => hook.Dispose());
}
