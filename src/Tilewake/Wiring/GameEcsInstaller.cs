using Autofac;
using Tilewake.Frame;

namespace Tilewake.Wiring;

/// <summary>Binds the eight contexts, every system in its order, the change events, and last the main loop that runs them.</summary>
/// <param name="isDebug">Whether the systems for developers run too.</param>
/// <param name="isAlone">Whether only the simulation runs.</param>
public sealed class GameEcsInstaller(bool isDebug, bool isAlone = false) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // Entities are counted from the start again. Their numbers decide in which frame a unit thinks, so without this the same seed would
        // give another world
        var contexts = Contexts.sharedInstance;
        contexts.Reset();
        UidGenerator.Clear();
        foreach (var context in (IContext[])
        [
            contexts.game, contexts.dailyEnergy, contexts.input, contexts.effect, contexts.item, contexts.settlement, contexts.world,
            contexts.tutorial,
        ])
            builder.RegisterInstance(context).As(context.GetType()).As<IContext>().ExternallyOwned();

        EcsGameSystems.Install(builder, isDebug, isAlone);
        foreach (var events in (Func<Feature>[])
        [
            () => new InputEventSystems(contexts), () => new SettlementEventSystems(contexts),
            () => new GameEventSystems(contexts), () => new DailyEnergyEventSystems(contexts),
            () => new ItemEventSystems(contexts), () => new EffectEventSystems(contexts),
            () => new WorldEventSystems(contexts), () => new TutorialEventSystems(contexts),
        ]) builder.Register(_ => events()).As<ISystem>().SingleInstance();

        addCleaner(contexts.dailyEnergy, DailyEnergyMatcher.Destroyed);
        addCleaner(contexts.effect, EffectMatcher.Destroyed);
        addCleaner(contexts.item, ItemMatcher.Destroyed);
        addCleaner(contexts.settlement, SettlementMatcher.Destroyed);
        addCleaner(contexts.tutorial, TutorialMatcher.Destroyed);
        addCleaner(contexts.input, InputMatcher.Destroyed);
        builder.Single<Bootstrap>();

        void addCleaner<TEntity>(Context<TEntity> context, Matcher<TEntity> matcher) where TEntity : Entity, new() =>
            builder.Register(_ => new DestroyedCleaner<TEntity>(context, matcher)).As<ISystem>().SingleInstance();
    }
}
