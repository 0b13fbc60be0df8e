using Autofac;
using Tilewake.Frame;

namespace Tilewake.Services;

/// <summary>Binds the managers of a network of ads for those stores that have it.</summary>
public abstract class AAdStoreInstaller(EStoreType storeType, IBuildSetting buildSetting) : Module
{
    public bool CanInstall => storeType.HasFlag(buildSetting.StoreType);
}

/// <summary>
/// Registers the managers of the first store installer that fits. If none does, the game shows short theatre plays of its own instead of
/// ads.
/// </summary>
public sealed class AdInstaller(params AAdStoreInstaller[] installers) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<AdBannerWrapper>();
        builder.Single<AdInterstitialWrapper>();
        builder.Single<AdVideoWrapper>();
        builder.RegisterType<AdWrapper>().As<IAdWrapper>().As<IInitializable>().SingleInstance();
        if (Array.Find(installers, store => store.CanInstall) is { } own)
        {
            builder.RegisterModule(own);
            builder.BindSubstituteInterfacesTo<INetworkService, NetworkService>();
        }
        else BindEmulator(builder);
    }

    static void BindEmulator(ContainerBuilder builder)
    {
        builder.Single<EmulatorAdBannerManager>();
        builder.Single<EmulatorAdInterstitialManager>();
        builder.Single<EmulatorAdVideoManager>();
        builder.Single<EmulatorAdManager>();
        builder.BindSubstituteInterfacesTo<INetworkService, EmulatorNetworkService>();
    }
}
