/*
 * Registers the services, windows and data tables that the rest of the program gets from the
 * Autofac container. Much of Load only describes what to build later, but signals are declared,
 * tables are checked and the publishing table is read while Load itself runs, since later
 * registrations need its values. Components marked AutoActivate are created when the container is
 * built; the others wait until something resolves them.
 */
using Autofac;
using Loom.Signals;

namespace Tilewake;

/// <summary>What lives as long as the program: the order is the order in which it is initialised.</summary>
public sealed class ProjectInstaller(GameOptions options, Assets assets, SignalBus signals) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        // Declared during registration, before the container can create a service that fires one
        // of them.
        signals
            .Declare<SignalOpenErrorWindow>(optional: true)
            .Declare<SignalOpenRateUsWindow>()
            .Declare<SignalAdError>(optional: true);

        // One Tables object takes part in all the calls below, so that a single Check can follow
        // them. A further table needs its name and its TableJson type here, above that Check.
        var tables = new Tables(assets);
        builder.Table(tables, "settings", TableJson.Default.GameSettingsTable);
        builder.Table(tables, "terrain", TableJson.Default.TerrainTable);
        builder.Table(tables, "generation", TableJson.Default.GenerationTable);
        builder.Table(tables, "camera", TableJson.Default.CameraTable);
        builder.Table(tables, "look", TableJson.Default.LookTable);
        builder.Table(tables, "placement", TableJson.Default.PlacementTable);
        builder.Table(tables, "plants", TableJson.Default.PlantTable);
        builder.Table(tables, "tools", TableJson.Default.ToolTable);
        builder.Table(tables, "sounds", TableJson.Default.AudioTable);
        builder.Table(tables, "particles", TableJson.Default.ParticleTable);
        builder.Table(tables, "effects", TableJson.Default.EffectTable);
        builder.Table(tables, "items", TableJson.Default.ItemTable);
        builder.Table(tables, "units", TableJson.Default.UnitTable);
        builder.Table(tables, "combat", TableJson.Default.CombatTable);
        builder.Table(tables, "names", TableJson.Default.NameTable);
        builder.Table(tables, "moving", TableJson.Default.MovingTable);
        builder.Table(tables, "buildings", TableJson.Default.BuildingTable);
        builder.Table(tables, "settlement-bot", TableJson.Default.SettlementBotTable);
        builder.Table(tables, "settlements", TableJson.Default.SettlementTable);
        builder.Table(tables, "minds", TableJson.Default.MindTable);
        builder.Table(tables, "slots", TableJson.Default.SlotTable);
        builder.Table(tables, "technologies", TableJson.Default.TechnologyTable);
        builder.Table(tables, "energy", TableJson.Default.DailyEnergyTable);
        builder.Table(tables, "store", TableJson.Default.StoreTable);
        builder.Table(tables, "debug", TableJson.Default.DebugSettingsDatabase);
        builder.Table(tables, "films", TableJson.Default.FilmTable);
        // Kept in a local because its values are needed now, when nothing can be resolved from the
        // container yet.
        var publishing = builder.Table(tables, "publishing", TableJson.Default.PublishingTable);
        // Must stay after the last Table call and before the first use of publishing, which is
        // nullable and is dereferenced on the next line.
        tables.Check();
        builder.BindFromSubstitute<IBuildSetting>(new BuildSetting(options.BuildType, publishing!.StoreType));
        builder.BindFromSubstitutions(publishing.ReviewLinks, publishing.Review, publishing.Invitation);
        builder.Single<BrushDatabase>();

        builder.Single<LoomTimeProvider>();
        // Both registrations give out the same object, so users of the class and of the interface
        // draw from one generator, seeded by the options.
        builder.RegisterInstance(new LoomRandomProvider(options.Seed)).AsSelf().As<IRandomProvider>();
        builder.BindSubstituteInterfacesTo<IDateTimeProvider, DateTimeProvider>();
        builder.BindSubstituteInterfacesTo<ISeedProvider, LoomSeedProvider>();
        builder.Single<PersistancePlayerPrefsManager>();
        builder.Single<UpdateHandlerTo_1_3_0>();
        builder.Single<UpdateHandlerTo_1_4_0>();
        builder.Single<UpdateHandlerTo_1_4_1>();
        // AutoActivate creates the service even if no other component asks for it.
        builder.Single<AppVersionService>().AutoActivate();
        builder.Single<FileWriter>();
        builder.RegisterType<CrashChecker>().As<ICrashChecker>().AutoActivate().SingleInstance();
        builder.RegisterType<GelfLogger>().AutoActivate().SingleInstance();
        builder.Single<SceneService>();
        builder.Single<DummyConsentDialogService>();
        builder.RegisterModule<AppReviewInstaller>();
        // With no store installers passed, Array.Find yields null and AdInstaller binds the
        // emulator managers, together with a network service that reports a connection at all
        // times. Passing an installer whose store flags include the StoreType above would replace
        // both.
        builder.RegisterModule(new AdInstaller());
        builder.BindUiView<TheatreController, TheatreView>();
        builder.Single<TheatreWindow>();
        // Has no lifetime of its own, so Autofac runs the lambda and reads Skin again for each
        // request.
        builder.Register(c => c.Resolve<Assets>().Skin);

        builder.Single<LocalizationProvider>();
        builder.Single<LanguageService>();
        builder.Single<Sounds>();
        builder.Single<AudioService>();
        builder.Single<LoomMainAudioEngine>();
        // The wrapper registered here writes events to the log. AnalyticProjectInstaller repeats
        // these registrations and adds SdkAnalyticWrapper, so loading both modules would activate
        // Analytics twice.
        builder.Single<EditorAnalyticWrapper>();
        builder.Single<FieldParameterReader>();
        builder.Single<ParameterReaderService>();
        builder.RegisterType<Analytics>().AutoActivate().SingleInstance();

        builder.Single<UiReflectionManager>();
        builder.Single<LocalizationInjector>();
        builder.Single<UiReflectionAudioManager>();
        builder.Single<UiReflectionWindowAnalyticViewEventManager>();
        builder.RegisterModule(new PaneworksInstaller(signals, EWindowLayer.Project));
        builder.Transient<LoadingHandler>();
        builder.Transient<ClosableHandler>();
        builder.Transient<BackgroundClosableHandler>();
        builder.BindUiView<FullScreenController, FullScreenView>();
        builder.Single<LoadingWindow>();
        builder.BindUiView<ErrorController, ErrorView>();
        builder.Single<ErrorWindow>();
        builder.BindUiView<RateUsController, RateUsView>();
        builder.Single<RateUsWindow>();
    }
}
