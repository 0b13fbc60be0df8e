using Autofac;
using Tilewake.Frame;

namespace Tilewake.Services;

public sealed class LocalizationProjectInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<LocalizationProvider>();
        builder.Single<LanguageService>();
        builder.Single<UiTextAccessStrategy>();
        builder.Single<LocalizationInjector>();
    }
}
