using Loom.Ui;
using Tilewake.Frame;

namespace Tilewake.Ui.Framework;

public interface IUiFilter
{
    /// <summary>Nothing can be touched at all.</summary>
    bool BlockAll { get; set; }

    /// <summary>Only nodes with these ids can be touched; ids add up until they are dropped.</summary>
    void SetFilter(params IEnumerable<int> ids);

    void DropFilter();
}

/// <summary>
/// Makes the interface of the game scene deaf, wholly or but for a few buttons. What lies over it, such as a message that something went
/// wrong, still hears. A world reset makes it hear again.
/// </summary>
public sealed class CustomGraphicRaycaster : IUiFilter, IHitFilter, IResetable, IDisposable
{
    readonly Pointers pointers;
    readonly UiRoot root;
    readonly List<int> filter = [];

    public CustomGraphicRaycaster(Pointers pointers, UiRoot root)
    {
        (this.pointers, this.root) = (pointers, root);
        pointers.Filters.Add(this);
    }

    public bool BlockAll { get; set; }

    public void SetFilter(params IEnumerable<int> ids) => filter.AddRange(ids);
    public void DropFilter() => filter.Clear();

    public void Prune(List<UiNode> hits)
    {
        if (BlockAll || filter.Count > 0) hits.RemoveAll(node => node.Root == root && (BlockAll || !filter.Contains(node.Id)));
    }

    public void Reset()
    {
        BlockAll = false;
        DropFilter();
    }

    public void Dispose() => pointers.Filters.Remove(this);
}
