using System.Collections;
using Loom.Ui;

namespace Tilewake.Ui.Framework;

/// <summary>Items of one kind under one node.</summary>
public class UiListCollection<TView>(UiNode root, Func<TView> create) : IReadOnlyList<TView> where TView : UiNode
{
    readonly List<TView> views = [];

    public int Count => views.Count;
    public TView this[int index] => views[index];

    public TView Create()
    {
        var view = root.Add(create());
        views.Add(view);
        return view;
    }

    public void Remove(TView view)
    {
        if (views.Remove(view)) view.Dispose();
    }

    public void Clear()
    {
        foreach (var view in views) view.Dispose();
        views.Clear();
    }

    public IEnumerator<TView> GetEnumerator() => views.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Items of one kind that are hidden and used again instead of being made anew. One given back twice is free once.</summary>
public class UiPooledCollection<TView>(UiNode root, Func<TView> create) : IReadOnlyList<TView> where TView : UiNode
{
    readonly List<TView> views = [];
    readonly Queue<TView> pool = new();

    public int Count => views.Count;
    public TView this[int index] => views[index];

    public TView Create()
    {
        var view = pool.TryDequeue(out var old) ? old : root.Add(create());
        view.SetSiblingIndex(int.MaxValue);
        view.IsActive = true;
        views.Add(view);
        return view;
    }

    public void Despawn(TView view)
    {
        if (!views.Remove(view)) return;
        view.IsActive = false;
        pool.Enqueue(view);
    }

    public void Clear()
    {
        while (views.Count > 0) Despawn(views[0]);
    }

    public IEnumerator<TView> GetEnumerator() => views.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
