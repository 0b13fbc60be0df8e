/*
 * Chooses what a group of plants grows next and how long it then rests. PlantSpreadSystem picks a
 * random tile once the pause is over and passes it with the strategy to IPlantService, which
 * checks the tile and calls TryPlant. That goes back to the service through TrySpreadPlant, where
 * ground, free space and density decide. The sealed classes only bind the shared base to one
 * spread type.
 */
using System.Diagnostics.CodeAnalysis;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>How one group of plants spreads by itself.</summary>
public interface ISpreadStrategy
{
    ESpreadType SpreadType { get; }

    /// <summary>A new pause until the group spreads again, in seconds.</summary>
    float Interruption { get; }

    bool TryPlant(MapEntity tile, [NotNullWhen(true)] out GameEntity? plant);
}

public abstract class ASpreadStrategy(ESpreadType spreadType, IPlantsParametersDatabase parameters, IPlantsSpreadDatabase spreads,
    IPlantService plantService, IRandomProvider random)
    : ISpreadStrategy
{
    /// <summary>
    /// Read once, at construction. At least one plant must belong to the group, since TryPlant
    /// picks an entry without checking for an empty array.
    /// </summary>
    readonly EObjectType[] plants = [.. parameters.Plants.Where(p => p.SpreadType == spreadType).Select(p => p.Type)];
    /// <summary>
    /// PlantTable throws if the group has no row, so a missing setting shows up at construction and
    /// not at the first planting.
    /// </summary>
    readonly PlantSpreadVo spread = spreads.Get(spreadType);

    public ESpreadType SpreadType => spread.SpreadType;
    /// <summary>
    /// Each read draws another number, so a caller has to store the result as its next time instead
    /// of comparing against it repeatedly.
    /// </summary>
    public float Interruption => random.Range(spread.MinSpreadTime, spread.MaxSpreadTime);

    /// <summary>
    /// Tries a single random type. If that one is refused, the result is false even if another type
    /// would suit the tile; PlantSpreadSystem then leaves the pause unset and tries other tiles.
    /// </summary>
    public bool TryPlant(MapEntity tile, [NotNullWhen(true)] out GameEntity? plant)
    {
        if (!plantService.TrySpreadPlant(plants[random.Range(plants.Length)], tile.tilePosition, out plant)) return false;
        // Set here and not in the service, so the first plants of a new world, which call
        // TrySpreadPlant directly, don't get it from there.
        plant.ReplaceCurrentAnimation(AnimationKeys.PLANT_APPEAR);
        return true;
    }
}

public sealed class BushSpreadStrategy(IPlantsParametersDatabase parameters, IPlantsSpreadDatabase spreads, IPlantService plants,
    IRandomProvider random)
    : ASpreadStrategy(ESpreadType.Bush, parameters, spreads, plants, random);

public sealed class SandSpreadStrategy(IPlantsParametersDatabase parameters, IPlantsSpreadDatabase spreads, IPlantService plants,
    IRandomProvider random)
    : ASpreadStrategy(ESpreadType.Sand, parameters, spreads, plants, random);

/// <summary>
/// Like trees, this group also needs a place from Woods, which PlantSpreadSystem checks by
/// SpreadType before it calls the strategy.
/// </summary>
public sealed class SnowSpreadStrategy(IPlantsParametersDatabase parameters, IPlantsSpreadDatabase spreads, IPlantService plants,
    IRandomProvider random)
    : ASpreadStrategy(ESpreadType.Snow, parameters, spreads, plants, random);

public sealed class TreeSpreadStrategy(IPlantsParametersDatabase parameters, IPlantsSpreadDatabase spreads, IPlantService plants,
    IRandomProvider random)
    : ASpreadStrategy(ESpreadType.Tree, parameters, spreads, plants, random);
