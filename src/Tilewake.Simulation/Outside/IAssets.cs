namespace Tilewake.Outside;

/// <summary>The files that the game brings along, and which pictures are among them.</summary>
public interface IAssets
{
    string Path(params ReadOnlySpan<string> parts);

    /// <summary>Whether there is a picture for something in the world, or several: "tree" stands for tree/0, tree/1 and so on.</summary>
    bool HasSprite(string name);

    /// <summary>Whether there is a picture for something in the far view.</summary>
    bool HasFarSprite(string name);

    /// <summary>
    /// The names of all kinds of ground that can be painted. The Look of a row in assets/tables/terrain.json is a place in this list.
    /// </summary>
    IReadOnlyList<string> GroundLooks { get; }

    /// <summary>Whether there is a picture for something in the user interface.</summary>
    bool HasSign(string name);

    /// <summary>Whether there is a sprite for an actor in the short plays that the game shows when it has no ads.</summary>
    bool HasCostume(string name);
}
