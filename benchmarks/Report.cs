using System.Diagnostics;

namespace Benchmarks;

/// <summary>Measures cases one by one and prints a line for each. A case may have a limit for its median and for what it allocates.</summary>
public sealed class Report
{
    readonly string filter;
    int within, over;

    public Report(string filter)
    {
        this.filter = filter;
        Console.WriteLine($"{"case",-52} {"median",10} {"worst",10} {"allocated",10} {"ratio",8} {"limit",9}");
    }

    double paused;

    /// <summary>Does something within a run that does not count.</summary>
    public void Pause(Action action)
    {
        long start = Stopwatch.GetTimestamp();
        action();
        paused += (Stopwatch.GetTimestamp() - start) * 1000.0 / Stopwatch.Frequency;
    }

    public bool Wants(string name) => name.Contains(filter, StringComparison.OrdinalIgnoreCase);

    /// <param name="limit">Milliseconds that the median may take.</param>
    /// <param name="baseline">The least work that could do the same, for comparison.</param>
    /// <param name="worst">Milliseconds that no single run may pass.</param>
    public void Measure(string name, double limit, Action run, Action? baseline = null, int runs = 120, double worst = double.PositiveInfinity, bool mayAllocate = false)
    {
        if (!Wants(name)) return;
        var (median, slowest, bytes) = Time(run, runs);
        double least = baseline is null ? 0 : Time(baseline, runs).Median;
        bool isWithin = median <= limit && slowest <= worst && (mayAllocate || bytes == 0);
        if (isWithin) within++;
        else over++;
        Console.WriteLine($"{name,-52} {median,7:0.000} ms {slowest,7:0.00} ms {bytes,8} B {(least > 0 ? $"{median / least:0.0}" : "-"),8} {limit,6:0.0} ms{(isWithin ? "" : "  OVER")}");
    }

    (double Median, double Slowest, long Bytes) Time(Action run, int runs)
    {
        // Long enough for the compiler to finish its second, better code
        var warmUp = Stopwatch.StartNew();
        for (int i = 0; i < runs || warmUp.ElapsedMilliseconds < 300; i++) run();
        Thread.Sleep(150);
        for (int i = 0; i < runs; i++) run();

        GC.Collect();
        var times = new double[runs];
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < runs; i++)
        {
            paused = 0;
            long start = Stopwatch.GetTimestamp();
            run();
            times[i] = (Stopwatch.GetTimestamp() - start) * 1000.0 / Stopwatch.Frequency - paused;
        }
        long bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / runs;
        Array.Sort(times);
        return (times[runs / 2], times[^1], bytes);
    }

    public int Close()
    {
        Console.WriteLine($"{within} cases within their limits, {over} over");
        return over > 0 ? 1 : 0;
    }
}
