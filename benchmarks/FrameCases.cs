using Loom.Frames;
using Tilewake;
using Tilewake.Frame;

namespace Benchmarks;

static class FrameCases
{
    public static void Run(Report report)
    {
        string folder = Directory.CreateTempSubdirectory("tilewake-bench").FullName;
        using var game = new Game(new HeadlessHost(), new GameOptions(folder, 1));
        game.Start();
        if (!game.StepUntil(() => game.IsReady)) throw new InvalidOperationException("The game does not start");
        var bootstrap = game.Resolve<Bootstrap>();
        report.Measure("frame: all systems, nothing in the world", 0.1, () =>
        {
            bootstrap.Tick();
            bootstrap.LateTick();
            bootstrap.EndOfFrame();
        });
        Directory.Delete(folder, recursive: true);
    }
}
