/*
 * Holds the tools that create units and those that change units already on the map. The creating
 * tools share AUnitToolStrategy.Use, which spawns one unit or shows a prohibition effect, and
 * differ only in their types, level and OnSpawn. The zombie house goes through building placement
 * instead. The healing, effect and virus tools build on AUnitBrushToolStrategy and supply only
 * ProcessUnit, the change made to one unit. UseToolSystem reaches them all through ToolStrategies,
 * by their Type.
 */
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Outside;
using Tilewake.Presentation;
using Tilewake.Settlements;
using Tilewake.World;

namespace Tilewake.Tools;

/// <summary>The services that all tools for new units use.</summary>
public sealed record UnitToolServices(IMap Map, IUnitService Units, IAllowForMovingService Moving, IParticleEffectService Particles,
    IRandomProvider Random);

/// <summary>Puts one unit where it can live.</summary>
public abstract class AUnitToolStrategy(EToolType type, EObjectType unitType, UnitToolServices services, int level = 0) : IUseToolStrategy
{
    public EToolType Type => type;

    /// <summary>
    /// Handed to Spawn as a callback, so a subclass can finish the new unit without repeating the
    /// checks in Use.
    /// </summary>
    protected virtual void OnSpawn(GameEntity unit) { }

    public void Use(Vector2 worldPoint)
    {
        // A touch beyond the map acts on the nearest point of its border: if the map starts at (0,
        // 0), a touch at (-3, 20) becomes (0, 20).
        var point = Vector2.Clamp(worldPoint, services.Map.Rect.position, services.Map.Rect.position + services.Map.Rect.size);
        // The tile decides whether this kind of unit may stand here, but the unit spawns at the
        // exact point within it. On refusal nothing is created, and the effect is shifted along x
        // by half a random value, so repeated refusals don't all have to appear on the same spot.
        if (services.Moving.CanMove(unitType, point.ToVector2Short())) services.Units.Spawn(unitType, point, level, OnSpawn);
        else services.Particles.Play(EParticleEffectType.Prohibited, point + new Vector2(services.Random.Value / 2, 0));
    }

    /// <summary>
    /// One call of Use does all the work, so there is nothing to end when the press is over.
    /// </summary>
    public void Stop() { }
}

public sealed class PigToolStrategy(UnitToolServices services)
    : AUnitToolStrategy(EToolType.Pig, EObjectType.Pig, services);

public sealed class ChickenToolStrategy(UnitToolServices services)
    : AUnitToolStrategy(EToolType.Chicken, EObjectType.Chicken, services);

public sealed class SheepToolStrategy(UnitToolServices services)
    : AUnitToolStrategy(EToolType.Sheep, EObjectType.Sheep, services);

public sealed class WolfToolStrategy(UnitToolServices services)
    : AUnitToolStrategy(EToolType.Wolf, EObjectType.Wolf, services);

public sealed class BearToolStrategy(UnitToolServices services)
    : AUnitToolStrategy(EToolType.Bear, EObjectType.Bear, services);

/// <summary>A new human joins the nearest settlement; if none is near enough, he founds one.</summary>
public sealed class HumanToolStrategy(UnitToolServices services, ISettlementService settlements)
    : AUnitToolStrategy(EToolType.Human, EObjectType.Human, services)
{
    protected override void OnSpawn(GameEntity unit)
    {
        // Create runs only after joining has failed, otherwise each human would get a settlement
        // of his own. It takes the unit's uid and returns the settlement, whose uid is then
        // written to the unit. When joining succeeds, nothing more is set here.
        if (!settlements.TryAddUnitToNearestSettlement(unit, unit.position.Value.ToVector2Short()))
            unit.ReplaceSettlement(settlements.Create(unit.uid.Value).uid.Value);
    }
}

public sealed class ZombieHouseToolStrategy(IBuildingPlacementService placement, IWorldAudioEngine sounds) : IUseToolStrategy
{
    public EToolType Type => EToolType.ZombieHouse;

    public void Use(Vector2 worldPoint)
    {
        // The point is rounded to a tile but not clamped to the map as in AUnitToolStrategy, so it
        // is up to the placement service to accept or refuse it. The house is requested as
        // completed, without a construction phase.
        var house = placement.TryCreateBuilding(EObjectType.ZombieHouse, worldPoint.RoundVector2Short(), isCompleted: true, level: 0);
        // Null means that no house was created, and then the tool stays silent.
        if (house is not null) sounds.Play(AudioPack.COLLAPSE, worldPoint);
    }

    public void Stop() { }
}

public sealed class ZombieToolStrategy(UnitToolServices services)
    : AUnitToolStrategy(EToolType.Zombie, EObjectType.Zombie, services);

public sealed class AncientCockroachToolStrategy(UnitToolServices services)
    : AUnitToolStrategy(EToolType.AncientCockroach, EObjectType.AncientCockroach, services);

/// <summary>
/// Slimes spawn at level 2, while the other unit tools here keep the default level 0.
/// </summary>
public sealed class AcidSlimeToolStrategy(UnitToolServices services)
    : AUnitToolStrategy(EToolType.AcidSlime, EObjectType.AcidSlime, services, level: 2);

public sealed class HealingToolStrategy(TileToolServices services, IHealthService health, IEffectService effects, HeadSigns signs)
    : AUnitBrushToolStrategy(EToolType.Healing, services)
{
    /// <summary>
    /// Health is set to the unit's own maximum, not raised by an amount. Only Plague and Madness
    /// are removed by name; Cursing and Decelerating, for example, are left to their opposite
    /// tools.
    /// </summary>
    protected override void ProcessUnit(GameEntity unit)
    {
        health.Set(unit, unit.maxHealth.Value);
        effects.RemoveEffect(unit.uid.Value, EEffectType.Plague);
        effects.RemoveEffect(unit.uid.Value, EEffectType.Madness);
        signs.Show("sign-heal", unit);
    }
}

/// <summary>Gives units an effect and removes the opposite one.</summary>
public abstract class AEffectToolStrategy(EToolType type, EEffectType effect, EEffectType opposite, TileToolServices services,
    IEffectService effects)
    : AUnitBrushToolStrategy(type, services)
{
    protected override void ProcessUnit(GameEntity unit)
    {
        // Taking the opposite away first keeps the pair from being active together: blessing a
        // cursed unit ends Cursing, then adds Blessing.
        effects.RemoveEffect(unit.uid.Value, opposite);
        effects.AddEffect(unit.uid.Value, effect);
    }
}

public sealed class BlessingToolStrategy(TileToolServices services, IEffectService effects)
    : AEffectToolStrategy(EToolType.Blessing, EEffectType.Blessing, EEffectType.Cursing, services, effects);

public sealed class CursingToolStrategy(TileToolServices services, IEffectService effects)
    : AEffectToolStrategy(EToolType.Cursing, EEffectType.Cursing, EEffectType.Blessing, services, effects);

public sealed class AcceleratingToolStrategy(TileToolServices services, IEffectService effects)
    : AEffectToolStrategy(EToolType.Accelerating, EEffectType.Accelerating, EEffectType.Decelerating, services, effects);

public sealed class DeceleratingToolStrategy(TileToolServices services, IEffectService effects)
    : AEffectToolStrategy(EToolType.Decelerating, EEffectType.Decelerating, EEffectType.Accelerating, services, effects);

/// <summary>
/// Madness has no opposite, so None is passed and no other effect is named for removal.
/// HealingToolStrategy is what takes Madness away again.
/// </summary>
public sealed class MadnessToolStrategy(TileToolServices services, IEffectService effects)
    : AEffectToolStrategy(EToolType.Madness, EEffectType.Madness, EEffectType.None, services, effects);

/// <summary>Turns people into zombies where they stand.</summary>
public sealed class ZombieVirusToolStrategy(TileToolServices services, IUnitService units)
    : AUnitBrushToolStrategy(EToolType.ZombieVirus, services)
{
    protected override void ProcessUnit(GameEntity unit)
    {
        // Units of other types under the brush, such as animals, stay as they are.
        if (unit.unitType.Value != EUnitType.Humanoid) return;
        units.Spawn(EObjectType.Zombie, unit.position.Value, 0);
        // The human isn't converted but replaced: the zombie is a new unit at level 0 that takes
        // over only his position. Without these flags both would remain. isDead also makes
        // searches such as FirstHuman.Find pass him over.
        unit.isDead = true;
        unit.isDestroyed = true;
    }
}
