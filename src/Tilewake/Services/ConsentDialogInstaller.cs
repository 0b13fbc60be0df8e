/*
 * Registers both consent services and picks one by store type when IConsentDialogService is first
 * resolved.
 */
using Autofac;

namespace Tilewake.Services;

/// <summary>Players are asked for consent only in stores with an ad network that needs it.</summary>
public sealed class ConsentDialogInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<DummyConsentDialogService>().SingleInstance();
        // Initialize runs when Autofac creates the instance, so choosing this service below is
        // what starts loading the dialog.
        builder.RegisterType<SdkConsentDialogService>().SingleInstance().OnActivated(made => made.Instance.Initialize());
        // Without a registered IConsentSdk the stores of the second arm get the dummy as well. A
        // store type in neither arm throws, so a new one must be added here.
        builder.Register<IConsentDialogService>(scope => scope.Resolve<IBuildSetting>().StoreType switch
        {
            EStoreType.Editor or EStoreType.Huawei => scope.Resolve<DummyConsentDialogService>(),
            EStoreType.GooglePlay or EStoreType.AppStore or EStoreType.Amazon or EStoreType.Samsung =>
                scope.IsRegistered<IConsentSdk>() ? scope.Resolve<SdkConsentDialogService>() : scope.Resolve<DummyConsentDialogService>(),
            var other => throw new ArgumentOutOfRangeException(nameof(EStoreType), other, "is not one store"),
        }).SingleInstance();
    }
}
