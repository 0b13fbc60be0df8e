using System.Diagnostics;

namespace Benchmarks;

/// <summary>
/// The median and the longest run in milliseconds, the percentage of runs that took too long, and on average the bytes and the milliseconds
/// of processor time per run, which leave out the time in which other programs had the processor.
/// </summary>
public readonly record struct Cost(double Median, double Worst, double LongPercent, long Bytes, double Processor);

/// <summary>Measures a case run by run. Everything happens on one thread, because windows need that.</summary>
public static class Meter
{
    public static Cost Measure(Case item, bool isBaseline = false)
    {
        item.SetUp();
        var run = isBaseline ? item.Baseline! : item.Run;
        WarmUp(item, run);
        var times = new double[item.Runs];
        long bytes = 0;
        var processor = TimeSpan.Zero;
        for (int i = 0; i < times.Length; i++)
        {
            item.Prepare();
            var busy = Environment.CpuUsage.TotalTime;
            long before = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
            run();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            processor += Environment.CpuUsage.TotalTime - busy;
        }
        item.CleanUp();
        Array.Sort(times);
        double median = (times[(times.Length - 1) / 2] + times[times.Length / 2]) / 2;
        double longPercent = 100.0 * times.Count(time => time > item.LongRuns.Milliseconds) / times.Length;
        return new(median, times[^1], longPercent, bytes / times.Length, processor.TotalMilliseconds / times.Length);
    }

    /// <summary>Runs the case long enough for the JIT to replace its first, slower code (tiered compilation).</summary>
    static void WarmUp(Case item, Action run)
    {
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
    }
}
