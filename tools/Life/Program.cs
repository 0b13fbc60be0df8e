// Runs worlds without a player and prints how they develop. The exit code is 1 if an error was logged.
// dotnet run --project tools/Life -- --seeds 1-10 --minutes 60 --villages 2 [--people 6] [--learned [Shelter,Storage]] [--size 256]
// --near 40 founds all villages on one land, about 40 tiles apart, so that they fight; --newcomer 20 founds one more after 20 minutes;
// with --peace there are no raids
using System.Diagnostics;
using Life;
using Loom.Frames;
using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Wiring;

var options = new Dictionary<string, string>();
for (int i = 0; i < args.Length; i++)
{
    // A word that follows an option is taken as its value in the next line and skipped by ++i, so
    // only a stray word gets here. In "--peace --near 40", peace gets an empty text and near "40".
    if (!args[i].StartsWith("--", StringComparison.Ordinal)) return Usage($"What is {args[i]}?");
    options[args[i][2..]] = i + 1 < args.Length && !args[i + 1].StartsWith("--", StringComparison.Ordinal) ? args[++i] : "";
}
string[] known = ["seeds", "minutes", "villages", "people", "learned", "size", "newcomer", "near", "peace"];
// Misspelt options end the run here, before any world is built.
if (options.Keys.Except(known).FirstOrDefault() is { } unknown) return Usage($"There is no option --{unknown}.");

// With a single number, range[0] and range[^1] are the same element, so "7" runs seed 7 alone.
string[] range = options.GetValueOrDefault("seeds", "1").Split('-');
if (!uint.TryParse(range[0], out uint first) || !uint.TryParse(range[^1], out uint last) || last < first)
    return Usage("--seeds wants a number or a range such as 1-10.");
// By default the newcomer's minute is one that no run reaches, and near is 0, which means far
// apart.
if (!Number("minutes", 60, out int minutes) || !Number("villages", 2, out int villages) || !Number("people", 6, out int people)
    || !Number("size", 256, out int size) || !Number("newcomer", int.MaxValue, out int newcomer)
    || !Number("near", 0, out int near))
    return Usage("Minutes, villages, people, size, newcomer and near are whole numbers.");
if (!int.IsPow2(size) || size < 32) return Usage("The size is a power of two from 32 on, such as 128.");

// "--learned" without names means all technologies
string[]? learned = !options.TryGetValue("learned", out string? names) ? [] : names.Length > 0 ? names.Split(',') : null;
// Set before the loop, so that it holds for all worlds of the run.
ResourceSubstitute.ReplaceSubstitute<IMapSettings>(new Square(new(size, size)));
// The minutes at which a world is reported, in rising order and without duplicates: 60 gives 5,
// 10, 15, 30, 45, 60, and 20 gives 5, 10, 15, 20. The end is filtered out first and then appended
// once.
int[] marks = [.. new[] { 5, 10 }.Concat(Enumerable.Range(1, minutes / 15).Select(quarter => quarter * 15))
    .Where(minute => minute < minutes), minutes];
var errors = new ErrorPrinter();
var total = new Summary();
for (uint seed = first; seed <= last; seed++)
{
    var watch = Stopwatch.StartNew();
    using var world = new World(seed, villages, people, learned, newcomer, near, options.ContainsKey("peace"));
    // A world without villages can't be run, since the view is measured from the first village. It
    // doesn't count in the averages either.
    if (world.Villages == 0)
    {
        Console.WriteLine($"Seed {seed}: left out, since it has no green place for a village");
        continue;
    }
    Console.WriteLine($"Seed {seed}: {world.Villages} villages");
    int passed = 0;
    foreach (int minute in marks)
    {
        // Only the time since the previous mark is run, for example 15 minutes between 15 and 30.
        world.Run((minute - passed) * 60 * Clock.FramesPerSecond);
        passed = minute;
        Console.WriteLine($"  {minute,3} min  {world.Tell()}");
        // Has to come before the next Run, which resets the share in view.
        total.Add(minute, world);
    }
    total.Add(world);
    Console.WriteLine($"  took {watch.Elapsed.TotalSeconds:0} s");
}
// If all seeds were left out, the averages would divide by zero.
if (total.Worlds > 0) Console.WriteLine(total);
return errors.HasErrors ? 1 : 0;

// A missing option keeps the usual value and counts as valid. One that is given has to be a whole
// number above zero, so "--near 0" is refused although 0 is the default.
bool Number(string name, int usual, out int value)
{
    value = usual;
    return !options.TryGetValue(name, out string? text) || int.TryParse(text, out value) && value > 0;
}

// Returns the exit code, so that callers can report a fault and end in one statement.
static int Usage(string fault)
{
    Console.Error.WriteLine(fault + " Usage: --seeds 1-10 --minutes 60 --villages 2 [--people 6] "
        + "[--learned [Shelter,Storage]] [--size 256] [--newcomer 20] [--near 40] [--peace]");
    return 1;
}

sealed record Square(MapSetting MapSetting) : IMapSettings;
