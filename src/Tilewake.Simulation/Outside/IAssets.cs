namespace Tilewake.Outside;

/// <summary>The files that the game brings along, and which pictures are among them.</summary>
public interface IAssets
{
    string Path(params ReadOnlySpan<string> parts);

    /// <summary>There is a picture for something in the world, or a row of them: "tree" stands for tree/0, tree/1 and so on.</summary>
    bool HasSprite(string name);

    /// <summary>There is a picture for something that is seen from far away, and one for half way.</summary>
    bool HasFarSprite(string name);

    /// <summary>What the ground painter can draw, by its number.</summary>
    IReadOnlyList<string> GroundLooks { get; }

    /// <summary>There is a picture for something on the display.</summary>
    bool HasSign(string name);

    /// <summary>The theatre has something of this name.</summary>
    bool HasCostume(string name);
}
