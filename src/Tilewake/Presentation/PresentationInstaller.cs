using Autofac;
using Loom.Drawing;

namespace Tilewake.Presentation;

public sealed class PresentationInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(c => new SpriteField(c.Resolve<Clock>(), c.Resolve<Assets>().World.Variants("shadow"))).SingleInstance();
        builder.Single<WorldSigns>();
        builder.Single<ProhibitedParticleStrategy>();
        builder.Single<ObjectFactory>();
        builder.Single<ParticleEffectService>();
        builder.Single<LoomWorldAudioEngine>();
        builder.Single<MapAmbience>();
    }
}
