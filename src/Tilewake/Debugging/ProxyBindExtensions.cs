using Autofac;

namespace Tilewake.Debugging;

public static class ProxyBindExtensions
{
    /// <summary>Binds the interface to a proxy; the proxy itself gets the real class.</summary>
    public static void BindProxy<TInterface, TClass, TProxy>(this ContainerBuilder builder)
        where TInterface : class where TClass : class, TInterface where TProxy : class, TInterface
    {
        builder.RegisterType<TClass>().AsSelf().SingleInstance().IfNotRegistered(typeof(TClass));
        builder.RegisterType<TProxy>().As<TInterface>().SingleInstance()
            .WithParameter((parameter, _) => parameter.ParameterType == typeof(TInterface), (_, scope) => scope.Resolve<TClass>());
    }
}
