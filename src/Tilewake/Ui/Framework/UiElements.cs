using Loom.Signals;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Framework;

/// <summary>A part of a window that can be found by its name, and pointed out to the player. Not in use: see UiMapperManager.</summary>
public interface IUiElement
{
    string Name { get; }
    int Id { get; }
    void Highlight();
    void Reset();
}

/// <summary>Not in use: see UiMapperManager.</summary>
public abstract class UiElementView : UiNode, IUiElement
{
    public abstract void Highlight();
    public abstract void Reset();
}

/// <summary>The elements of one window by name. A second element of the same name is an error. Not in use: see UiMapperManager.</summary>
public sealed class WindowData(string name, IEnumerable<IUiElement> elements)
{
    readonly Dictionary<string, IUiElement> elements = elements.ToDictionary(element => element.Name);

    public string Name => name;
    public IUiElement? GetElement(string name) => elements.GetValueOrDefault(name);
}

/// <summary>
/// Finds elements of the window in front by paths such as "Store.Close". Not in use: tests find a button by its name, with UiRoot.Find.
/// </summary>
public sealed class UiMapperManager(SignalBus signalBus, EWindowLayer layer) : IInitializable, IDisposable
{
    readonly record struct ElementPath(string Window, string Element)
    {
        public static ElementPath Parse(string text) => text.Split('.', StringSplitOptions.RemoveEmptyEntries) is [var window, var element]
            ? new(window, element) : throw new FormatException("[Path] Path to element not correct: " + text);
    }

    IDisposable subscription = Disposable.Empty;

    public WindowData? WindowData { get; private set; }

    public void Initialize() => subscription = signalBus.Subscribe<SignalActiveWindow>(
        signal => WindowData = new(signal.Window.Name, signal.Window.GetUiElements()), layer);

    public void Highlight(string path) => Find(path).Highlight();
    public void Reset(string path) => Find(path).Reset();
    public int GetElementId(string path) => Find(path).Id;

    IUiElement Find(string text)
    {
        var path = ElementPath.Parse(text);
        return (WindowData?.Name == path.Window ? WindowData.GetElement(path.Element) : null)
            ?? throw new KeyNotFoundException($"[UiMapperManager] {text} is not in the front window, {WindowData?.Name ?? "no window"}");
    }

    public void Dispose() => subscription.Dispose();
}
