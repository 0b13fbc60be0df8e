using Loom.Ui;

namespace Tilewake.Ui.Framework;

public interface IUiView
{
    bool IsShow { get; }
    void Show();
    void Hide();

    /// <summary>0 is drawn over all its siblings.</summary>
    void SetOrder(int index);

    /// <summary>The elements that are visible now.</summary>
    IEnumerable<IUiElement> GetUiElements();
}

/// <summary>A part of the screen that a controller shows and hides. It fills its layer unless it says otherwise.</summary>
public abstract class UiView : UiNode, IUiView
{
    protected UiView()
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        IsActive = false;
    }

    public bool IsShow => IsActive;
    public void Show() => IsActive = true;
    public void Hide() => IsActive = false;

    public void SetOrder(int index)
    {
        if (Parent is { } parent) SetSiblingIndex(parent.Children.Count - 1 - index);
    }

    public IEnumerable<IUiElement> GetUiElements() => Descendants().Where(node => node.IsVisible).OfType<IUiElement>();
}
