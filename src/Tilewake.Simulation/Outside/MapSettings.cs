namespace Tilewake.Outside;

/// <summary>The size of a new world; its sides are powers of two.</summary>
public sealed record MapSetting(int Width, int Height);

public interface IMapSettings
{
    MapSetting MapSetting { get; }
}

public interface ITutorialSettings
{
    /// <summary>The seed of the first world that a new player sees.</summary>
    int TutorialSeed { get; }
}
