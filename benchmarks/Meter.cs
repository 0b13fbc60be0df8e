using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Engines;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Loggers;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.NoEmit;
using Perfolizer.Mathematics.OutlierDetection;

namespace Benchmarks;

public readonly record struct Cost(double Median, double Worst, long Bytes);

/// <summary>Runs an action once an iteration, as a frame does it, within this process.</summary>
public class Meter
{
    static Action prepare = () => { }, run = () => { };
    static long bytes, runs;

    public static Cost Measure(Action action, Action before, int count)
    {
        (run, prepare) = (action, before);
        WarmUp(count);
        (bytes, runs) = (0, 0);
        var job = Job.Default.WithToolchain(InProcessNoEmitToolchain.Instance).WithStrategy(RunStrategy.Monitoring).WithGcForce(false)
            .WithInvocationCount(1).WithUnrollFactor(1).WithLaunchCount(1).WithWarmupCount(0).WithIterationCount(count)
            .WithOutlierMode(OutlierMode.DontRemove);
        var config = ManualConfig.CreateEmpty().AddJob(job).AddLogger(NullLogger.Instance)
            .WithOptions(ConfigOptions.DisableLogFile).WithArtifactsPath(Path.GetTempPath());
        var report = BenchmarkRunner.Run<Meter>(config).Reports.Single();
        var times = report.ResultStatistics
            ?? throw new InvalidOperationException(string.Join('\n', report.ExecuteResults.SelectMany(result => result.Errors)));
        return new(times.Median / 1e6, times.Max / 1e6, bytes / runs);
    }

    // Long enough for the compiler to finish its second, better code
    static void WarmUp(int count)
    {
        for (int round = 0; round < 2; round++)
        {
            var time = Stopwatch.StartNew();
            for (int i = 0; i < count || time.ElapsedMilliseconds < 300; i++)
            {
                prepare();
                run();
            }
            Thread.Sleep(150);
        }
        GC.Collect();
    }

    [IterationSetup]
    public void Prepare() => prepare();

    [Benchmark]
    public void Run()
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        run();
        bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        runs++;
    }
}
