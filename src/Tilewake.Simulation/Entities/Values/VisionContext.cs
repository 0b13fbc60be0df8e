namespace Tilewake.Entities;

public enum EVisibleObjectGroup
{
    Plants, Units, Buildings,
}

/// <summary>The area that an entity sees. What is in it is searched only when <see cref="IVisionService.See"/> is called.</summary>
public sealed class VisionContext
{
    public static readonly int ObjectsCount = Enum.GetValues<EVisibleObjectGroup>().Length;

    /// <summary>The part of the map that it sees from the position of its last update.</summary>
    public RectPoints Area { get; set; }

    /// <summary>What it cannot reach, and the time until which it does not see that.</summary>
    public List<(Uid Uid, float Time)> GivenUp { get; } = [];
}
