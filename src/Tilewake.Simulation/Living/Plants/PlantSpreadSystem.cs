using Tilewake.Frame;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Living;

/// <summary>
/// Lets each group of plants spread to a random tile now and then, trees only where <see cref="Woods"/> has a place for one. Nothing grows
/// where a settler clears the ground for a building: on a small island, or where all else is overgrown, he might never be done. Nor does
/// anything grow over a unit that the tutorial holds: it can't step out from behind a tree.
/// </summary>
public sealed class PlantSpreadSystem(GameContext game, IMap map, IPlantService plants, Woods woods, IBuildingPlacementService buildings,
    IRandomProvider random, ITimeProvider timeProvider, IEnumerable<ISpreadStrategy> strategies)
    : IInitializeSystem, IExecuteSystem
{
    const int MaxIterations = 20;
    const float Clearing = 3;

    readonly Group<GameEntity> builders = game.GetGroup(GameMatcher.AllOf(GameMatcher.PlanedBuilding, GameMatcher.Action));
    readonly Group<GameEntity> held = game.GetGroup(GameMatcher.AllOf(GameMatcher.Safe, GameMatcher.Position));
    readonly ISpreadStrategy[] strategies = [.. strategies];
    readonly float[] nextTimes = new float[strategies.Count()];

    public void Initialize()
    {
        for (int i = 0; i < nextTimes.Length; i++) nextTimes[i] = timeProvider.Time + strategies[i].Interruption;
    }

    public void Execute()
    {
        float now = timeProvider.Time;
        for (int round = 0; round < MaxIterations; round++)
            for (int i = 0; i < nextTimes.Length; i++)
            {
                if (nextTimes[i] > now) continue;
                var position = new Vector2Short(random.Range(map.RectPoints.width), random.Range(map.RectPoints.height));
                if (MayGrow(strategies[i], position) && !IsBuildingSite(position) && !HidesHeld(position)
                    && plants.TryExecuteStrategy(strategies[i], position, out _))
                    nextTimes[i] = now + strategies[i].Interruption;
            }
    }

    bool MayGrow(ISpreadStrategy strategy, Vector2Short tile) =>
        strategy.SpreadType is not (ESpreadType.Tree or ESpreadType.Snow) || woods.HasPlace(tile);

    bool IsBuildingSite(Vector2Short tile)
    {
        foreach (var builder in builders)
        {
            if (builder.action.Value != EActionType.FoundationPlacement) continue;
            var plan = builder.planedBuilding;
            if (buildings.GetRect(plan.Position, plan.BuildingType, plan.Level).Contains(tile)) return true;
        }
        return false;
    }

    bool HidesHeld(Vector2Short tile)
    {
        foreach (var unit in held)
            if (Vector2.Distance(unit.position.Value, tile) < Clearing) return true;
        return false;
    }
}
