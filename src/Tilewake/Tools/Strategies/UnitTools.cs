namespace Tilewake.Tools;

/// <summary>Puts one unit where it can live.</summary>
public abstract class AUnitToolStrategy(EToolType type, EObjectType unitType, int level, IMap map, IUnitService units,
    IAllowForMovingService moving, IParticleEffectService particles,
    IRandomProvider random) : IUseToolStrategy
{
    public EToolType Type => type;

    protected virtual void OnSpawn(GameEntity unit) { }

    public void Use(Vector2 worldPoint)
    {
        var point = Vector2.Clamp(worldPoint, map.Rect.position, map.Rect.position + map.Rect.size);
        if (moving.CanMove(unitType, point.ToVector2Short())) units.Spawn(unitType, point, level, OnSpawn);
        else particles.Play(EParticleEffectType.Prohibited, point + new Vector2(random.Value / 2, 0));
    }

    public void Stop() { }
}

public sealed class PigToolStrategy(IMap map, IUnitService units, IAllowForMovingService moving, IParticleEffectService particles,
    IRandomProvider random)
    : AUnitToolStrategy(EToolType.Pig, EObjectType.Pig, 0, map, units, moving, particles, random);

public sealed class ChickenToolStrategy(IMap map, IUnitService units, IAllowForMovingService moving, IParticleEffectService particles,
    IRandomProvider random)
    : AUnitToolStrategy(EToolType.Chicken, EObjectType.Chicken, 0, map, units, moving, particles, random);

public sealed class SheepToolStrategy(IMap map, IUnitService units, IAllowForMovingService moving, IParticleEffectService particles,
    IRandomProvider random)
    : AUnitToolStrategy(EToolType.Sheep, EObjectType.Sheep, 0, map, units, moving, particles, random);

public sealed class WolfToolStrategy(IMap map, IUnitService units, IAllowForMovingService moving, IParticleEffectService particles,
    IRandomProvider random)
    : AUnitToolStrategy(EToolType.Wolf, EObjectType.Wolf, 0, map, units, moving, particles, random);

public sealed class BearToolStrategy(IMap map, IUnitService units, IAllowForMovingService moving, IParticleEffectService particles,
    IRandomProvider random)
    : AUnitToolStrategy(EToolType.Bear, EObjectType.Bear, 0, map, units, moving, particles, random);

/// <summary>Whoever is put down near a settlement joins it; farther away he founds his own.</summary>
public sealed class HumanToolStrategy(IMap map, IUnitService units, IAllowForMovingService moving, IParticleEffectService particles,
    IRandomProvider random, ISettlementService settlements)
    : AUnitToolStrategy(EToolType.Human, EObjectType.Human, 0, map, units, moving, particles, random)
{
    protected override void OnSpawn(GameEntity unit)
    {
        if (!settlements.TryAddUnitToNearestSettlement(unit, unit.position.Value.ToVector2Short()))
            unit.ReplaceSettlement(settlements.Create(unit.uid.Value).uid.Value);
    }
}

public sealed class ZombieHouseToolStrategy(TileToolServices services, IBuildingPlacementService placement) : IUseToolStrategy
{
    public EToolType Type => EToolType.ZombieHouse;

    public void Use(Vector2 worldPoint)
    {
        var house = placement.TryCreateBuilding(EObjectType.ZombieHouse, worldPoint.RoundVector2Short(), isCompleted: true, level: 0);
        if (house is not null) services.Sounds.Play(AudioPack.COLLAPSE, worldPoint);
    }

    public void Stop() { }
}

public sealed class ZombieToolStrategy(IMap map, IUnitService units, IAllowForMovingService moving, IParticleEffectService particles,
    IRandomProvider random)
    : AUnitToolStrategy(EToolType.Zombie, EObjectType.Zombie, 0, map, units, moving, particles, random);

public sealed class AncientCockroachToolStrategy(IMap map, IUnitService units, IAllowForMovingService moving,
    IParticleEffectService particles, IRandomProvider random)
    : AUnitToolStrategy(EToolType.AncientCockroach, EObjectType.AncientCockroach, 0, map, units, moving, particles, random);

public sealed class AcidSlimeToolStrategy(IMap map, IUnitService units, IAllowForMovingService moving, IParticleEffectService particles,
    IRandomProvider random)
    : AUnitToolStrategy(EToolType.AcidSlime, EObjectType.AcidSlime, 2, map, units, moving, particles, random);

public sealed class HealingToolStrategy(TileToolServices services, IHealthService health, HeadSigns signs)
    : AUnitBrushToolStrategy(EToolType.Healing, services)
{
    protected override void ProcessUnit(GameEntity unit)
    {
        health.Set(unit, unit.maxHealth.Value);
        Services.Effects.RemoveEffect(unit.uid.Value, EEffectType.Plague);
        Services.Effects.RemoveEffect(unit.uid.Value, EEffectType.Madness);
        signs.Show("heal", unit);
    }
}

/// <summary>Gives one effect in the place of its opposite.</summary>
public abstract class AEffectToolStrategy(EToolType type, EEffectType effect, EEffectType opposite, TileToolServices services)
    : AUnitBrushToolStrategy(type, services)
{
    protected override void ProcessUnit(GameEntity unit)
    {
        Services.Effects.RemoveEffect(unit.uid.Value, opposite);
        Services.Effects.AddEffect(unit.uid.Value, effect);
    }
}

public sealed class BlessingToolStrategy(TileToolServices services)
    : AEffectToolStrategy(EToolType.Blessing, EEffectType.Blessing, EEffectType.Cursing, services);

public sealed class CursingToolStrategy(TileToolServices services)
    : AEffectToolStrategy(EToolType.Cursing, EEffectType.Cursing, EEffectType.Blessing, services);

public sealed class AcceleratingToolStrategy(TileToolServices services)
    : AEffectToolStrategy(EToolType.Accelerating, EEffectType.Accelerating, EEffectType.Decelerating, services);

public sealed class DeceleratingToolStrategy(TileToolServices services)
    : AEffectToolStrategy(EToolType.Decelerating, EEffectType.Decelerating, EEffectType.Accelerating, services);

public sealed class MadnessToolStrategy(TileToolServices services)
    : AEffectToolStrategy(EToolType.Madness, EEffectType.Madness, EEffectType.None, services);

/// <summary>Turns people into zombies where they stand.</summary>
public sealed class ZombieVirusToolStrategy(TileToolServices services, IUnitService units)
    : AUnitBrushToolStrategy(EToolType.ZombieVirus, services)
{
    protected override void ProcessUnit(GameEntity unit)
    {
        if (unit.unitType.Value != EUnitType.Humanoid) return;
        units.Spawn(EObjectType.Zombie, unit.position.Value, 0);
        (unit.isDead, unit.isDestroyed) = (true, true);
    }
}
