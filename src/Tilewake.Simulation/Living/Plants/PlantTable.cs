using Tilewake.Frame;

namespace Tilewake.Living;

public enum ESpreadType { None, Bush, Sand, Tree, GardenBed, Snow }

public enum EPlantType { Bush = 1, Tree }

/// <param name="LevelChangeTime">Seconds from one level to the next.</param>
/// <param name="Looks">For each level the name of its sprites: "tree" stands for all of tree/0, tree/1 and so on,
/// "wheat/0" for one.</param>
public sealed record PlantParametersVo(EObjectType Type, EPlantType PlantType, ESpreadType SpreadType, int Health, int MaxLevel,
    float LevelChangeTime, string[] Looks);

/// <param name="Density">When this many plants of the group stand within the area, no further one grows there.</param>
public sealed record PlantSpreadVo(ESpreadType SpreadType, float MinSpreadTime, float MaxSpreadTime, float PlantingsArea, int Density);

public interface IPlantsParametersDatabase
{
    PlantParametersVo[] Plants { get; }
    PlantParametersVo Get(EObjectType type);
}

public interface IPlantsSpreadDatabase
{
    PlantSpreadVo Get(ESpreadType type);
}

public sealed record PlantTable(PlantParametersVo[] Plants, PlantSpreadVo[] Spreads)
    : IPlantsParametersDatabase, IPlantsSpreadDatabase, ITable
{
    public PlantParametersVo Get(EObjectType type) => Plants[(int)type - ConstantValues.PLANT_OBJECTS_SHIFT];

    public PlantSpreadVo Get(ESpreadType type) => Array.Find(Spreads, s => s.SpreadType == type)
        ?? throw new KeyNotFoundException($"[PlantsSpreadDatabase] No spread setting for {type}");

    public void Check(TableCheck check)
    {
        check.Rows(Plants, plant => plant.Type, check.Objects.GetPlants());
        foreach (var plant in Plants)
        {
            check.That(plant.Looks.Length == plant.MaxLevel + 1, $"{plant.Type}.looks",
                $"must have {plant.MaxLevel + 1}, one for each level up to maxLevel");
            foreach (string look in plant.Looks) check.Sprite(look, $"{plant.Type}.looks");
            check.That(Spreads.Any(s => s.SpreadType == plant.SpreadType), $"{plant.Type}.spreadType",
                $"there is no row for {plant.SpreadType} in spreads: add one");
        }
    }
}
