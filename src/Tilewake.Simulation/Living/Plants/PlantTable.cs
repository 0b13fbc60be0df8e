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

/// <summary>Where trees grow by themselves. Each share says how many of the tiles there have a tree.</summary>
/// <param name="Dense">The share with a tree deep in a wood.</param>
/// <param name="Edge">The share around a clearing.</param>
/// <param name="Open">The share in clearings and outside woods.</param>
/// <param name="Young">The part of all these trees that a new world begins with.</param>
/// <param name="Clearings">Tiles from the middle of one clearing to the next, on average.</param>
/// <param name="LeastClearing">Tiles from the middle of the smallest clearings to their edge.</param>
public sealed record WoodsVo(float Dense, float Edge, float Open, float Young, float Clearings, float LeastClearing, float MostClearing);

/// <summary>Trees that stand together.</summary>
/// <param name="Weight">How many groves have these trees, compared with others.</param>
public sealed record GroveVo(int Weight, string[] Looks);

/// <summary>
/// A plant as it is painted on the ground in the far view. Its number in <see cref="Loom.Drawing.TileLook.Cover"/> is its place in the
/// table, counted from 1.
/// </summary>
/// <param name="Sprite">The sprite of the near view that it is drawn from.</param>
/// <param name="Looks">All sprites that look like this in the far view.</param>
public sealed record FarPlantVo(string Sprite, string[] Looks);

public interface IPlantsParametersDatabase
{
    PlantParametersVo[] Plants { get; }
    PlantParametersVo Get(EObjectType type);
}

public interface IPlantsSpreadDatabase
{
    PlantSpreadVo Get(ESpreadType type);
}

public interface IWoodsDatabase
{
    WoodsVo Woods { get; }
    GroveVo[] Groves { get; }
}

public interface IFarPlantsDatabase
{
    FarPlantVo[] Far { get; }
}

public sealed record PlantTable(PlantParametersVo[] Plants, PlantSpreadVo[] Spreads, WoodsVo Woods, GroveVo[] Groves, FarPlantVo[] Far)
    : IPlantsParametersDatabase, IPlantsSpreadDatabase, IWoodsDatabase, IFarPlantsDatabase, ITable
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
            string[] stiff = [.. Variants(plant.Looks, check)
                .Where(look => !check.HasSprite(look + "/fall") && !check.HasSprite(look + "/thin"))];
            check.That(stiff.Length == 0, $"{plant.Type}.looks", $"there is no picture of {string.Join(", ", stiff)} falling: add it to "
                + "the list for Falling in tools/Artwork/World/NatureSprites.cs and run dotnet run --project tools/Artwork -- world");
            check.That(Spreads.Any(s => s.SpreadType == plant.SpreadType), $"{plant.Type}.spreadType",
                $"there is no row for {plant.SpreadType} in spreads: add one");
        }
        check.That(Woods.Open <= Woods.Edge && Woods.Edge <= Woods.Dense, "woods", "open must be the smallest share, dense the largest");
        check.That(Woods.Young > 0, "woods.young", "must be greater than 0");
        check.That(Woods.Clearings > 0, "woods.clearings", "must be greater than 0");
        check.That(Groves.Sum(grove => grove.Weight) > 0, "groves", "at least one must have a weight above 0");
        for (int i = 0; i < Groves.Length; i++)
        {
            check.That(Groves[i].Looks.Length > 0, $"groves[{i}].looks", "must name at least one sprite");
            foreach (string look in Groves[i].Looks) check.Sprite(look, $"groves[{i}].looks");
        }
        CheckFar(check);
    }

    static IEnumerable<string> Variants(IEnumerable<string> looks, TableCheck check) => looks.SelectMany(look => look.Contains('/') ? [look]
        : Enumerable.Range(0, int.MaxValue).Select(i => $"{look}/{i}").TakeWhile(check.HasSprite));

    void CheckFar(TableCheck check)
    {
        const int room = 15;
        // Wheat is left out: in the far view a field has a sprite of its own
        string[] near = [.. Plants.Where(plant => plant.Type != EObjectType.Wheat).SelectMany(plant => plant.Looks)
            .Concat(Groves.SelectMany(grove => grove.Looks))];
        // Looks without a sprite have been reported above
        if (!near.All(check.HasSprite)) return;
        check.That(Far.Length <= room, "far", $"there are {Far.Length} rows, but a tile can tell only {room} plants apart");
        foreach (string look in Far.SelectMany(plant => plant.Looks.Prepend(plant.Sprite))) check.Sprite(look, "far");
        string[] missing = [.. Variants(near, check).Except(Variants(Far.SelectMany(plant => plant.Looks), check))];
        check.That(missing.Length == 0, "far", $"from afar nobody sees {string.Join(", ", missing)}: add it to looks of a row, or add a "
            + "row and run dotnet run --project tools/Artwork -- ground");
    }
}
