/*
 * Adds the tutorial's pictures to the atlas under "tutorial/": the grids of tutorial.txt as drawn,
 * and two islands that Logo builds and then fills from a table.
 */
namespace Artwork.Display;

/// <summary>Draws the pictures of the tutorial: pointing hands, and an island before and after people came.</summary>
static class TutorialPictures
{
    const int Width = 150, Height = 84;

    /// <summary>
    /// X and Y count in the whole 150 by 84 picture, before trimming.
    /// </summary>
    static readonly (string Name, (string Sprite, int X, int Y)[] Things)[] islands =
    [
        ("hello", [("tree/2", 44, 40), ("tree/5", 62, 36), ("bush/1", 52, 50), ("palm/0", 116, 47), ("crag/2", 92, 36),
            ("sheep/walk-side/0", 84, 54)]),
        ("end",
        [
            ("tree/2", 44, 40), ("human-hut/0/0", 74, 44), ("human-hut/0/1", 104, 42), ("palm/0", 121, 50), ("bush/1", 36, 50),
            ("sheep/walk-side/0", 52, 56),
            ("human/0/walk-down/0", 74, 60), ("human/1/walk-down/0", 88, 57), ("human/2/walk-side/0", 102, 58),
        ]),
    ];

    public static void AddTo(Atlas atlas)
    {
        foreach (var (name, grid) in Grid.Load("tutorial.txt")) atlas.AddFlat("tutorial/" + name, grid.Draw());
        foreach (var (name, things) in islands)
        {
            // Populate works on this very picture, so trimming, which returns a smaller copy with
            // a shifted corner, has to come last.
            var picture = Logo.Island(Width, Height, (Width / 2.0, 48), (62, 30));
            Logo.Populate(picture, things);
            atlas.AddFlat("tutorial/" + name, picture.Trimmed());
        }
    }
}
