namespace Tilewake.World;

/// <summary>Sets of tile types as bit masks, for code that tests many tiles.</summary>
public interface ITileLayersDatabase
{
    /// <summary>The layers through which land is raised and lowered, the lowest first.</summary>
    ETileType[] TileLayers { get; }

    /// <summary>Types whose tiles are visited by the systems of water, grass and the like when something has changed beside them.</summary>
    int ActiveLayers { get; }
    int LandLayers { get; }
    int GrassLayers { get; }
    int GrassGroundLayers { get; }
    int AllowGardenBedLayers { get; }
    int AllowWalkway { get; }
    int Dirt { get; }
    int FireResistantLayers { get; }
    int FireDistributeLayers { get; }
    int AllowForSnow { get; }
    int SnowLayers { get; }
    int LiquidLayers { get; }
    int LavaLayers { get; }
    int WaterLayers { get; }
    int WaterGroundLayers { get; }

    /// <summary>Types so low that land to the north of them throws its shadow there.</summary>
    int UnderShadowLayers { get; }

    /// <summary>Types on which trees stand densely, also under snow.</summary>
    int WoodLayers { get; }
}

/// <summary>The row of a type: what it becomes, what it lies on, who can cross it.</summary>
public interface ITerrainDatabase : ITileLayersDatabase
{
    TileRow GetRow(ETileType type);

    /// <summary>Higher numbers for higher ground; what lies on the same layer is equally high.</summary>
    int GetHeight(ETileType type);

    /// <summary>The type that appears when the snow or ice melts.</summary>
    ETileType GetThawed(ETileType type);
}

public interface ITileFireDistributionDatabase
{
    /// <summary>How burnt a tile must be before its fire spreads.</summary>
    int BurntForDistribute { get; }

    /// <summary>How many times a second burnt tiles recover a little.</summary>
    float BurntRestoreCoeff { get; }

    /// <summary>How burnt a tile can be. A tile that is destroyable then loses its top layer.</summary>
    int MaxBurnt { get; }

    /// <summary>The most fire that counts in one step.</summary>
    int MaxFire { get; }

    /// <summary>How much stronger a fire is on a neighbour to which it spreads; below 0 it is weaker there.</summary>
    float FireDistributionBonusByTemperatureCoeff { get; }
}

public interface ITileFireDistributionSettingsDatabase
{
    TileFireDistributionSettingVo Get(ETileType type);
}

public interface ITileDatabase
{
    /// <summary>The looks that a tile of a type may have. Saved worlds hold their index, so new ones only go to the end.</summary>
    IReadOnlyList<TileVariant> Get(ETileType type);

    /// <summary>The kind of ground that is painted for the type: its place in assets/shaders/ground.json.</summary>
    byte GetLook(ETileType type);
}

public interface ITilePreviewColorDatabase
{
    Color GetTileColor(ETileType type);
}
