using Tilewake.World;

namespace Tilewake.Entities;

public enum EVisibleObjectGroup
{
    Plants, Units, Buildings,
}

/// <summary>Where an entity looks. What is there is worked out when somebody asks <see cref="IVisionService.See"/>.</summary>
public sealed class VisionContext
{
    public static readonly int ObjectsCount = Enum.GetValues<EVisibleObjectGroup>().Length;

    /// <summary>The part of the map that it overlooks from where it looked around last.</summary>
    public RectPoints Area { get; set; }

    /// <summary>What it cannot get to, and the time at which it looks there again.</summary>
    public List<(Uid Uid, float Time)> GivenUp { get; } = [];
}
