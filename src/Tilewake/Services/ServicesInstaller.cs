using Autofac;
using Tilewake.Frame;

namespace Tilewake.Services;

/// <summary>What the game is told by, and tells to, the world outside: its language, the log, events, questions to the player.</summary>
public sealed class ServicesInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<GelfLogger>().AutoActivate();
        builder.RegisterModule<ConsentDialogInstaller>();
        builder.RegisterModule<AppReviewInstaller>();
        builder.RegisterModule(new AdInstaller());
        builder.RegisterModule<LocalizationProjectInstaller>();
        builder.RegisterModule<AnalyticProjectInstaller>();
    }
}
