namespace Benchmarks;

/// <summary>
/// A line of the table: what is measured and what it may cost. Every such class that can be made without arguments takes part.
/// </summary>
/// <param name="limit">Milliseconds that the median may take.</param>
public abstract class Case(string name, double limit)
{
    public string Name => name;
    public double Limit => limit;

    /// <summary>Milliseconds that no single run may pass.</summary>
    public virtual double WorstLimit => double.PositiveInfinity;

    /// <summary>Milliseconds that only a few runs may pass, and how many in a hundred.</summary>
    public virtual (double Milliseconds, double Percent) LongRuns => (double.PositiveInfinity, 0);

    /// <summary>
    /// Bytes that a run may allocate on the average. The smallest object has 24: less is only what happens now and then, as when the date
    /// on the screen changes.
    /// </summary>
    public virtual long ByteLimit => 23;

    public virtual int Runs => 100;

    public virtual void SetUp() { }

    /// <summary>Happens before each run and is not measured.</summary>
    public virtual void Prepare() { }

    public abstract void Run();

    /// <summary>The least work that could do the same, for comparison.</summary>
    public virtual Action? Baseline => null;

    /// <summary>How many times as long as the baseline the median may take.</summary>
    public virtual double RatioLimit => double.PositiveInfinity;

    public virtual void CleanUp() { }
}
