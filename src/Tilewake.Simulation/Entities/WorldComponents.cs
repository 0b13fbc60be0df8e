namespace Tilewake.Entities;

/// <summary>Not in use, never set: IBootstrap.HasStarted tells whether the world runs.</summary>
[World(1), Unique]
public sealed class ContextLoadedComponent : IComponent
{
    public override string ToString() => "IsContextLoaded";
}

[World(7), Unique]
[Event("World", 0, 2)]
public sealed class AnimalsComponent : IComponent
{
    public int Value;
}

/// <summary>Marks the one entity that carries the statistics of the world.</summary>
[World(8), Unique]
[Event("World", 10, 6, EventKind.Any)]
public sealed class InfoComponent : IComponent
{
    public override string ToString() => "IsInfo";
}

/// <summary>Components whose names other contexts use for another class.</summary>
public static class WorldOnly
{
    /// <summary>The statistics were read from a save.</summary>
    [World(9), Unique]
    public sealed class LoadedComponent : IComponent
    {
        public override string ToString() => "IsLoaded";
    }
}
