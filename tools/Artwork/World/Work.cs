namespace Artwork.World;

/// <summary>What people do with their hands while they work or eat. The game plays the pictures in the rhythm of the work.</summary>
public static class Work
{
    /// <param name="Step">The legs: 0 stands, 1 has one foot in front.</param>
    /// <param name="Forward">Pixels that the head bends forward.</param>
    /// <param name="Down">Pixels that it bends down.</param>
    /// <param name="Things">What is held, and where.</param>
    sealed record Pose(int Step, int Forward, int Down, params (string Name, int X, int Y)[] Things);

    static readonly Dictionary<string, Pose[]> works = new()
    {
        // Raised, on its way, hits, rests
        ["hammer"] =
        [
            new(1, 0, 0, ("hammer-up", 6, 0)), new(1, 0, 0, ("hammer-mid", 7, 4), ("swish", 8, 0)),
            new(1, 1, 1, ("hammer-down", 7, 7), ("splinters", 13, 4)), new(1, 1, 1, ("hammer-down", 7, 7)),
        ],
        ["chop"] =
        [
            new(1, -1, 0, ("axe-back", -5, 1)), new(1, 0, 0, ("axe-high", 7, 3), ("swish", 6, -1)),
            new(1, 1, 1, ("axe-level", 6, 7), ("splinters", 13, 4)), new(1, 1, 1, ("axe-level", 6, 7)),
        ],
        // Reaches out, cuts, holds up a handful
        ["reap"] = [new(1, 2, 2, ("sickle-far", 7, 8)), new(1, 2, 2, ("sickle-near", 5, 9)), new(0, 1, 1, ("stalks", 7, 6))],
        ["pick"] = [new(1, 1, 1, ("berries", 7, 7)), new(1, 1, 0, ("berries", 7, 8)), new(0, 0, 0, ("berries-near", 5, 8))],
        ["dig"] = [new(1, 0, 0, ("hoe-up", 7, 3)), new(1, 2, 2, ("hoe-down", 6, 8)), new(1, 1, 1, ("hoe-near", 5, 8))],
        ["pave"] = [new(1, 1, 1, ("road-stone", 6, 7)), new(1, 2, 2, ("road-stone", 6, 9)), new(1, 2, 3, ("road-stone", 7, 9))],
        ["sow"] = [new(0, 0, 0, ("sowing-near", 6, 8)), new(1, 1, 0, ("sowing", 7, 8)), new(1, 0, 0, ("sowing-near", 7, 8))],
        ["eat"] = [new(0, 0, 0, ("bread", 6, 8)), new(0, 0, 0, ("bread", 7, 5)), new(0, 0, 1, ("bread", 7, 6))],
    };

    /// <param name="only">What the person can do; without names everything.</param>
    public static void AddTo(Atlas atlas, string name, Person person, params string[] only)
    {
        foreach (var (work, poses) in works)
            for (int i = 0; i < poses.Length && (only is [] || only.Contains(work)); i++)
                atlas.AddStep($"{name}/{work}/{i}", Draw(person, poses[i]), Person.Middle);
    }

    static Canvas Draw(Person person, Pose pose)
    {
        var picture = person.Bend(pose.Step, pose.Forward, pose.Down);
        foreach (var (thing, x, y) in pose.Things)
            picture = x < 0 ? person.Behind(picture, thing, x, y) : person.With(picture, thing, x, y);
        return picture;
    }
}
