/*
 * Tells the Autofac container which classes draw and sound the world. Load only describes them;
 * objects are built when they are resolved, and their constructor arguments come from the same
 * container. A class that is missing here therefore still compiles, and fails only when something
 * that needs it is resolved.
 */
using Autofac;
using Loom.Drawing;
using Loom.Frames;
using Tilewake.Frame;

namespace Tilewake.Presentation;

public sealed class PresentationInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<SceneCamera>();
        builder.Single<CameraService>();
        builder.Single<CameraShakeService>();
        builder.Single<TileMapView>();
        builder.Single<TileTraces>();
        // Auto-activation builds it together with the container, even if no other class asks for
        // it.
        builder.Single<PlantCover>().AutoActivate();
        builder.Single<WorldPicture>();
        // Built by hand because Autofac would fill an array parameter with registered services of
        // its element type, not with the shadow pictures from the assets.
        builder.Register(c => new SpriteField(c.Resolve<Clock>(), c.Resolve<Assets>().World.Variants("shadow"))).SingleInstance();
        builder.Single<WorldSigns>();
        builder.Single<HeadSigns>();
        builder.Single<Flames>();
        builder.Single<WorldParticles>();
        builder.Single<ParticleServices>();
        builder.Single<WaterMarks>();
        builder.Single<LaserRayView>();
        builder.Single<FlashLimit>();
        builder.Single<FreshFires>();
        builder.Single<SkyFlash>();
        builder.AllOf<IUseParticleStrategy>();
        builder.Single<FlightView>();
        builder.Single<UnitSprites>();
        builder.Single<FightingUnits>();
        builder.Single<FightPlaces>();
        builder.Single<Pounces>();
        builder.Single<DyingUnits>();
        builder.Single<BuildingPrefabsDatabase>();
        builder.Single<BuildingTilesDatabase>();
        builder.Single<BuilderPlaces>();
        builder.Single<WorkPlaces>();
        builder.Single<BuildingTileViews>();
        builder.Single<BuildingSpriteService>();
        builder.Single<BuildingDust>();
        builder.Single<FallingSprites>();
        builder.Single<FallingHouses>();
        builder.Single<PlantPrefabsDatabase>();
        builder.Single<PlantSprites>();
        builder.Single<Bystanders>();
        builder.Single<FallingPlants>();
        builder.Single<SnowCover>();
        // The module's registrations join this container, so classes on both sides can take each
        // other as constructor arguments.
        builder.RegisterModule<PoolsInstaller>();
        builder.Single<ObjectFactory>();
        builder.Single<ParticleEffectService>();
        builder.Single<LoomWorldAudioEngine>();
        builder.Single<MapAmbience>();
        builder.Single<ProgressSounds>();
    }
}
