/*
 * Runs a WindowsController on its own signal bus with four small windows and checks which of them
 * show, which has the focus and which signals are sent. The nested view only records what the
 * stack tells it: shown or hidden, and when it was last brought to the front. The tests open and
 * close windows through the bus, then read the windows back as text or compare the log of signals.
 * Each test case gets a fresh instance of the class, so it begins with no window open.
 */
using Autofac;
using Loom.Signals;
using Tilewake.Ui.Framework;

namespace Tilewake.Tests.Ui;

/// <summary>Which windows are visible when they open over each other and close again.</summary>
public sealed class WindowStackTests : IDisposable
{
    sealed class Sign : UiElementView
    {
        public bool IsLit { get; private set; }
        public override void Highlight() => IsLit = true;
        public override void Reset() => IsLit = false;
    }

    sealed class View : IUiView
    {
        /// <summary>
        /// Shared by all views and never set back, so the numbers keep growing from test to test.
        /// Only their order means anything.
        /// </summary>
        static int raised;

        public readonly Sign Sign = new() { Name = "Sign" };

        /// <summary>Views that came to the front later are drawn over the others.</summary>
        public int Front { get; private set; }
        public bool IsShow { get; private set; }
        public void Show() => IsShow = true;
        public void Hide() => IsShow = false;
        /// <summary>
        /// The index is ignored: the view that was called last counts as the topmost.
        /// </summary>
        public void SetOrder(int index) => Front = ++raised;
        public IEnumerable<IUiElement> GetUiElements() => [Sign];
    }

    sealed class Controller() : UiController<View>(new());

    abstract class Window(string name) : WindowBase(name, new Controller())
    {
        // "!" marks windows with the focus
        public int Front => ((View)Controllers[0].UiView).Front;

        /// <summary>
        /// A hidden window gives an empty text, which the theory below filters out.
        /// </summary>
        public override string ToString() => !Controllers[0].UiView.IsShow ? "" : Controllers[0].InFocus ? Name + "!" : Name;
    }

    sealed class Hud() : Window("Hud");
    sealed class Screen() : Window("Screen");
    /// <summary>
    /// A plain pop-up leaves the Hud visible but is hidden itself when Machine opens over it: "Hud
    /// Question Machine" shows "Hud Machine!".
    /// </summary>
    sealed class Question() : Window("Question"), IPopUp;
    /// <summary>
    /// With INoneHidden beside IPopUp, the window under it still gives way, but Machine stays
    /// visible when Question opens over it.
    /// </summary>
    sealed class Machine() : Window("Machine"), IPopUp, INoneHidden;

    readonly SignalBus bus = new();
    readonly IContainer container;
    /// <summary>
    /// The order matters: a test below takes Machine as windows[3].
    /// </summary>
    readonly Window[] windows = [new Hud(), new Screen(), new Question(), new Machine()];
    readonly WindowsController stack;
    readonly List<string> told = [];

    public WindowStackTests()
    {
        var builder = new ContainerBuilder();
        foreach (var window in windows) builder.RegisterInstance(window).As<IWindow>();
        container = builder.Build();
        // The signals are bound to the layer before the stack and the log subscribe to them.
        bus.BindUiSignals(EWindowLayer.Local);
        stack = new(container, bus, new(), EWindowLayer.Local);
        stack.Initialize();
        bus.Subscribe<SignalShowWindow>(signal => told.Add("show " + signal.Window.Name), EWindowLayer.Local);
        bus.Subscribe<SignalActiveWindow>(signal => told.Add("active " + signal.Window.Name), EWindowLayer.Local);
        bus.Subscribe<SignalCloseWindow>(signal => told.Add("close " + signal.Window.Name), EWindowLayer.Local);
    }

    public void Dispose()
    {
        // The stack was given the container, so it goes first.
        stack.Dispose();
        container.Dispose();
    }

    /// <param name="steps">Names of windows to open; "&lt;" goes back, and "&lt;" with a name closes that window.</param>
    /// <param name="seen">The visible windows, the topmost last.</param>
    [Theory]
    [InlineData("Hud", "Hud!")]
    [InlineData("Hud Machine", "Hud Machine!")]
    [InlineData("Hud Machine Question", "Hud Machine Question!")]
    [InlineData("Hud Machine Question <", "Hud Machine!")]
    [InlineData("Hud Machine Question < <", "Hud!")]
    [InlineData("Hud Question Machine", "Hud Machine!")]
    [InlineData("Hud Question Machine <", "Hud Question!")]
    [InlineData("Hud Screen", "Screen!")]
    [InlineData("Hud Screen <", "Hud!")]
    [InlineData("Hud Machine Question Screen", "Screen!")]
    [InlineData("Hud Machine Question Screen <", "Hud Machine Question!")]
    [InlineData("Hud Machine Question Screen < < <", "Hud!")]
    [InlineData("Hud Machine Machine <", "Hud Machine!")]
    [InlineData("Hud Nowhere < <", "")]
    [InlineData("Hud Machine Question <Machine", "Hud Question!")]
    [InlineData("Hud Question Screen <Question", "Screen!")]
    [InlineData("Hud Question Screen <Question <", "Hud!")]
    [InlineData("Hud Machine Question Machine <Machine", "Hud Machine Question!")]
    [InlineData("Hud Machine <Screen", "Hud Machine!")]
    public void Only_what_belongs_together_shows(string steps, string seen)
    {
        // A lone "<" has to be tested first, as it also begins with '<' and would look for a
        // window without a name. In "Hud Question Screen <Question <" Question is closed while
        // Screen hides it, so the step back leads to Hud. In "Hud Machine Machine <" the step back
        // undoes only the second opening.
        foreach (string step in steps.Split(' '))
            if (step == "<") bus.BackWindow(EWindowLayer.Local);
            else if (step[0] == '<')
                bus.CloseWindowOf(windows.Single(w => w.Name == step[1..]).Controllers[0].UiView, EWindowLayer.Local);
            else bus.OpenWindow(step, EWindowLayer.Local);
        var shown = windows.OrderBy(window => window.Front).Select(window => $"{window}").Where(name => name.Length > 0);
        Assert.Equal(seen, string.Join(' ', shown));
    }

    [Fact]
    public void Events_of_windows_come_in_order()
    {
        foreach (string name in (ReadOnlySpan<string>)["Hud", "Machine", "Question"]) bus.OpenWindow(name, EWindowLayer.Local);
        Assert.Equal(["show Hud", "active Hud", "show Machine", "active Machine", "show Question", "active Question"], told);
        told.Clear();
        // Closes from the top down. Each window that comes to light is reported active before it
        // is closed in its turn.
        stack.Reset();
        Assert.Equal(["close Question", "active Machine", "close Machine", "active Hud", "close Hud"], told);
    }

    [Fact]
    public void Parts_are_found_by_name_in_the_window_in_front()
    {
        using var map = new UiMapperManager(bus, EWindowLayer.Local);
        map.Initialize();
        foreach (string name in (ReadOnlySpan<string>)["Hud", "Machine"]) bus.OpenWindow(name, EWindowLayer.Local);
        var sign = (Sign)windows[3].GetUiElements().Single();
        map.Highlight("Machine.Sign");
        // Highlight is given one dot and GetElementId two; both must lead to the same sign.
        Assert.Equal((true, sign.Id), (sign.IsLit, map.GetElementId("Machine..Sign")));
        map.Reset("Machine.Sign");
        Assert.False(sign.IsLit);
        // Hud is open but not in front, so its parts are unknown for now. A name without a window
        // part is a format error instead.
        Assert.Throws<KeyNotFoundException>(() => map.Highlight("Hud.Sign"));
        Assert.Throws<FormatException>(() => map.Highlight("Sign"));
        bus.BackWindow(EWindowLayer.Local);
        // With Machine closed, Hud is in front again. The check is that this no longer throws.
        map.Highlight("Hud.Sign");
    }
}
