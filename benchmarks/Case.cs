namespace Benchmarks;

/// <summary>One measured case: a line in the table, with its limits. Every subclass with a constructor without parameters is run.</summary>
/// <param name="limit">Upper limit for the median, in milliseconds.</param>
public abstract class Case(string name, double limit)
{
    public string Name => name;
    public double Limit => limit;

    /// <summary>Upper limit for each single run, in milliseconds.</summary>
    public virtual double WorstLimit => double.PositiveInfinity;

    /// <summary>How many percent of the runs may take longer than this many milliseconds.</summary>
    public virtual (double Milliseconds, double Percent) LongRuns => (double.PositiveInfinity, 0);

    /// <summary>
    /// Bytes that a run may allocate on average. The smallest object has 24 bytes, so fewer can only come from rare allocations, such as
    /// when the date on the screen changes.
    /// </summary>
    public virtual long ByteLimit => 23;

    public virtual int Runs => 100;

    public virtual void SetUp() { }

    /// <summary>Is called before each run and is not measured.</summary>
    public virtual void Prepare() { }

    public abstract void Run();

    /// <summary>The least work that could have the same result, for comparison.</summary>
    public virtual Action? Baseline => null;

    /// <summary>A smaller case of the same kind, with which this one is compared in place of a baseline.</summary>
    public virtual Case? Smaller => null;

    /// <summary>
    /// How many times as long as the baseline the median may be, or how many times as much processor time as the smaller case it may take.
    /// </summary>
    public virtual double RatioLimit => double.PositiveInfinity;

    public virtual void CleanUp() { }
}
