/*
 * Opens the windows, tabs, dialogs and messages of the game one after another and measures their
 * layout. Check does the measuring: it compares the rectangles of buttons, panels and texts with
 * those of their holders, and names the place and the language when one does not fit.
 * Texts_fit_in_every_language prepares a world with a settler, a village and a saved slot, then
 * takes the same tour in each language. A step of the tour relies on the window the step before
 * has left open, so the order of opening and closing matters.
 */
using Loom.Input;
using Loom.Ui;
using Tilewake.Messages;
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>In every language each text fits into its button, panel or screen, and each button and panel into the screen.</summary>
public sealed class TextsTest : AGameTest
{
    protected override void SubstituteResources() => Mock.MapWithSize(32);

    void Check(string place)
    {
        // Gives a window that was just opened some frames to take its final layout before it is
        // measured.
        SkipFrames(20);
        // A panel grows with its text, so a long text could push it over the edge of the screen. Bubbles belong to the map and may be there
        foreach (var part in GetViews<UiNode>().Where(part =>
            part is Button or Panel { Patch: not null } && part.Parent is not BubbleItemView))
        {
            // Climbs to the nearest ancestor that clips or, if none does, to the topmost one.
            // Inside a clipping holder a part may reach over the edge, since the rest is cut off
            // there. Otherwise the intersection equals the part only if nothing of it sticks out.
            var holder = part.Parent!;
            while (holder is { Clips: false, Parent: { } next }) holder = next;
            Assert.True(holder.Clips || holder.Rect.Intersect(part.Rect) == part.Rect,
                $"{place}, {Get<ILocalizationProvider>().CurrentLanguage}: {part} leaves the screen");
        }
        // Holds the texts already measured together with their parents, so each new label is
        // compared with the earlier ones and no pair is checked twice.
        var lines = new List<(UiNode? Line, Rect Text)>();
        // Messages about errors lie over all windows, in a root of their own
        var nodes = Get<UiRoot>().Descendants().Concat(Get<ErrorView>().Descendants());
        foreach (var label in nodes.OfType<Label>().Where(l => l is { IsVisible: true, Text.Length: > 0 }))
        {
            // The width of the longest line as drawn: the font's own measure, scaled by UiNode.Art
            // and the label's zoom.
            float width = label.Text.Split('\n').Max(line => label.Root!.Font.Measure(line)) * UiNode.Art * label.Zoom;
            // A label that wraps is higher than one line of its font. The 1 allows for rounding.
            bool isOneLine = label.Measure().Y <= label.Root!.Font.LineHeight * UiNode.Art * label.Zoom + 1;
            // A single line is taken at its real width, centred in the label. A text 140 wide in a
            // label from 0 to 100 reaches from -20 to 120, and so its overflow is noticed. A text
            // of several lines counts as the whole label.
            var text = isOneLine ? new Rect(label.Rect.center.X - width / 2, label.Rect.y, width, label.Rect.height) : label.Rect;
            foreach (var (line, other) in lines)
                Assert.False(line == label.Parent && other.Overlaps(text),
                    $"{place}, {Get<ILocalizationProvider>().CurrentLanguage}: \"{label.Text}\" lies on the text beside it");
            lines.Add((label.Parent, text));
            bool hasBackground = false;
            // The climb ends at a holder that clips, so a text in such a holder is not measured
            // against anything from there on outwards.
            for (var holder = label.Parent; holder is { Clips: false }; holder = holder.Parent)
            {
                // A text must fit into the background drawn directly behind it: titles stand on a board that is wider than the window
                bool isBackground = holder is Button { Look.Normal: not null } or Panel { Patch: not null };
                // Two kinds of holder are checked: the nearest background and the UiRoot.
                // Backgrounds further out are passed over once one has been found.
                if (holder is not UiRoot && (!isBackground || hasBackground)) continue;
                hasBackground |= isBackground;
                // One unit of tolerance on each side keeps rounding from failing the test.
                Assert.True(text.x >= holder.Rect.x - 1 && text.xMax <= holder.Rect.xMax + 1 && text.y >= holder.Rect.y - 1
                    && text.yMax <= holder.Rect.yMax + 1,
                    $"{place}, {Get<ILocalizationProvider>().CurrentLanguage}: \"{label.Text}\" leaves {holder}");
            }
        }
    }

    /// <summary>Half a large screen, an upright screen, and the smallest possible window.</summary>
    [Theory]
    [InlineData(1280, 1440), InlineData(1080, 1920), InlineData(880, 520)]
    public void Windows_can_be_closed_on_every_screen(int width, int height)
    {
        RunGame();
        Host.ScreenSize = new(width, height);
        string[] widest = [WindowNames.STORE, WindowNames.TECHNOLOGIES, WindowNames.SLOT_MACHINE, WindowNames.SELECT_WORLD];
        foreach (string window in widest)
        {
            Get<Loom.Signals.SignalBus>().OpenWindow(window, EWindowLayer.Local);
            SkipFrames(3);
            var screen = Get<UiRoot>().Rect;
            // Single throws unless exactly one sheet is visible, so each window has to be closed
            // before the next is opened.
            var closing = Get<UiRoot>().Descendants().OfType<Sheet>().Single(sheet => sheet.IsVisible).CloseButton.Rect;
            Assert.True(closing.xMax <= screen.xMax && closing.yMax <= screen.yMax, $"{window} does not fit");
            Get<Loom.Signals.SignalBus>().BackWindow(EWindowLayer.Local);
        }
    }

    /// <summary>The usual window, and the smallest possible one.</summary>
    [Theory]
    [InlineData(1280, 720), InlineData(800, 520)]
    public void Texts_fit_in_every_language(int width, int height)
    {
        RunGame(32, ETileType.Plain);
        Host.ScreenSize = new(width, height);
        var languages = Get<ILocalizationProvider>();
        var signals = Get<Loom.Signals.SignalBus>();
        Take(EToolType.Human);
        UseTool(MapCenter);
        WaitFor("A settler", () => Get<SettlementContext>().GetEntities() is [{ population.Value: 1 }], 2);
        Get<InputContext>().ReplaceCurentUnit(Get<GameContext>().GetEntities().Single(e => e.isUnit).uid.Value);
        Get<InputContext>().ReplaceCurentSettlement(Get<SettlementContext>().GetEntities()[0].uid.Value);
        var worlds = Get<ISaveOrLoadWorldService>();
        // Slot 0 gets a saved world, so that pressing WorldItem0 later leads to the dialog with
        // Load, Save and Delete. The callback does nothing; the wait below asks HasProgress
        // instead.
        worlds.SaveProgress(0, _ => { });
        WaitFor("A world in a slot", () => worlds.HasProgress(0), 10);
        // The question before leaving is longest while the game no longer saves by itself
        Get<ICrashChecker>().HasExceptions = true;
        SkipFrames(2);
        // The exception flag brings up an error message, which has to be gone before the tour
        // starts.
        Get<ErrorView>().OkButton.Press();
        foreach (var language in languages.AvailableLanguages)
        {
            languages.CurrentLanguage = language;
            // Set again in each pass, so that the info tab is measured with the same age in every
            // language.
            Get<WorldContext>().infoEntity!.ReplaceAge(new(0, 10, 128));
            Press("[ToolPanelView] Button - InfoTabItemView");
            Check("Info");
            // Goes through the enum itself, so a new category is checked without a change here.
            foreach (var category in Enum.GetValues<EToolCategory>())
            {
                ClickOnToolCategoryTab(category);
                Check($"{category}");
            }
            foreach (string window in (ReadOnlySpan<string>)
                [WindowNames.UNLOCK_WORLD_SLOT_BY_ADS, WindowNames.REQUIRED_INTERNET, WindowNames.INVITE_TO_DISCORD,
                    WindowNames.UNIT_INFORMATION, WindowNames.SETTLEMENT_INFORMATION])
            {
                signals.OpenWindow(window, EWindowLayer.Local);
                Check(window);
                signals.BackWindow(EWindowLayer.Local);
            }
            foreach (string item in (ReadOnlySpan<string>)["NewGame", "Worlds", "Settings"])
            {
                Press("[MenuView] Button - Menu");
                Check("Menu");
                Press("[MenuView] Button - " + item);
                Check(item);
                if (item == "Worlds")
                {
                    // WorldItem1 was not saved by this test, so its window is checked apart from
                    // that of slot 0. Going back returns to the list, where the next press finds
                    // WorldItem0.
                    Press("[SelectWorldView] Button - WorldItem1");
                    Check("Slot");
                    signals.BackWindow(EWindowLayer.Local);
                    Press("[SelectWorldView] Button - WorldItem0");
                    foreach (string question in (ReadOnlySpan<string>)["Load", "Save", "Delete"])
                    {
                        Press("[SaveLoadView] Button - " + question);
                        Check(question);
                        signals.BackWindow(EWindowLayer.Local);
                    }
                }
                if (item == "NewGame")
                {
                    Press("[CreateWorldView] Button - Create");
                    Check("Question");
                    // Messages come at any time. Over two dialogs there is least room for them
                    signals.Fire(ErrorTexts.AutoSaveStopped);
                    Check("Message over a question");
                    Get<ErrorView>().OkButton.Press();
                }
                // Returns to the root window from any depth: after NewGame two dialogs are still
                // open, after Settings just one window. The next pass needs the menu button again.
                signals.Fire(new SignalOpenRootWindow(), EWindowLayer.Local);
                SkipFrames(20);
            }
            foreach (string window in (ReadOnlySpan<string>)[WindowNames.STORE, WindowNames.SLOT_MACHINE, WindowNames.TECHNOLOGIES])
            {
                signals.OpenWindow(window, EWindowLayer.Local);
                Check(window);
                // Only the slot machine has a second state to measure. Its button text is switched
                // directly, without a spin or any energy. None of these three windows is closed
                // here; the return to the root window comes after the products and technologies.
                if (window != WindowNames.SLOT_MACHINE) continue;
                Get<SlotsView>().ChangeSpinButtonText(isAutoSpin: true);
                Check("Wheels that turn by themselves");
            }
            foreach (var pack in Enum.GetValues<EProductId>())
            {
                // The product is looked up by the name of the enum value, so each value of
                // EProductId needs a product with the same id.
                var product = Get<IPurchaseService>().GetProductById(pack.ToString())!;
                signals.Fire(new SignalOpenBuySmallProductConfirmationWindow(new(pack, product)));
                Check($"{pack}");
                signals.BackWindow(EWindowLayer.Local);
            }
            foreach (var technology in Get<ITechnologyDatabase>().Settings)
            {
                signals.Fire(new SignalOpenBuyTechnologyWindow(technology.Era, technology.Type));
                Check(technology.Name);
                signals.BackWindow(EWindowLayer.Local);
            }
            signals.Fire(new SignalOpenRootWindow(), EWindowLayer.Local);
            SkipFrames(2);
            // Escape is pressed at the root window, where it brings up the question about leaving;
            // hence the return to the root just before. Cancel then keeps the game running for the
            // next language.
            Host.Input.Pressed.Add(Key.Escape);
            SkipFrames(2);
            AssertUiViewActive<ErrorView>(0);
            Check("Leave");
            Get<ErrorView>().CancelButton.Press();
            // Reads the public fields by reflection, so a new error text is checked without a
            // change here. Each field must be static and hold a SignalOpenErrorWindow, otherwise
            // GetValue or the cast throws.
            foreach (var error in typeof(ErrorTexts).GetFields())
            {
                signals.Fire((SignalOpenErrorWindow)error.GetValue(null)!);
                Check(error.Name);
                Get<ErrorView>().OkButton.Press();
            }
            foreach (string message in (ReadOnlySpan<string>)["spawn_human", "intro_energy", "intro_slot_machine", "intro_technology"])
            {
                signals.Fire(new SignalOpenTextTutorialWindow("tutorial.message." + message));
                Check(message);
                signals.BackWindow(EWindowLayer.Local);
            }
            foreach (string message in (ReadOnlySpan<string>)["hello", "end"])
            {
                // One word serves for both text and picture: hello gives the key
                // tutorial.message.hello and the skin entry tutorial/hello.
                signals.Fire(new SignalOpenTutorialWindow("tutorial.message." + message, Get<Skin>()["tutorial/" + message]));
                Check(message);
                signals.BackWindow(EWindowLayer.Local);
            }
        }
    }
}
