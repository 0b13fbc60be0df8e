/*
 * Registers the localization services, and an ISettings entry that copies the provider's current
 * language when it is resolved, which is at first the one found for the player's system.
 */
using Autofac;
using Tilewake.Frame;
using Tilewake.Persistence;

namespace Tilewake.Services;

public sealed class LocalizationProjectInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<LocalizationProvider>();
        builder.Register(scope => new LanguageSettingsDto(scope.Resolve<ILocalizationProvider>().CurrentLanguage)).As<ISettings>();
        builder.Single<LanguageService>();
        builder.Single<UiTextAccessStrategy>();
        builder.Single<LocalizationInjector>();
    }
}
