/*
 * Takes a building through its levels: setup, completion and upgrade. Progress is the work that is
 * left, so 0 means finished. InitializeBuilding sets it, BuildingCompletedSystem calls
 * CompleteBuilding once it reaches 0, and UpgradeBuilding starts again with the work of the next
 * level.
 */
using Tilewake.Living;
using Tilewake.Outside;

namespace Tilewake.Settlements;

public sealed class BuildingService(IBuildingUpgradeDatabase upgrades, IBuildingParametersDatabase parameters,
    IBuildingSpriteService sprites, IEffectService effects, IAvailableBuildingManager available, IActionInitializeService actions,
    ICombatService combat) : IBuildingService
{
    /// <summary>
    /// Levels count from 0: with two levels, a building at level 1 asks for level 2, which HasLevel
    /// refuses.
    /// </summary>
    public bool CanUpgrade(GameEntity building)
    {
        var type = building.objectType.Value;
        int next = building.level.Index + 1;
        return building.IsProgressComplete() && parameters.HasLevel(type, next) && available.IsUpgradeAvailable(type, next);
    }

    public bool IsUnique(EObjectType type) => upgrades.IsUnique(type);

    public void CompleteBuilding(GameEntity building)
    {
        sprites.SetSprite(building);
        var uid = building.uid.Value;
        var type = building.objectType.Value;
        var effect = parameters.GetBuildingLevel(type, building.level.Index).EffectType;
        // A loaded building may have this effect already, or another one that its level had when the world was saved
        foreach (var level in parameters.Get(type).Levels)
            if (level.EffectType != effect) effects.RemoveEffect(uid, level.EffectType);
        // Completion can meet an effect that is already there, and this check keeps it from being
        // added twice.
        if (!effects.HasEffect(uid, effect)) effects.AddEffect(uid, effect);
        if (!building.hasBrain && parameters.Get(building.objectType.Value).HasBrain) actions.InitializeDefaultBrain(building);
    }

    public void InitializeBuilding(GameEntity building, int level, bool isCompleted)
    {
        var row = parameters.Get(building.objectType.Value);
        // Progress comes before the brain check below, which reads it through IsProgressComplete.
        if (!building.isLoaded) building.ReplaceProgress(isCompleted ? 0 : row.Levels[level].BuildingConstructionWork);
        building.ReplaceLevel(level);
        building.isTileCover = row.IsTileCover;
        building.isRock = row.IsRock;
        building.isUpgradable = parameters.HasLevel(row.Type, level + 1);
        sprites.SetSprite(building);
        // Only finished buildings get a brain
        if (row.HasBrain && building.IsProgressComplete()) actions.InitializeDefaultBrain(building);
        combat.InitializeCombatParameters(building);
        // Cleared last: while isLoaded is set, the steps above keep the saved progress and health
        building.isLoaded = false;
    }

    public void UpgradeBuilding(GameEntity building)
    {
        int level = building.level.Index;
        // The old effect must go while the level still names it; until the work is done the
        // building has no level effect.
        effects.RemoveEffect(building.uid.Value, parameters.GetBuildingLevel(building.objectType.Value, level).EffectType);
        if (building.hasSpriteIndex) building.RemoveSpriteIndex();
        // As isLoaded was cleared by the first setup, the progress is really replaced here and the
        // building is unfinished again.
        InitializeBuilding(building, level + 1, isCompleted: false);
    }
}

public sealed class ConfigureBuildingEntityStrategy : IConfigureObjectParameters
{
    public bool CanConfigure(GameEntity entity) => entity.isBuilding;

    public void ConfigureEntity(GameEntity entity)
    {
        // Level 0 is only for entities without a level, so one that is already set stays.
        if (!entity.hasLevel) entity.AddLevel(0);
    }
}
