/*
 * Builds a container with the tables, seeded chance and the simulation, and drives it by hand. The
 * constructor binds, builds and starts the scope, then hooks the passes of Bootstrap into Loop.
 * After that the world moves on when Loop is stepped, as Run does. Get fetches services from the
 * scope, which is how Rehearsal spawns units and writes the state.
 */
using Autofac;
using Loom.Drawing;
using Loom.Frames;
using R3;
using Tilewake.Frame;
using Tilewake.Outside;

namespace Tilewake.Wiring;

/// <summary>A living world without window, sound and player. It runs as fast as it is stepped.</summary>
public sealed class LoneWorld : IDisposable
{
    /// <summary>Stands in for everything that shows pictures or plays sounds, and does nothing (a null object).</summary>
    sealed class Silence : IWorldAudioEngine, IParticleEffectService, IFlightView, IBuildingSpriteService, ITileMapView, IBrushService
    {
        public bool IsDrawModeActive { get; set; }
        /// <summary>
        /// Completes at once without a value, so a subscriber hears nothing when IsDrawModeActive
        /// is set.
        /// </summary>
        public Observable<bool> OnDrawModeChange => Observable.Empty<bool>();

        public void Play(string packName, Vector2 position) { }
        public void Play(EParticleEffectType type, Vector2 position) { }
        public void Stop(EParticleEffectType type, Vector2 position) { }
        public void Fall(EParticleEffectType type, Vector2 end, float time) { }
        public void Throw(EParticleEffectType type, Vector2 from, Vector2 to, float time) { }
        public void Shoot(EProjectileType type, Vector2 from, Vector2 to, float time) { }
        public void SetSprite(GameEntity building) { }
        public void SetTile(Vector2Short position, TileLook tile) { }
        public void SetShadow(Vector2Short position, bool isShown) { }
        public void SetCover(Vector2Short position, byte plant) { }
    }

    readonly IDisposable hook;

    /// <param name="seed">The seed of all chance: the same seed gives the same world.</param>
    /// <param name="also">Binds what a test or a tool needs in addition.</param>
    public LoneWorld(uint seed, Action<ContainerBuilder>? also = null)
    {
        var options = new GameOptions("", seed);
        var assets = new Assets(options.AssetsFolder);
        var frames = new FrameProviders(Loop);
        var builder = new ContainerBuilder();
        builder.RegisterInstance(assets).AsSelf().As<IAssets>();
        builder.RegisterInstance(Loop);
        builder.RegisterInstance(Loop.Clock);
        builder.RegisterInstance(frames);
        builder.RegisterModule(new ProjectPrefabsInstaller(options, assets));
        builder.Single<LoomTimeProvider>();
        builder.RegisterInstance(new LoomRandomProvider(seed)).AsSelf().As<IRandomProvider>();
        builder.BindSubstituteInterfacesTo<ISeedProvider, LoomSeedProvider>();
        builder.Single<Silence>();
        builder.RegisterModule<SimulationInstaller>();
        builder.RegisterModule<UpdateManagersInstaller>();
        also?.Invoke(builder);
        builder.RegisterModule(new GameEcsInstaller(isDebug: false, isAlone: true));
        Scope = builder.Build();
        // No parent scope has initialised anything, so the list of begun objects is empty and
        // every IInitializable is started here.
        Scope.Start([]);
        // Only Drive is used, not a GameLoop: no drawing is added, and a world that fails to start
        // is not replaced by another.
        hook = GameLoop.Drive(Loop, Scope.Resolve<Bootstrap>());
        // One step is taken here already, so after Run(10) the loop has made 11 steps.
        Loop.Step();
    }

    /// <summary>
    /// Set by its initialiser, before the constructor body runs, which already hands it to the
    /// frame providers and the container.
    /// </summary>
    public FrameLoop Loop { get; } = new();
    public ILifetimeScope Scope { get; }

    public T Get<T>() where T : notnull => Scope.Resolve<T>();

    public void Run(int frames)
    {
        for (int i = 0; i < frames; i++) Loop.Step();
    }

    public void Dispose()
    {
        // The hook goes first, so that no later step of Loop calls systems whose scope is
        // disposed.
        hook.Dispose();
        Scope.Dispose();
    }
}
