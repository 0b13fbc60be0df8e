/*
 * Fills the container with what the main loop runs. Reflection finds the system classes, but
 * SystemOrder.All decides which of them are registered and in what order, so a new system needs
 * its class name there too. Since Systems is keyed by the bare class name, two systems of the same
 * name in different namespaces would make its initialisation throw. Event systems, cleaners and
 * Bootstrap follow the written systems.
 */
using Autofac;
using Serilog;

namespace Tilewake.Frame;

/// <summary>Binds the eight contexts, every system in its order, the change events, and last the main loop that runs them.</summary>
/// <param name="isDebug">Whether the tools of the developers run too.</param>
public sealed class EcsInstaller(bool isDebug) : Module
{
    /// <summary>All systems of the game by the name of their class.</summary>
    public static readonly IReadOnlyDictionary<string, Type> Systems =
        typeof(EcsInstaller).Assembly.GetTypes().Where(IsWrittenSystem).ToDictionary(type => type.Name);

    // Those that the generator writes come in groups of their own
    static bool IsWrittenSystem(Type type) =>
        type is { IsAbstract: false, IsGenericTypeDefinition: false }
        && type.IsAssignableTo(typeof(ISystem)) && !type.IsAssignableTo(typeof(Feature))
        && !(type.BaseType is { IsGenericType: true } parent && parent.GetGenericTypeDefinition() == typeof(EventSystem<>));

    protected override void Load(ContainerBuilder builder)
    {
        var contexts = Contexts.sharedInstance;
        // The contexts come from a static instance that outlives the scope, so the container must
        // not dispose them.
        foreach (var context in (IContext[])
        [
            contexts.game, contexts.dailyEnergy, contexts.input, contexts.effect, contexts.item, contexts.settlement, contexts.world,
            contexts.tutorial,
        ])
            builder.RegisterInstance(context).As(context.GetType()).As<IContext>().ExternallyOwned();

        int missing = 0;
        foreach (string name in SystemOrder.All)
        {
            // A name without a class is only counted. A debug system left out of a normal build is
            // not counted as missing.
            if (!Systems.TryGetValue(name, out var type)) missing++;
            else if (isDebug || !type.IsDefined(typeof(DebugSystemAttribute), inherit: false))
                builder.RegisterType(type).AsSelf().AsImplementedInterfaces().SingleInstance();
        }
        Log.Debug("[EcsInstaller] {Missing} of {All} systems are not written yet", missing, SystemOrder.All.Count());

        // Functions, so that each group is built when the container first resolves it, not while
        // Load runs.
        foreach (var events in (Func<Feature>[])
        [
            () => new InputEventSystems(contexts), () => new SettlementEventSystems(contexts),
            () => new GameEventSystems(contexts), () => new DailyEnergyEventSystems(contexts),
            () => new ItemEventSystems(contexts), () => new EffectEventSystems(contexts),
            () => new WorldEventSystems(contexts), () => new TutorialEventSystems(contexts),
        ]) builder.Register(_ => events()).As<ISystem>().SingleInstance();

        Cleaner(contexts.dailyEnergy, DailyEnergyMatcher.Destroyed);
        Cleaner(contexts.effect, EffectMatcher.Destroyed);
        Cleaner(contexts.item, ItemMatcher.Destroyed);
        Cleaner(contexts.settlement, SettlementMatcher.Destroyed);
        Cleaner(contexts.tutorial, TutorialMatcher.Destroyed);
        Cleaner(contexts.input, InputMatcher.Destroyed);
        builder.Single<Bootstrap>();

        // One instance for each context; its group is requested from the context only when the
        // cleaner is resolved.
        void Cleaner<TEntity>(Context<TEntity> context, Matcher<TEntity> matcher) where TEntity : Entity, new() =>
            builder.Register(_ => new DestroyedCleaner<TEntity>(context, matcher)).As<ISystem>().SingleInstance();
    }
}
