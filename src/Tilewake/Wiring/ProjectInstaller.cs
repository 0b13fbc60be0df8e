/*
 * Fills the container that outlives the scenes: tables, time, chance, storage, services, sound and
 * the windows of the project layer. It declares the project's signals on the bus it is given, then
 * passes the same bus to the window module. GameInstaller uses that module as well, but for the
 * local layer. Registrations are order-sensitive, because objects with the same ExecutionOrder are
 * initialised in the order in which they are bound.
 */
using Autofac;
using Loom.Signals;
using Tilewake.Frame;
using Tilewake.Loading;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Wiring;

/// <summary>Binds what lives as long as the program, in the order in which it is initialised (dependency injection).</summary>
public sealed class ProjectInstaller(GameOptions options, Assets assets, SignalBus signals) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        signals
            .Declare<SignalOpenErrorWindow>(optional: true)
            .Declare<SignalOpenRateUsWindow>()
            .Declare<SignalAdError>(optional: true)
            .Declare<SignalMethodBefore>(optional: true)
            .Declare<SignalMethodAfter>(optional: true);
        // The tables are read while the container is being built, not when a setting is first
        // resolved.
        builder.RegisterModule(new ProjectPrefabsInstaller(options, assets));

        builder.Single<LoomTimeProvider>();
        // One instance serves both the concrete type and the interface, so all who draw from it
        // share one sequence that begins at the seed.
        builder.RegisterInstance(new LoomRandomProvider(options.Seed)).AsSelf().As<IRandomProvider>();
        builder.BindSubstituteInterfacesTo<IDateTimeProvider, DateTimeProvider>();
        builder.BindSubstituteInterfacesTo<ISeedProvider, LoomSeedProvider>();
        builder.Single<PersistancePlayerPrefsManager>();
        builder.RegisterModule<AppPatchInstaller>();
        builder.Single<FileWriter>();
        builder.Single<DataFiles>();
        // Nobody has to ask for it: AutoActivate creates it as soon as the container is built.
        builder.RegisterType<CrashChecker>().As<ICrashChecker>().AutoActivate().SingleInstance();
        builder.RegisterModule<ServicesInstaller>();
        builder.Single<ProxyNotifier>();
        builder.Single<SceneService>();
        builder.BindWindow<TheatreWindow, TheatreController, TheatreView>();
        // Not a single instance: the lambda asks Assets for its Skin at each resolve.
        builder.Register(c => c.Resolve<Assets>().Skin);
        builder.Single<Sounds>();
        builder.AllOf<ISettingsDao>();
        builder.Single<PlayerSettings>();
        // The default volume is looked up when ISettings is resolved, because the table can't be
        // read from the container while it is still being filled.
        builder.Register(scope => new AudioSettingDto(scope.Resolve<IAudioSettingDatabase>().DefaultMasterVolume)).As<ISettings>();
        builder.Single<AudioService>();
        builder.Single<LoomMainAudioEngine>();

        builder.Single<UiReflectionManager>();
        builder.Single<UiReflectionButtonSubscriber>();
        builder.Single<UiReflectionAudioManager>();
        builder.Single<UiReflectionWindowAnalyticViewEventManager>();
        builder.RegisterModule(new PaneworksInstaller(signals, EWindowLayer.Project));
        builder.Transient<LoadingHandler>();
        builder.Transient<ClosableHandler>();
        builder.Transient<BackgroundClosableHandler>();
        builder.Transient<DialogHandler>();
        builder.BindWindow<LoadingWindow, FullScreenController, FullScreenView>();
        builder.BindWindow<ErrorWindow, ErrorController, ErrorView>();
        builder.BindWindow<RateUsWindow, RateUsController, RateUsView>();
    }
}
