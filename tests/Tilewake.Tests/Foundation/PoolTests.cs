/*
 * Checks that pools survive an object being given back more than once: it must return to the pool
 * a single time, or two users would hold the same one.
 */
namespace Tilewake.Tests.Foundation;

public class PoolTests
{
    [Fact]
    public void A_list_given_back_twice_has_one_user()
    {
        var first = ListPool<string>.Instance.Obtain();
        first.List.Add("x");
        first.Dispose();
        first.Dispose();
        using var a = ListPool<string>.Instance.Obtain();
        using var b = ListPool<string>.Instance.Obtain();
        Assert.NotSame(a.List, b.List);
        Assert.Empty(a.List);
    }

    sealed class View : IDespawnable, ISpawnable
    {
        public int Spawned;
        public Action Despawn = () => { };

        public void SetDespawn(Action despawn) => Despawn = despawn;
        public void OnSpawn() => Spawned++;
    }

    sealed class ViewPool(int capacity) : ObjectViewPool<View>(() => new View(), capacity)
    {
        public int Despawned;

        // A view that is despawned often calls Despawn once more itself
        protected override void OnDespawned(View item)
        {
            Despawned++;
            // Calls back into the pool while the return is still under way, so the pool must
            // already regard the view as returned.
            item.Despawn();
        }
    }

    [Fact]
    public void A_view_that_returns_twice_has_one_user()
    {
        var pool = new ViewPool(2);
        pool.Initialize();
        var view = pool.Spawn();
        view.Despawn();
        view.Despawn();
        Assert.Equal(1, pool.Despawned);
        // Three spawns exceed the capacity of 2, so the pool has to make one more view.
        View[] views = [pool.Spawn(), pool.Spawn(), pool.Spawn()];
        Assert.Same(view, views[0]);
        Assert.Equal(3, views.Distinct().Count());
        // The first view counts 2, for its use before the return and the one after.
        Assert.Equal([2, 1, 1], views.Select(v => v.Spawned));
    }
}
