namespace Tilewake.Entities;

public interface IActionLibrary
{
    IAction Get(EActionType type);

    /// <summary>The action with which workers get an item.</summary>
    IAction? GetForItemHarvest(EItemType item);

    bool IsHarvestingAction(EActionType type);
}

public interface IActionInitializeService
{
    /// <summary>Gives an entity a new brain with everything that its kind can do.</summary>
    void InitializeDefaultBrain(GameEntity entity);
}
