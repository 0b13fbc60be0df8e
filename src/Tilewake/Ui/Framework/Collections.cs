using System.Collections;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Framework;

/// <summary>Items of one kind under one node, in the order in which they came.</summary>
public abstract class UiCollectionBase<TView>(UiNode collectionRoot, Func<TView> template) : IReadOnlyList<TView> where TView : UiNode
{
    protected List<TView> Views { get; } = [];

    public int Count => Views.Count;
    public TView this[int index] => Views[index];

    protected TView Instantiate() => collectionRoot.Add(template());

    protected virtual void OnCreated(TView view)
    {
        view.SetSiblingIndex(int.MaxValue);
        view.IsActive = true;
        Views.Add(view);
    }

    public abstract void Clear();

    public IEnumerator<TView> GetEnumerator() => Views.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Removed items are disposed.</summary>
public class UiListCollection<TView>(UiNode collectionRoot, Func<TView> template) : UiCollectionBase<TView>(collectionRoot, template)
    where TView : UiNode
{
    public TView Create()
    {
        var view = Instantiate();
        OnCreated(view);
        return view;
    }

    public void Remove(TView view) => RemoveAt(Views.IndexOf(view));

    public void RemoveAt(int index)
    {
        Views[index].Dispose();
        Views.RemoveAt(index);
    }

    /// <summary>Creates missing items; surplus items are removed from the front.</summary>
    public void Resize(int size)
    {
        while (Count < size) Create();
        while (Count > size) RemoveAt(0);
    }

    public override void Clear() => Resize(0);
}

/// <summary>Despawned items are hidden and used again. Despawning an item twice has no further effect.</summary>
public class UiPooledCollection<TView>(UiNode collectionRoot, Func<TView> template) : UiCollectionBase<TView>(collectionRoot, template)
    where TView : UiNode
{
    readonly Queue<TView> pool = new();

    public TView Create()
    {
        var view = Take();
        OnCreated(view);
        return view;
    }

    protected TView Take() => pool.TryDequeue(out var old) ? old : Instantiate();

    public void Despawn(TView view)
    {
        if (!Views.Remove(view)) return;
        view.IsActive = false;
        OnDespawn(view);
        pool.Enqueue(view);
    }

    protected virtual void OnDespawn(TView view) { }

    public override void Clear()
    {
        while (Count > 0) Despawn(this[0]);
    }
}

/// <summary>An item that gets its content each time it is used. Not in use: see UiPooledCollection with a TParam.</summary>
public interface IParametrizedView<in TParam>
{
    void Parametrize(TParam param);
}

/// <summary>Items get their content before they are shown. Several values are passed as a tuple. Not in use.</summary>
public class UiPooledCollection<TParam, TView>(UiNode collectionRoot, Func<TView> template)
    : UiPooledCollection<TView>(collectionRoot, template) where TView : UiNode, IParametrizedView<TParam>
{
    public TView Create(TParam param)
    {
        var view = Take();
        view.Parametrize(param);
        OnCreated(view);
        return view;
    }
}

/// <summary>Items can despawn themselves, without a reference to their collection.</summary>
public class UiDespawnablePooledCollection<TView>(UiNode collectionRoot, Func<TView> template)
    : UiPooledCollection<TView>(collectionRoot, template) where TView : UiNode, IDespawnable
{
    readonly Subject<Unit> onItemDespawn = new();

    /// <summary>Raised after an item has despawned.</summary>
    public Observable<Unit> OnItemDespawn => onItemDespawn;

    protected override void OnCreated(TView view)
    {
        base.OnCreated(view);
        view.SetDespawn(() => Despawn(view));
    }

    protected override void OnDespawn(TView view) => onItemDespawn.OnNext(Unit.Default);
}

/// <summary>Items by key; a key can be used only once. Not in use.</summary>
public sealed class UiUniqueCollection<TKey, TView>(UiNode collectionRoot, Func<TKey, TView> template) : IReadOnlyCollection<TView>
    where TKey : notnull where TView : UiNode
{
    readonly Foundation.OrderedDictionary<TKey, TView> views = new();

    public int Count => views.Count;
    public TView? this[TKey key] => views[key];
    public bool Contains(TKey key) => views.ContainsKey(key);

    public TView Create(TKey key)
    {
        if (Contains(key)) throw new ArgumentException($"[UiUniqueCollection] {key} is there already", nameof(key));
        var view = collectionRoot.Add(template(key));
        views.Add(key, view);
        return view;
    }

    public void Remove(TKey key)
    {
        if (views.Remove(key, out var view)) view!.Dispose();
    }

    public void Clear()
    {
        while (Count > 0) Remove(views.GetAt(0).Key);
    }

    public IEnumerator<TView> GetEnumerator() => views.Values.OfType<TView>().GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
