using System.Reflection;
using Benchmarks;
using Tilewake.Wiring;

// If the game logs an error, the benchmarks fail: a case whose world is broken could be the fastest
var errors = new ErrorPrinter();
string filter = args.FirstOrDefault() ?? "";
var cases = Assembly.GetExecutingAssembly().GetTypes()
    .Where(type => type.IsSubclassOf(typeof(Case)) && !type.IsAbstract && type.GetConstructor([]) is not null)
    .Select(type => (Case)Activator.CreateInstance(type)!)
    .Where(item => item.Name.Contains(filter, StringComparison.OrdinalIgnoreCase))
    .OrderBy(item => item.Name, StringComparer.Ordinal);

Console.WriteLine($"{"case",-54} {"median",10} {"worst",10} {"too long",8} {"allocated",10} {"ratio",8} {"limit",9}");
int within = 0, over = 0;
foreach (var item in cases)
{
    Case make() => (Case)Activator.CreateInstance(item.GetType())!;
    double[] before = MeasureSmaller(item);
    var cost = Meter.Measure(make());
    double ratio = item.Smaller is not null ? cost.Processor / before.Concat(MeasureSmaller(item)).Min()
        : item.Baseline is null ? double.NaN : cost.Median / Meter.Measure(make(), isBaseline: true).Median;
    string[] faults =
    [
        .. cost.Median > item.Limit ? ["too slow"] : Array.Empty<string>(),
        .. cost.Worst > item.WorstLimit ? [$"a run above {item.WorstLimit:0} ms"] : Array.Empty<string>(),
        .. cost.LongPercent > item.LongRuns.Percent ? [$"too many runs above {item.LongRuns.Milliseconds:0} ms"] : Array.Empty<string>(),
        .. ratio > item.RatioLimit ? [$"more than {item.RatioLimit:0.0} times its baseline"] : Array.Empty<string>(),
        .. cost.Bytes > item.ByteLimit ? [$"more than {item.ByteLimit} B"] : Array.Empty<string>(),
    ];
    if (faults.Length == 0) within++;
    else over++;
    string times = double.IsNaN(ratio) ? "-" : $"{ratio:0.0}";
    string line = $"{item.Name,-54} {cost.Median,7:0.000} ms {cost.Worst,7:0.00} ms {cost.LongPercent,6:0.0} % "
        + $"{cost.Bytes,8} B {times,8} {item.Limit,6:0.0} ms";
    Console.WriteLine(faults.Length == 0 ? line : $"{line}  {string.Join(", ", faults)}");
}
Console.WriteLine($"{within} cases within their limits, {over} over");
return over > 0 || within == 0 || errors.HasErrors ? 1 : 0;

// Other programs can slow down a measurement for some seconds. So a smaller case is measured twice before the large one and twice after it,
// and the quickest time counts
static double[] MeasureSmaller(Case item) =>
    item.Smaller is null ? [] : [.. Enumerable.Range(0, 2).Select(_ => Meter.Measure(item.Smaller).Processor)];
