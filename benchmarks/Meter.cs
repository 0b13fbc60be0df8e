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

/// <summary>
/// The median and the longest run in milliseconds, the percentage of runs that took too long, and the bytes per run on average.
/// </summary>
public readonly record struct Cost(double Median, double Worst, double LongPercent, long Bytes);

/// <summary>Measures a case run by run in this process. Everything happens on one thread, because windows need that.</summary>
public class Meter
{
    static Func<Case> make = null!;
    static bool isBaseline;
    static long bytes, runs;
    static Exception? fault;

    static Case item = null!;
    Action run = null!;

    public static Cost Measure(Func<Case> make, int count, bool isBaseline = false)
    {
        (Meter.make, Meter.isBaseline) = (make, isBaseline);
        var job = Job.Default.WithToolchain(InProcessNoEmitToolchain.Instance).WithStrategy(RunStrategy.Monitoring).WithGcForce(false)
            .WithInvocationCount(1).WithUnrollFactor(1).WithLaunchCount(1).WithWarmupCount(0).WithIterationCount(count)
            .WithOutlierMode(OutlierMode.DontRemove);
        var config = ManualConfig.CreateEmpty().AddJob(job).AddLogger(NullLogger.Instance)
            .WithOptions(ConfigOptions.DisableLogFile).WithArtifactsPath(Path.GetTempPath());
        try
        {
            var times = BenchmarkRunner.Run<Meter>(config).Reports.Single().ResultStatistics!;
            int tooLong = times.OriginalValues.Count(time => time / 1e6 > item.LongRuns.Milliseconds);
            return new(times.Median / 1e6, times.Max / 1e6, 100.0 * tooLong / times.N, bytes / runs);
        }
        // BenchmarkDotNet fails with an error of its own when a case throws, which hides the real one
        catch when (fault is not null) { throw new InvalidOperationException("A case failed", fault); }
    }

    [GlobalSetup]
    public void SetUp()
    {
        try { Begin(); }
        catch (Exception e)
        {
            fault = e;
            throw;
        }
    }

    void Begin()
    {
        item = make();
        item.SetUp();
        run = isBaseline ? item.Baseline! : item.Run;

        // Warms up long enough for the compiler to replace its first, slower code
        for (int round = 0; round < 2; round++)
        {
            var time = Stopwatch.StartNew();
            for (int i = 0; i < item.Runs || time.ElapsedMilliseconds < 300; i++)
            {
                item.Prepare();
                run();
            }
            Thread.Sleep(150);
        }
        GC.Collect();
        (bytes, runs) = (0, 0);
    }

    [IterationSetup]
    public void Prepare() => item.Prepare();

    [Benchmark]
    public void Run()
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        run();
        bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        runs++;
    }

    [GlobalCleanup]
    public void CleanUp() => item.CleanUp();
}
