using Autofac;
using Tilewake.Frame;

namespace Tilewake.Services;

/// <summary>
/// Connects the game with the world outside: the player's language, the log server, analytics, ads, and questions to the player.
/// </summary>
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
