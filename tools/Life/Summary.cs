namespace Life;

/// <summary>What all worlds of a run have in common.</summary>
sealed class Summary
{
    int worlds, people, raidsBegun, raidsArrived, boatsLost, starvedBesideFood, highestLevels;

    public void Add(World world)
    {
        worlds++;
        people += world.People;
        raidsBegun += world.RaidsBegun;
        raidsArrived += world.RaidsArrived;
        boatsLost += world.BoatsLost;
        starvedBesideFood += world.StarvedBesideFood;
        if (world.HighestLevel >= 3) highestLevels++;
    }

    public override string ToString() =>
        $"{worlds} worlds: {people / (double)worlds:0.0} people at the end on average; {highestLevels} with a third level; "
        + $"{raidsArrived} of {raidsBegun} raids arrived; {boatsLost} boats lost; {starvedBesideFood} starved beside food";
}
