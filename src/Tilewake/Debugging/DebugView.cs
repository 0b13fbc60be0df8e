/*
 * Builds the developers' interface: a panel of buttons and measurements, a log console, and the
 * layer that carries both. DebugView only creates the controls and offers them as properties; the
 * debug systems fill the texts and subscribe to the buttons. Log entries go from the program's
 * logger into a static listener, and LogConsole fetches them whenever it is drawn. DebugCanvas
 * puts both views under one root and connects it to the pointers and the frame loop until it is
 * disposed.
 */
using Loom.Frames;
using Loom.Ui;
using Serilog.Core;
using Serilog.Events;
using Tilewake.Ui.Framework;

namespace Tilewake.Debugging;

/// <summary>The developers' panel. Its texts are not translated.</summary>
public sealed class DebugView : UiView
{
    public DebugView(Skin skin)
    {
        IsActive = true;
        DebugViewGroup = Add(new Column { Anchor = Anchor.TopLeft, Position = Px(7, -38), Spacing = Px(3), Across = 0 });
        // Placed beside DebugPanelGroup, not in it, so that it still works when that group is made
        // untouchable.
        HideUiButton = addButton(DebugViewGroup, "Hide");
        DebugPanelGroup = DebugViewGroup.Add(new Column { Spacing = Px(3), Across = 0 });
        OpenDebugButton = addButton(DebugPanelGroup, "Debug");
        // Closed at first; OpenDebugButton, which is outside it, switches it on and off.
        RootGo = DebugPanelGroup.Add(
            new Column(skin["panel"]) { Padding = (Px(9), Px(8)), Spacing = Px(3), Across = 0, Catches = true, IsActive = false });
        FpsText = RootGo.Add(new Label());
        TotalAllocatedMemoryText = RootGo.Add(new Label());
        TotalReservedMemoryText = RootGo.Add(new Label());
        TimeScaleText = RootGo.Add(new Label());
        TimeScaleSlider = RootGo.Add(new Regulator(skin) { Size = Px(90, 9) });
        ConsoleButton = addButton(RootGo, "Log");
        DropDailyLimitButton = addButton(RootGo, "More energy today");
        OpenAllTechnologiesButton = addButton(RootGo, "Learn everything");

        Button addButton(UiNode place, string text)
        {
            var button = place.Add(new TextButton(skin) { Name = "[DebugView] Button - " + text });
            button.Label.Text = text;
            return button;
        }
    }

    public Label FpsText { get; }
    public Button OpenDebugButton { get; }
    public UiNode RootGo { get; }
    public Label TimeScaleText { get; }
    public Slider TimeScaleSlider { get; }
    public Button ConsoleButton { get; }

    /// <summary>Can also be pressed while everything else is hidden, to show it again.</summary>
    public Button HideUiButton { get; }

    public Button DropDailyLimitButton { get; }
    public Button OpenAllTechnologiesButton { get; }

    /// <summary>Everything visible in the panel.</summary>
    public UiNode DebugViewGroup { get; }

    /// <summary>Everything in the panel that can be touched, except for <see cref="HideUiButton"/>.</summary>
    public UiNode DebugPanelGroup { get; }

    public Label TotalAllocatedMemoryText { get; }
    public Label TotalReservedMemoryText { get; }
}

/// <summary>The latest lines of the log.</summary>
public sealed class LogConsole : UiView
{
    /// <summary>
    /// The console keeps this many entries, and this many characters of each.
    /// </summary>
    const int Lines = 24, Columns = 150;

    /// <summary>
    /// Keeps the latest entries. The logger may call Emit on any thread while the interface reads,
    /// so both take the same lock.
    /// </summary>
    sealed class Listener : ILogEventSink
    {
        readonly Queue<string> lines = new();

        public void Emit(LogEvent entry)
        {
            // Line breaks become spaces, so that one entry is one line and the limit on entries
            // also limits the height. Of an exception only the message is shown, not the stack
            // trace.
            string text = $"{entry.Timestamp:HH:mm:ss} {entry.RenderMessage()} {entry.Exception?.Message}".ReplaceLineEndings(" ");
            lock (lines)
            {
                lines.Enqueue(text.Length > Columns ? text[..Columns] : text);
                // One is added at a time, so removing one is enough: the 25th entry pushes out the
                // oldest.
                if (lines.Count > Lines) lines.Dequeue();
            }
        }

        public string Read()
        {
            // The join must finish inside the lock, because a queue that changes while it is
            // enumerated throws an exception.
            lock (lines) return string.Join('\n', lines);
        }
    }

    /// <summary>
    /// Static, so that the logger can be given the sink before any LogConsole exists; entries from
    /// that time appear later too.
    /// </summary>
    static readonly Listener listener = new();

    readonly Label text;

    public LogConsole()
    {
        text = Add(new Label { Anchor = Anchor.TopLeft, Position = Px(130, -36), Color = Color.white, Outline = Skin.Ink });
    }

    /// <summary>Must be added to the program's logger.</summary>
    public static ILogEventSink Sink => listener;

    protected override void Draw(UiPainter painter)
    {
        // Fetching the text here keeps Emit, and the threads that log, away from the label.
        text.Text = listener.Read();
        // The dark ground reaches 4 beyond the text at the sides and 3 above and below, hence
        // twice that in the size.
        var ground = new Rect(text.Rect.position - Px(4, 3), text.Rect.size + Px(8, 6));
        painter.Draw(null, painter.ToScreen(ground), Skin.Ink.WithAlpha(0.75f));
    }
}

/// <summary>The user interface layer for the developers' tools, above all others.</summary>
public sealed class DebugCanvas : IDisposable
{
    readonly LayerHooks hooks;

    public DebugCanvas(Assets assets, DebugView view, LogConsole console, Pointers pointers, FrameLoop loop, IHost host)
    {
        Root = new UiRoot(assets.Font) { Order = 20 };
        Root.Add(console);
        Root.Add(view);
        hooks = new(Root, pointers, loop, host);
    }

    public UiRoot Root { get; }

    public void Dispose() => hooks.Dispose();
}
