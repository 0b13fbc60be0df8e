/*
 * Collects the results of several worlds and prints them as one report. While a world runs, Add
 * with a minute records its people and view at each mark; Add without one takes over its final
 * counts once it has ended. The fields hold plain sums, and only ToString divides them, so it
 * needs at least one world.
 */
namespace Life;

/// <summary>Sums and averages over all worlds of a run.</summary>
sealed class Summary
{
    /// <summary>
    /// Sorted by minute, so that the report lists the marks in order.
    /// </summary>
    readonly SortedDictionary<int, (int People, double InView)> byMinute = [];
    /// <summary>
    /// Index 0 is level 1. A world that never reached a level leaves no entry there.
    /// </summary>
    readonly List<List<int>> minutesByLevel = [];
    int villages, raidsBegun, raidsArrived, boatsLost, starved, starvedBesideFood, withoutField, fallen, fallenEarly, recovered, stillSmall;
    double scaffoldShare, strolling;

    public int Worlds { get; private set; }

    /// <summary>
    /// A minute seen for the first time starts from zeros.
    /// </summary>
    public void Add(int minute, World world)
    {
        var (people, inView) = byMinute.GetValueOrDefault(minute);
        byMinute[minute] = (people + world.People, inView + world.ShareInView);
    }

    /// <summary>
    /// The counts of a world cover its whole life, so each world may be added only once.
    /// </summary>
    public void Add(World world)
    {
        Worlds++;
        villages += world.Villages;
        raidsBegun += world.RaidsBegun;
        raidsArrived += world.RaidsArrived;
        boatsLost += world.BoatsLost;
        starved += world.Starved;
        starvedBesideFood += world.StarvedBesideFood;
        fallen += world.Fallen;
        fallenEarly += world.FallenEarly;
        recovered += world.Recovered;
        stillSmall += world.StillSmall;
        strolling += world.Strolling;
        withoutField += world.WithoutField;
        scaffoldShare += world.ScaffoldShare;
        for (int i = 0; i < world.LevelMinutes.Count; i++)
        {
            // One new list is enough, as i grows by one and the levels of a world have no gaps.
            if (minutesByLevel.Count <= i) minutesByLevel.Add([]);
            minutesByLevel[i].Add(world.LevelMinutes[i]);
        }
    }

    /// <summary>
    /// Fallen villages still count in the divisor: 45 people in 4 villages give 11, even if one of
    /// the villages is empty. The casts avoid whole-number division.
    /// </summary>
    public override string ToString() => $"""
        {Worlds} worlds, {villages} villages
        people in a village: {List(byMinute.Select(row => $"{row.Value.People / (double)villages:0} after {row.Key} min"))}
        people in a world: {List(byMinute.Select(row => $"{row.Value.People / (double)Worlds:0} after {row.Key} min"))}
        {Fates}
        workers strolled in {strolling / Worlds:0.0%} of their time
        units near the first village: {List(byMinute.Select(row => $"{row.Value.InView / Worlds:0%} until {row.Key} min"))}
        first building: {List(minutesByLevel.Select(FirstBuilding))}
        a scaffold in {scaffoldShare / Worlds:0%} of the first quarter of an hour
        {withoutField} villages without a field; {starved} people starved, {starvedBesideFood} beside food
        {raidsArrived} of {raidsBegun} raids arrived; {boatsLost} boats lost
        """;

    /// <summary>
    /// Villages that fell early are among the fallen, while the recovered and the small ones
    /// exclude them.
    /// </summary>
    string Fates => $"{fallen} villages fell, {fallenEarly} of them within ten minutes of their founding; "
        + $"{recovered} sank under 20 people and recovered, {stillSmall} are still smaller";

    /// <summary>
    /// A list exists only once it has an entry, so Average doesn't throw. With 10 and 14 at index 1
    /// this gives "level 2 after 12 min in 2 worlds".
    /// </summary>
    static string FirstBuilding(List<int> minutes, int i) =>
        $"level {i + 1} after {minutes.Average():0} min in {minutes.Count} worlds";

    static string List(IEnumerable<string> parts) => string.Join(", ", parts);
}
