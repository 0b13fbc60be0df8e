using Tilewake.World;

namespace Tilewake.Living;

public enum EDamageStrategy { Lava, Arrow }

/// <summary>Damage that is done later, when something lands.</summary>
public interface IDamage
{
    EDamageStrategy Strategy { get; }
}

/// <param name="Completable">Completes when the arrow lands.</param>
public readonly record struct ArrowDamage(GameEntity AttackerEntity, ICompletable Completable, Vector2Short EndPoint) : IDamage
{
    public EDamageStrategy Strategy => EDamageStrategy.Arrow;
}

public readonly record struct LavaDamage(ICompletable Completable, Vector2Short EndPoint) : IDamage
{
    public EDamageStrategy Strategy => EDamageStrategy.Lava;
}

public interface IDamageApplyService
{
    void Apply(IDamage damage);
}

public interface IDamageStrategy
{
    EDamageStrategy Strategy { get; }
    void Apply(IDamage damage);
}

public sealed class DamageApplyService(IEnumerable<IDamageStrategy> strategies) : IDamageApplyService
{
    readonly Dictionary<EDamageStrategy, IDamageStrategy> strategies = strategies.ToDictionary(s => s.Strategy);

    public void Apply(IDamage damage) => strategies[damage.Strategy].Apply(damage);
}

public abstract class ADamageStrategy<T>(EDamageStrategy strategy) : IDamageStrategy where T : IDamage
{
    public EDamageStrategy Strategy => strategy;
    public void Apply(IDamage damage) => InternalApply((T)damage);
    protected abstract void InternalApply(T damage);
}

/// <summary>
/// When the arrow lands, it hits the first living unit or building on the tile that is not of the archer's settlement, or his target: a
/// mad archer aims at his own people. The damage is the one that the archer had when he shot.
/// </summary>
public sealed class ArrowDamageStrategy(IObjectsOnMapService objects, IDamageService damages)
    : ADamageStrategy<ArrowDamage>(EDamageStrategy.Arrow)
{
    protected override void InternalApply(ArrowDamage damage)
    {
        var attacker = damage.AttackerEntity;
        var tile = damage.EndPoint;
        Uid settlement = attacker.hasSettlement ? attacker.settlement.Uid : Uid.Empty;
        Uid target = attacker.hasTarget ? attacker.target.Uid : Uid.Empty;
        int value = attacker.damage.Value;
        damage.Completable.Subscribe(() =>
        {
            using var here = ListPool<GameEntity>.Instance.Obtain();
            objects.Get(tile, here.List);
            damages.Damage(here.List.Find(e => (e.isUnit || e.isBuilding) && !e.isDead
                && (!e.hasSettlement || e.settlement.Uid != settlement || e.uid.Value == target)), value);
        });
    }
}

/// <summary>Leaves a cross of lava.</summary>
public sealed class LavaDamageStrategy(IMapEntityHolder tiles, IMapService map) : ADamageStrategy<LavaDamage>(EDamageStrategy.Lava)
{
    static readonly Vector2Short[] form = [Vector2Short.down, Vector2Short.left, Vector2Short.up, Vector2Short.right, Vector2Short.zero];

    protected override void InternalApply(LavaDamage damage) => damage.Completable.Subscribe(() =>
    {
        foreach (var offset in form)
            if (tiles.GetEntityOrEmpty(damage.EndPoint + offset) is { IsEmpty: false } tile) map.UpdateTileType(tile, ETileType.YellowLava);
    });
}
