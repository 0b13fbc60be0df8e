using Autofac;

namespace Tilewake.Presentation;

public sealed class PresentationInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<WorldSprites>();
        builder.Single<WorldSigns>();
        builder.Single<ProhibitedParticleStrategy>();
        builder.Single<ObjectFactory>();
        builder.Single<ParticleEffectService>();
        builder.Single<LoomWorldAudioEngine>();
        builder.Single<MapAmbience>();
    }
}
