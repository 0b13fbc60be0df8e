/*
 * Shows two buttons that open web pages through the host, with one hint panel shared between them.
 * The handler wires the view once, in Initialize: it prepares the hint, then gives each button its
 * page, its click action and its hover text. From then on, clicks and hover changes drive
 * everything.
 */
using Loom.Frames;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

/// <summary>A button that opens a web page.</summary>
public sealed class SocialButtonView(Skin skin, string sign) : SignButton(skin, sign)
{
    [AudioEvent] public Button Button => this;
}

public sealed class SocialPanelView : Column
{
    public SocialPanelView(Skin skin)
    {
        Spacing = Px(3);
        DiscordButton = Add(new SocialButtonView(skin, "people") { Size = Px(27, 25), Name = "[SocialPanelView] Button - Discord" });
        TwitterButton = Add(new SocialButtonView(skin, "news") { Size = Px(27, 25), Name = "[SocialPanelView] Button - Twitter" });
        SocialHintPanelView = new(skin) { Pivot = new(0.9f, 0), IsActive = false };
    }

    public SocialButtonView DiscordButton { get; }
    public SocialButtonView TwitterButton { get; }

    /// <summary>Added to the parent of this panel, where there is more room.</summary>
    public SocialHintPanelView SocialHintPanelView { get; }
}

public interface ISocialPanelHandler : IPanelHandler<SocialPanelView>;

/// <summary>There is a button for each page that has an address.</summary>
public sealed class SocialPanelHandler(ISocialPagesDatabase pages, IHintPanelHandler hint, IUiReflectionManager reflection, IHost host)
    : APanelHandler<SocialPanelView>, ISocialPanelHandler
{
    public override void Initialize(SocialPanelView view, EWindowLayer layer)
    {
        base.Initialize(view, layer);
        hint.Initialize(view.SocialHintPanelView, layer);
        Lead(view.DiscordButton, pages.Discord, "social.discord");
        Lead(view.TwitterButton, pages.Twitter, "social.twitter");
        // Reads the flags that both Lead calls have just set, so it must come after them. One page
        // with an address is enough to keep the panel visible.
        view.IsActive = view.DiscordButton.IsActive || view.TwitterButton.IsActive;
    }

    /// <summary>
    /// Call this once for each button: a second call would add another subscription, and one click
    /// would then open the page twice.
    /// </summary>
    void Lead(SocialButtonView button, SocialPage page, string about)
    {
        reflection.Reflect(button);
        button.IsActive = page.Url != "";
        button.OnClickAsObservable().Subscribe(_ =>
        {
            host.OpenPage(page.Url);
            Analytics.Event("social." + page.Key);
        });
        button.HoverChanged += isOver =>
        {
            // The text is set before the hint is switched on. Leaving the button only switches the
            // hint off.
            if (isOver) hint.ShowHint(button, StringUtils.ToLocalizationPattern(about));
            hint.Enable = isOver;
        };
    }
}
