/*
 * Carries a building through its levels and gives it its looks. InitializeBuilding sets progress,
 * level, sprite, brain and combat values for a new, loaded or upgraded building; CompleteBuilding
 * adds the effect and, where due, the brain once the work is done; UpgradeBuilding takes the old
 * effect away and starts a site of the next level. Sprites are chosen from level and progress, so
 * both must be set before SetSprite is called.
 */
namespace Tilewake.Settlements;

public sealed class BuildingService(IBuildingUpgradeDatabase upgrades, IBuildingParametersDatabase parameters,
    IBuildingSpriteService sprites, IEffectService effects, IAvailableBuildingManager available, IActionInitializeService actions,
    ICombatService combat) : IBuildingService
{
    public bool CanUpgrade(GameEntity building)
    {
        var (type, next) = (building.objectType.Value, building.level.Index + 1);
        return building.IsProgressComplete() && parameters.HasLevel(type, next) && available.IsUpgradeAvailable(type, next);
    }

    public bool IsUnique(EObjectType type) => upgrades.IsUnique(type);

    public void CompleteBuilding(GameEntity building)
    {
        sprites.SetSprite(building);
        var effect = parameters.GetBuildingLevel(building.objectType.Value, building.level.Index).EffectType;
        // A loaded building has it already
        if (!effects.HasEffect(building.uid.Value, effect)) effects.AddEffect(building.uid.Value, effect);
        // A building that was made complete may have its brain from InitializeBuilding already;
        // one that was a site gets it here.
        if (!building.hasBrain && parameters.Get(building.objectType.Value).HasBrain) actions.InitializeDefaultBrain(building);
    }

    public void InitializeBuilding(GameEntity building, int level, bool isCompleted)
    {
        var row = parameters.Get(building.objectType.Value);
        // A loaded building keeps its saved progress. Any other starts with 0 when complete, or
        // with the whole work of its level.
        if (!building.isLoaded) building.ReplaceProgress(isCompleted ? 0 : row.Levels[level].BuildingConstructionWork);
        building.ReplaceLevel(level);
        (building.isTileCover, building.isUpgradable) = (row.IsTileCover, parameters.HasLevel(row.Type, level + 1));
        sprites.SetSprite(building);
        // Nobody keeps watch on a few poles
        if (row.HasBrain && building.IsProgressComplete()) actions.InitializeDefaultBrain(building);
        combat.InitializeCombatParameters(building);
        // Last, or the saved health would be lost
        building.isLoaded = false;
    }

    public void UpgradeBuilding(GameEntity building)
    {
        int level = building.level.Index;
        // The effect is looked up by level, so it must go before the level rises. CompleteBuilding
        // adds the new one, and until then the building has none from its level.
        effects.RemoveEffect(building.uid.Value, parameters.GetBuildingLevel(building.objectType.Value, level).EffectType);
        // The stored index was cut to the variants of the old level. Uid 7 gave 1 of three; with
        // the index gone, a level with four variants gives 3.
        if (building.hasSpriteIndex) building.RemoveSpriteIndex();
        InitializeBuilding(building, level + 1, isCompleted: false);
    }
}

public interface IBuildingSpriteService
{
    void SetSprite(GameEntity building);
}

/// <summary>Each building keeps its looks: of the variants of a level its uid chooses one, which is the same after loading.</summary>
public sealed class BuildingSpriteService(Assets assets, IBuildingParametersDatabase parameters, IBuildingTileService tiles)
    : IBuildingSpriteService
{
    readonly Dictionary<(EObjectType, int Level, bool IsSite), Loom.Drawing.Sprite[]> looks = [];

    public void SetSprite(GameEntity building)
    {
        if (building.objectType.Value.IsBuildingTile())
        {
            tiles.UpdateTileSprite(building);
            return;
        }
        var variants = Find(building.objectType.Value, building.level.Index, !building.IsProgressComplete());
        int index = building.hasSpriteIndex ? building.spriteIndex.Value : (int)building.uid.Value;
        // Taken as unsigned, because the remainder of a negative number would be negative and no
        // index: -1 of four variants gives 3. There must be at least one variant.
        index = (int)((uint)index % (uint)variants.Length);
        building.ReplaceSpriteIndex(index);
        building.ReplaceSprite(variants[index]);
    }

    Loom.Drawing.Sprite[] Find(EObjectType type, int level, bool isSite)
    {
        if (looks.TryGetValue((type, level, isSite), out var found)) return found;
        string name = $"{parameters.Get(type).Look}/{level}", site = name + "/site";
        // A site without pictures of its own shows the finished look. The result is kept for each
        // type, level and state, so the name is resolved once.
        return looks[(type, level, isSite)] = assets.World.Variants(isSite && assets.World.Has(site + "/0") ? site : name);
    }
}

public sealed class ConfigureBuildingEntityStrategy : IConfigureObjectParameters
{
    public bool CanConfigure(GameEntity entity) => entity.isBuilding;

    public void ConfigureEntity(GameEntity entity)
    {
        if (!entity.hasLevel) entity.AddLevel(0);
    }
}
