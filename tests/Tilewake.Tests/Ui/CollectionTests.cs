/*
 * Checks the collections that create UI nodes beneath a root, with an Item that shows what the
 * collection did to it: its text, whether it is active and whether it is disposed. The list
 * disposes what it drops, while the pools switch items off and hand them out again. The root's
 * children are compared too, since they must follow the collection.
 */
using Loom.Ui;
using R3;
using Tilewake.Ui.Framework;

namespace Tilewake.Tests.Ui;

public sealed class CollectionTests
{
    sealed class Item : UiNode, IParametrizedView<(string Text, int Size)>, IDespawnable
    {
        public string Text { get; private set; } = "";
        public Action Leave { get; private set; } = () => { };
        public void Parametrize((string Text, int Size) param) => Text = param.Text + param.Size;
        /// <summary>
        /// The collection hands in the way out, and a test calls Leave to play an item that goes by
        /// itself. Until then Leave does nothing.
        /// </summary>
        public void SetDespawn(Action despawn) => Leave = despawn;
    }

    readonly UiNode root = new();

    [Fact]
    public void A_list_shrinks_from_the_front_and_its_items_end()
    {
        var list = new UiListCollection<Item>(root, () => new());
        list.Resize(5);
        var all = list.ToArray();
        // The first three of the five go and all[3..] stays, so the survivors are the newest
        // items.
        list.Resize(2);
        Assert.Equal(all[3..], list);
        Assert.Equal([true, true, true, false, false], all.Select(item => item.IsDisposed));
        list.Clear();
        Assert.Empty(root.Children);
    }

    [Fact]
    public void Pooled_items_come_back_in_the_order_in_which_they_left()
    {
        var pool = new UiPooledCollection<(string, int), Item>(root, () => new());
        var first = pool.Create(("a", 1));
        var second = pool.Create(("b", 2));
        var third = pool.Create(("c", 3));
        // The second item is returned twice. The repeat must change nothing, or the pool could
        // later hand out one node for two entries.
        foreach (var item in (ReadOnlySpan<Item>)[second, first, second]) pool.Despawn(item);
        Assert.Equal((1, false, false, true), (pool.Count, first.IsActive, second.IsActive, third.IsActive));
        Assert.Equal((second, first), (pool.Create(("d", 4)), pool.Create(("e", 5))));
        Assert.Equal(["c3", "d4", "e5"], pool.Select(item => item.Text));
        // The nodes are drawn in this order, too
        Assert.Equal(pool, root.Children);
        // Clear returns the items in their present order, third, second, first, so the next Create
        // must give the third.
        pool.Clear();
        Assert.Same(third, pool.Create(("f", 6)));
    }

    [Fact]
    public void Items_can_leave_by_themselves()
    {
        var pool = new UiDespawnablePooledCollection<Item>(root, () => new());
        int left = 0;
        using var subscription = pool.OnItemDespawn.Subscribe(_ => left++);
        var first = pool.Create();
        var second = pool.Create();
        first.Leave();
        // Leaving again must neither raise the event once more nor touch the item that is still
        // there, hence one event below.
        first.Leave();
        Assert.Equal([second], pool);
        Assert.Equal((1, false), (left, first.IsActive));
    }

    [Fact]
    public void Items_with_keys_are_there_once_and_in_order()
    {
        var named = new UiUniqueCollection<string, Item>(root, key => new() { Name = key });
        foreach (string key in (ReadOnlySpan<string>)["c", "a", "b"]) named.Create(key);
        Assert.Throws<ArgumentException>(() => named.Create("a"));
        named.Remove("c");
        // A key that is gone gives null from the indexer, while creating a key that exists throws.
        Assert.Equal((null, "b"), (named["c"], named["b"]!.Name));
        Assert.Equal(["a", "b"], named.Select(item => item.Name));
        named.Clear();
        Assert.Empty(root.Children);
    }
}
