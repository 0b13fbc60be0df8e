using Loom.Frames;
using Loom.Signals;
using R3;
using Tilewake.Frame;
using Tilewake.Messages;
using Tilewake.Outside;
using Tilewake.Tools;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>Lets the player choose what the next touch on the map does.</summary>
public sealed class ToolPanelController(ToolPanelView view, IToolIconsDatabase icons, IBrushService brushes, IToolService tools,
    IToolsDatabase database, IToolLockService locks, IMainInfoPanelHandler mainInfo, IUiReflectionManager reflection,
    ToolHintHandler toolHint, ITutorialService tutorial, SignalBus signalBus, FrameLoop loop)
    : UiController<ToolPanelView>(view), IInitializable, IStartable, IResetable
{
    const float ToolSpacing = ToolPanelView.Gap / 2;

    readonly CompositeDisposable items = [];

    // Unlocked tools that still show a lock, since the player hasn't seen it come off
    readonly HashSet<EToolType> news = [];
    EToolCategory? currentCategory;

    public void Initialize()
    {
        mainInfo.Initialize(View.MainInfoView, EWindowLayer.Local);
        toolHint.Initialize(View, EWindowLayer.Local);
        var categories = new[] { EToolCategory.Landscape, EToolCategory.Unit, EToolCategory.NaturePhenomena, EToolCategory.Destroy };
        for (int i = 0; i < categories.Length; i++)
        {
            var category = categories[i];
            View.HorizontalTabs.Elements[i].OnClickAsObservable().Subscribe(_ => ShowToolsFromCategory(category));
        }
        View.HorizontalTabs.Elements[categories.Length].OnClickAsObservable().Subscribe(_ => ShowMainInfo());
        // The tutorial points at tools, so the pages can't be dragged at the first start
        View.ToolScrollPages.CanDrag = !tutorial.IsFirstStart();
        View.ToolScrollPages.ViewportSizeChanged.Subscribe(_ => OnViewportSizeChanged());
        locks.OnToolUnlocked.Subscribe(unlocked => OnToolUnlocked(unlocked.ToolType)).AddTo(Subscriptions);
        loop.Add(FramePhase.Late, ShowNews).AddTo(Subscriptions);
    }

    /// <summary>Each world begins with the same tab.</summary>
    public void Start()
    {
        // At each start, tools of technologies learned earlier are unlocked again: these aren't news
        news.Clear();
        View.HorizontalTabs.Initialize();
    }

    void OnToolUnlocked(EToolType type)
    {
        news.Add(type);
        View.ToolPooledCollection.FirstOrDefault(item => item.ToolType == type)?.KeepLock();
    }

    // A lock springs off as soon as the player sees the tool and no window lies over it
    void ShowNews()
    {
        if (news.Count == 0 || !InFocus || !View.ToolsContainer.IsActive) return;
        foreach (var item in View.ToolPooledCollection)
            if (item.ToolType is { } type && View.ToolScrollPages.Rect.Contains(item.Rect.center) && news.Remove(type)) item.SpringLock();
    }

    public void Reset() => ClearToolsPanel();

    void ShowToolsFromCategory(EToolCategory category)
    {
        currentCategory = category;
        ClearToolsPanel();
        View.SetToolPanelActive(true);
        tools.SelectToolCategory(category);
        Fill(category);
        View.ToolScrollPages.ResetScroll();
    }

    // Each page is filled up with empty cells
    void Fill(EToolCategory category)
    {
        var all = database.GetCategory(category).Tools;
        int perPage = 2 * RecalculateToolView(), cells = (all.Length + perPage - 1) / perPage * perPage;
        for (int i = 0; i < cells; i++)
        {
            var item = View.ToolPooledCollection.Create();
            reflection.Reflect(item);
            item.Name = "[ToolPanelView] Button - ToolItemView" + i;
            if (i < all.Length) ConfigureToolItemView(item, all[i].Type);
        }
    }

    /// <summary>Spaces the columns so that they fill a page exactly.</summary>
    /// <returns>How many columns a page has.</returns>
    int RecalculateToolView()
    {
        var (columns, spacing) = PagesUtils.CalculatePages(View.ToolScrollPages.ViewportSize, View.ToolGrid.Cell, ToolSpacing,
            EScrollDirection.Horizontal);
        View.ToolGrid.Spacing = new(spacing, ToolPanelView.Gap);
        View.ToolScrollPages.Spacing = spacing;
        return columns;
    }

    void ConfigureToolItemView(ToolItemView item, EToolType type)
    {
        item.ToolType = type;
        item.SetIcon(icons.Get(type));
        if (news.Contains(type)) item.KeepLock();
        else item.SetLocked(locks.GetLockType(type));
        if (tools.CurrentTool == type) item.SetIsOn(true);
        items.Add(item.OnValueChangedAsObservable().Subscribe(isOn => OnToolChange(type, isOn)));
        items.Add(item.UnlockButton.OnClickAsObservable().Subscribe(_ => OnUnlockToolClick(type)));
    }

    void OnToolChange(EToolType type, bool isOn)
    {
        brushes.IsDrawModeActive = false;
        if (isOn) tools.SetTool(type);
        else tools.RemoveTool(type);
    }

    void OnUnlockToolClick(EToolType type) => signalBus.Fire(new SignalOpenUnlockToolByTechnologyWindow(type, icons.Get(type)));

    void ShowMainInfo()
    {
        ClearToolsPanel();
        View.SetToolPanelActive(false);
    }

    void ClearToolsPanel()
    {
        brushes.IsDrawModeActive = false;
        tools.RemoveCurrentTool();
        Empty();
    }

    void Empty()
    {
        // Unsubscribe first: clearing the cells switches them off, which must not drop the chosen tool
        items.Clear();
        View.ToolPooledCollection.Clear();
    }

    // Fills the pages anew. The chosen tool stays chosen
    void OnViewportSizeChanged()
    {
        if (currentCategory is not { } category || !View.ToolsContainer.IsActive) return;
        Empty();
        Fill(category);
    }

    public override void Dispose()
    {
        items.Dispose();
        base.Dispose();
    }
}
