using Loom.Ui;
using Tilewake.Frame;

namespace Tilewake.Ui.Framework;

public interface IUiFilter
{
    /// <summary>Blocks every touch.</summary>
    bool BlockAll { get; set; }

    /// <summary>
    /// Lets only nodes with these ids be pressed, and none be moved by drags or the wheel. Further calls add ids; <see cref="DropFilter"/>
    /// removes all.
    /// </summary>
    void SetFilter(params IEnumerable<int> ids);

    void DropFilter();
}

/// <summary>
/// Blocks touches on the interface of the game scene, either all of them or all but those on a few buttons. Other layers, such as error
/// messages, can still be touched. A world reset ends the block.
/// </summary>
public sealed class CustomGraphicRaycaster : IUiFilter, IHitFilter, IResetable, IDisposable
{
    readonly Pointers pointers;
    readonly UiRoot root;
    readonly List<int> filter = [];

    public CustomGraphicRaycaster(Pointers pointers, UiRoot root)
    {
        this.pointers = pointers;
        this.root = root;
        pointers.Filters.Add(this);
    }

    public bool BlockAll { get; set; }

    public void SetFilter(params IEnumerable<int> ids) => filter.AddRange(ids);
    public void DropFilter() => filter.Clear();

    bool IsBlocking => BlockAll || filter.Count > 0;

    public bool CanMove(UiNode node) => !IsBlocking || node.Root != root;

    public void Prune(List<UiNode> hits)
    {
        if (IsBlocking) hits.RemoveAll(node => node.Root == root && (BlockAll || !filter.Contains(node.Id)));
    }

    public void Reset()
    {
        BlockAll = false;
        DropFilter();
    }

    public void Dispose() => pointers.Filters.Remove(this);
}
