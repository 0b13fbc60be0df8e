/*
 * Registers the analytics services with both wrappers, one for the log and one that posts events,
 * and creates Analytics with the container.
 */
using Autofac;
using Tilewake.Frame;
using Tilewake.Messages;

namespace Tilewake.Services;

public sealed class AnalyticProjectInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<FieldParameterReader>();
        builder.Single<ParameterReaderService>();
        builder.Single<EditorAnalyticWrapper>();
        builder.Single<SdkAnalyticWrapper>();
        builder.RegisterType<Analytics>().AutoActivate().SingleInstance();
    }
}
