/*
 * Binds the review platform to the store the build is made for. Every candidate wrapper is
 * registered, but the lambda for IAppReviewPlatformWrapper resolves only the one that fits
 * IBuildSetting.StoreType, and AppReviewService receives that one.
 */
using Autofac;
using Tilewake.Frame;

namespace Tilewake.Services;

/// <summary>Chooses how players can review the game, by the store that sells it.</summary>
public sealed class AppReviewInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<AppReviewService>();
        builder.RegisterType<EmptyAppReviewWrapper>();
        builder.RegisterType<GoogleAppReviewSDKLess21Wrapper>();
        builder.RegisterType<GoogleAppReviewSDKGEqual21Wrapper>();
        builder.RegisterType<AmazonAppReviewWrapper>();
        builder.RegisterType<HuaweiAppReviewWrapper>();
        builder.RegisterType<SamsungAppReviewWrapper>();
        // One shared instance is needed because GoogleAppReviewSDKGEqual21Wrapper keeps the answer
        // of RequestReview in a field until OnRateUs reads it. Store types without an arm get
        // EmptyAppReviewWrapper, whose IsCanReviewApp is false, so NeedAppReview stays false.
        builder.Register<IAppReviewPlatformWrapper>(scope => scope.Resolve<IBuildSetting>().StoreType switch
        {
            // IReviewManager is registered only on systems that have the store's own dialog
            EStoreType.GooglePlay when scope.IsRegistered<IReviewManager>() => scope.Resolve<GoogleAppReviewSDKGEqual21Wrapper>(),
            EStoreType.GooglePlay => scope.Resolve<GoogleAppReviewSDKLess21Wrapper>(),
            EStoreType.Amazon => scope.Resolve<AmazonAppReviewWrapper>(),
            EStoreType.Huawei => scope.Resolve<HuaweiAppReviewWrapper>(),
            EStoreType.Samsung => scope.Resolve<SamsungAppReviewWrapper>(),
            _ => scope.Resolve<EmptyAppReviewWrapper>(),
        }).SingleInstance();
    }
}
