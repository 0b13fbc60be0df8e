using Loom.Signals;
using Tilewake.Frame;
using Tilewake.Living;
using Tilewake.Persistence;
using Tilewake.Presentation;

namespace Tilewake.Progression;

public enum EValueTypes { Energy }

/// <param name="Position">In units of the interface.</param>
public readonly record struct SignalShowPopUpValueText(EValueTypes ValueType, int Amount, Vector2 Position);

public static class DailyEnergyExtensions
{
    /// <param name="destroyAfter">The game time at which it vanishes.</param>
    public static DailyEnergyEntity CreateBubble(this DailyEnergyContext context, int energy, Uid ownerUid, float destroyAfter)
    {
        var bubble = context.CreateEntity();
        bubble.AddUid(UidGenerator.Next());
        bubble.AddAmount(energy);
        bubble.AddOwner(ownerUid);
        bubble.AddDestroyAfterTime(destroyAfter);
        bubble.isBubble = true;
        return bubble;
    }
}

/// <summary>If a world starts on a new day, the count of bubbles collected today goes back to 0.</summary>
public sealed class DailyEnergyInitializeSystem(DailyEnergyContext dailyEnergy, TutorialContext tutorial, IDailyEnergyState state,
    IDateTimeProvider dates) : IInitializeSystem
{
    public void Initialize()
    {
        dailyEnergy.isSpawnEnabled = !tutorial.isFirstStart;
        var today = dates.Today.ToUniversalTime();
        var last = state.CollectionDateTime;
        if (last.Ticks == today.Ticks) return;
        state.CollectionDateTime = today;
        // A stored day in the future comes from a clock that was wrong. It counts as today, so the count stays
        if (last.Ticks < today.Ticks) state.Collected.Value = 0;
    }
}

/// <summary>Now and then gives a bubble of energy to a unit that has none, until the limit of the day is reached.</summary>
public sealed class DailyEnergySpawnSystem(DailyEnergyContext dailyEnergy, IUnitUtils units, IDailyEnergyDatabase database,
    IDailyEnergyState state, ITechnologiesState technologies, Luck luck, ITimeProvider time) : IntervalExecuteSystem(time, float.MaxValue)
{
    readonly Group<DailyEnergyEntity> bubbles =
        dailyEnergy.GetGroup(DailyEnergyMatcher.AllOf(DailyEnergyMatcher.Bubble).NoneOf(DailyEnergyMatcher.Destroyed));

    DailyEnergySettings Settings => database.Get(technologies.Era.Value);

    public override void Initialize()
    {
        base.Initialize();
        DrawInterval();
    }

    void DrawInterval() => Interval = luck.Random.Range(Settings.MinSpawnTimeS, Settings.MaxSpawnTimeS);

    protected override void UpdateInterval()
    {
        if (!dailyEnergy.isSpawnEnabled) return;
        DrawInterval();
        if (bubbles.count < Settings.Limit - state.Collected.Value) Spawn();
    }

    void Spawn()
    {
        using var candidates = units.GetUnitsOnMap();
        var list = candidates.List;
        while (list.Count > 0)
        {
            int i = luck.Random.Range(list.Count);
            var uid = list[i].uid.Value;
            if (dailyEnergy.PeekEntitiesWithOwner(uid).Count == 0)
            {
                int energy = luck.Random.Range(Settings.MinEnergy, Settings.MaxEnergy);
                dailyEnergy.CreateBubble(energy, uid, time.Time + luck.Random.Range(Settings.MinDespawnTimeS, Settings.MaxDespawnTimeS));
                return;
            }
            list[i] = list[^1];
            list.RemoveAt(list.Count - 1);
        }
    }
}

/// <summary>Creates the views of bubbles.</summary>
public interface IDailyEnergyObjectViewFactory
{
    ILinkable Create();
}

public sealed class DailyEnergyInstantiateSystem(DailyEnergyContext dailyEnergy, IDailyEnergyObjectViewFactory factory)
    : ReactiveSystem<DailyEnergyEntity>(dailyEnergy, DailyEnergyMatcher.Owner)
{
    protected override bool Filter(DailyEnergyEntity entity) => entity is { hasOwner: true, hasLink: false, isDestroyed: false };

    protected override void Execute(DailyEnergyEntity entity)
    {
        var view = factory.Create();
        view.Link(entity, dailyEnergy);
        entity.AddLink(view);
    }
}

public sealed class DailyEnergyCollectSystem(DailyEnergyContext dailyEnergy, IDailyEnergyState state, IBalanceState balance,
    IMainAudioEngine audio, SignalBus signalBus) : ReactiveSystem<DailyEnergyEntity>(dailyEnergy, DailyEnergyMatcher.Collected)
{
    protected override bool Filter(DailyEnergyEntity entity) => entity is { isCollected: true, hasAmount: true, isDestroyed: false };

    protected override void Execute(DailyEnergyEntity entity)
    {
        entity.isDestroyed = true;
        // The energy is saved before the count: if the game is killed between them, nothing is lost
        balance.Energy.Value += entity.amount.Value;
        state.Collected.Value++;
        audio.Event(AudioEvent.OneShot(AudioPack.BUBBLE_BURST));
        var place = entity.hasPosition ? entity.position.Value : default;
        signalBus.Fire(new SignalShowPopUpValueText(EValueTypes.Energy, entity.amount.Value, place));
    }
}

/// <summary>Keeps each bubble over its owner, or at the edge of the screen while the owner is out of view.</summary>
public sealed class DailyEnergyMoveSystem(DailyEnergyContext dailyEnergy, IUnitUtils units, IDailyEnergyService service) : ILateSystem
{
    readonly Group<DailyEnergyEntity> owned = dailyEnergy.GetGroup(DailyEnergyMatcher.Owner);

    public void Late()
    {
        foreach (var bubble in owned)
        {
            if (!units.GetAliveEntity(bubble.owner.Uid, out var owner))
            {
                bubble.isDestroyed = true;
                continue;
            }
            var point = service.GetMarkerScreenPosition(owner.position.Value);
            bubble.isScreenOverlay = service.IsScreenOverlayPoint(point);
            point = service.ClampScreenPoint(point);
            bubble.ReplacePosition(point);
            if (!bubble.hasDailyEnergyPositionListener) continue;
            // Calls the view directly, so that it moves in this frame and not in the next
            foreach (var listener in bubble.dailyEnergyPositionListener.value) listener.OnPosition(bubble, point);
        }
    }
}

public sealed class DailyEnergyEntityCleanupSystem(DailyEnergyContext dailyEnergy) : ICleanupSystem, IDisposeSystem
{
    readonly Group<DailyEnergyEntity>
        destroyed = dailyEnergy.GetGroup(DailyEnergyMatcher.Destroyed),
        linked = dailyEnergy.GetGroup(DailyEnergyMatcher.Link);

    public void Cleanup()
    {
        if (destroyed.count == 0) return;
        using var gone = ListPool<DailyEnergyEntity>.Instance.Obtain();
        destroyed.GetEntities(gone.List);
        foreach (var entity in gone.List)
        {
            if (entity.hasLink) entity.link.Value.Unlink();
            dailyEnergy.DestroyEntity(entity);
        }
    }

    /// <summary>Removes all views when the world ends.</summary>
    public void Dispose()
    {
        foreach (var entity in linked) entity.link.Value.Unlink();
    }
}
