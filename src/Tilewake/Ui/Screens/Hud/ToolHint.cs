using Loom.Frames;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>Names the tool on which the pointer rests, a locked one too.</summary>
public sealed class ToolHintHandler(IHintPanelHandler hint, Pointers pointers, FrameLoop loop)
    : APanelHandler<ToolPanelView>, IDisposable
{
    // Time until the first name appears. While one is shown, the names of other tools appear at once
    const float RestTime = 0.25f;

    IDisposable hook = Disposable.Empty;
    EToolType? tool;
    float rested;
    bool isNamed;

    public override void Initialize(ToolPanelView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        hint.Initialize(view.ToolHint, layer);
        hook = loop.Add(FramePhase.Late, Update);
    }

    void Update()
    {
        var item = Find(pointers.Hovered);
        if (item?.ToolType != tool)
        {
            tool = item?.ToolType;
            rested = 0;
            isNamed = false;
        }
        if (tool is null)
        {
            if (hint.Enable) hint.Enable = false;
            return;
        }
        rested += loop.Clock.UnscaledDeltaTime;
        if (isNamed || !hint.Enable && rested < RestTime) return;
        isNamed = true;
        // The brush to the left of the tools would cover the note
        hint.ShowHint(item!, StringUtils.ToLocalizationPattern("tool.name." + tool), View.ToolScrollPages.Rect.x);
        hint.Enable = true;
    }

    static ToolItemView? Find(UiNode? node)
    {
        while (node is not null and not ToolItemView) node = node.Parent;
        return node as ToolItemView;
    }

    public void Dispose() => hook.Dispose();
}
