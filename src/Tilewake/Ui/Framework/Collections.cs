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

/// <summary>What is removed is gone for good.</summary>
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

    /// <summary>Makes what is missing; what is too much goes from the front.</summary>
    public void Resize(int size)
    {
        while (Count < size) Create();
        while (Count > size) RemoveAt(0);
    }

    public override void Clear() => Resize(0);
}

/// <summary>Items are hidden and used again instead of being made anew. One given back twice is free once.</summary>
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

/// <summary>An item that is told what it shows each time that it comes into use.</summary>
public interface IParametrizedView<in TParam>
{
    void Parametrize(TParam param);
}

/// <summary>Items know what they show before they are seen. Several values go together as a tuple.</summary>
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

/// <summary>Items give themselves back, without knowing where they belong.</summary>
public class UiDespawnablePooledCollection<TView>(UiNode collectionRoot, Func<TView> template)
    : UiPooledCollection<TView>(collectionRoot, template) where TView : UiNode, IDespawnable
{
    readonly Subject<Unit> onItemDespawn = new();

    /// <summary>Tells that one has left.</summary>
    public Observable<Unit> OnItemDespawn => onItemDespawn;

    protected override void OnCreated(TView view)
    {
        base.OnCreated(view);
        view.SetDespawn(() => Despawn(view));
    }

    protected override void OnDespawn(TView view) => onItemDespawn.OnNext(Unit.Default);
}

/// <summary>Items that are found by a key, of which each is there once.</summary>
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
