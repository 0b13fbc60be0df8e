using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>
/// Where units are shown at their work. In the simulation they stop up to a tile away from it, from where a tool would only hit air.
/// </summary>
public sealed class WorkPlaces(GameContext game, IMap map, BuilderPlaces sites)
{
    /// <summary>How far from their work units are shown, in tiles. Their tools reach so far.</summary>
    public const float Arm = 0.65f;

    /// <param name="isFlipped">Whether the unit looks to the left now.</param>
    /// <returns>
    /// How far from its position the unit is shown, and where it looks: to the left if that is negative. Null if it works where it stands.
    /// </returns>
    public (Vector2 Way, float Side)? Find(GameEntity unit, bool isFlipped)
    {
        if (unit is { hasPlanedBuilding: true, hasTask: true, task.Value: ETaskType.PlaceFoundation })
        {
            var plan = unit.planedBuilding;
            return AtSite(unit, plan.BuildingType, plan.Level, plan.Position);
        }
        if (!unit.hasTarget) return null;
        if (unit.target.TargetType == ETargetType.Tile)
        {
            // Animals graze where they stand
            if (unit.unitType.Value != EUnitType.Humanoid) return null;
            return map.GetEntityWithUid(unit.target.Uid) is { IsEmpty: false } tile
                ? Beside(tile.tilePosition - unit.position.Value, isFlipped) : null;
        }
        if (game.GetEntityWithUid(unit.target.Uid) is not { hasPosition: true } work) return null;
        if (work.isBuilding) return AtSite(unit, work);
        return Beside(UnitView.PlaceOf(work) - unit.position.Value + (work.isPlant ? PlantSprites.Place(work) : default), isFlipped);
    }

    public (Vector2 Way, float Side) AtSite(GameEntity unit, GameEntity site) =>
        AtSite(unit, site.objectType.Value, site.level.Index, site.position.Value);

    (Vector2 Way, float Side) AtSite(GameEntity unit, EObjectType type, int level, Vector2 site)
    {
        var (place, isLeft) = sites.Find(unit, type, level, site);
        return (place - unit.position.Value, isLeft ? -1 : 1);
    }

    static (Vector2 Way, float Side) Beside(Vector2 work, bool isFlipped)
    {
        float side = work.X != 0 ? work.X : isFlipped ? -1 : 1;
        // A little to the south, or the wheat would hide the settler who cuts it
        return (work + new Vector2(side < 0 ? Arm : -Arm, -0.1f), side);
    }
}
