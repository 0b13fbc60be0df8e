/*
 * Tests two additions to Autofac: substitutes that replace a service when it is bound, and the
 * start of IInitializable services in order across nested scopes. Compose builds a container for
 * either. Substitutes live in the static ResourceSubstitute, so Dispose clears them after each
 * test.
 */
using Autofac;

namespace Tilewake.Tests.Frame;

public sealed class WiringTests : IDisposable
{
    interface IBell
    {
        string Sound { get; }
    }

    interface IClock;

    sealed class Bell : IBell
    {
        public string Sound => "own";
    }

    sealed class Gong : IBell
    {
        public string Sound => "class";
    }

    sealed class Tower(string sound) : IBell, IClock
    {
        public string Sound => sound;
    }

    public void Dispose() => ResourceSubstitute.Clear();

    static IContainer Compose(Action<ContainerBuilder> bind)
    {
        var builder = new ContainerBuilder();
        bind(builder);
        return builder.Build();
    }

    [Fact]
    public void A_substitute_takes_the_place_of_a_service_with_all_it_can()
    {
        // Builds a new container on each call, so that the binding meets the substitutes of that
        // moment.
        string sound()
        {
            using var scope = Compose(b => b.BindSubstituteInterfacesTo<IBell, Bell>());
            return scope.Resolve<IBell>().Sound + (scope.IsRegistered<IClock>() ? " and clock" : "");
        }
        Assert.Equal("own", sound());
        // Tower is also an IClock, which Bell is not, so the substitute must be registered for all
        // its interfaces.
        ResourceSubstitute.AddSubstitute<IBell>(new Tower("instance"));
        Assert.Equal("instance and clock", sound());
        // A class may follow an instance and wins over it, but adding the class again throws. A
        // single removal then brings back the service's own class.
        ResourceSubstitute.AddSubstitute<IBell, Gong>();
        Assert.Equal("class", sound());
        Assert.Throws<ArgumentException>(ResourceSubstitute.AddSubstitute<IBell, Gong>);
        Assert.True(ResourceSubstitute.RemoveSubstitute<IBell>());
        Assert.Equal("own", sound());
    }

    sealed class Begun
    {
        public readonly List<string> Names = [];
    }

    class First(Begun begun) : IInitializable
    {
        /// <summary>
        /// GetType gives the derived class, so each subclass records its own name.
        /// </summary>
        public void Initialize() => begun.Names.Add(GetType().Name);
    }

    sealed class Second(Begun begun) : First(begun);

    [ExecutionOrder(-5)]
    sealed class Early(Begun begun) : First(begun);

    [ExecutionOrder(5)]
    sealed class Late(Begun begun) : First(begun);

    [Fact]
    public void Scopes_begin_in_the_wanted_order_and_nothing_begins_twice()
    {
        // Late is registered first and Early last, so the attribute must decide. First and Second
        // have none and keep their order of registration between -5 and 5.
        using var project = Compose(b =>
        {
            b.Single<Begun>();
            b.Single<Late>();
            b.Single<First>();
            b.Single<Second>();
            b.Single<Early>();
        });
        var begun = project.Start([]);
        for (int i = 0; i < 2; i++)
        {
            using var scene = project.BeginLifetimeScope(b => b.Single<Second>());
            // A nested scope also resolves the services of its parent. Passing on what has begun
            // keeps those from starting again, so each scene adds just its own Second.
            scene.Start(begun);
        }
        Assert.Equal(["Early", "First", "Second", "Late", "Second", "Second"], project.Resolve<Begun>().Names);
    }
}
