using Loom.Motion;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Progression;
using Tilewake.Services;

namespace Tilewake.Ui.Screens;

/// <summary>The player has clicked on a technology.</summary>
public readonly record struct LearnTechnologyEvent(EEraType Era, TechnologyId TechnologyType);

/// <summary>One page for each era, from top to bottom. A drag or a step of the wheel turns one page.</summary>
public sealed class TechnologiesScrollView : ScrollArea
{
    const float TurnTime = 0.5f;

    readonly ReactiveProperty<EEraType> visibleEra = new();

    public TechnologiesScrollView(Skin skin, Tweens tweens, Vector2 size) : base(new Column())
    {
        Tweens = tweens;
        Size = size;
        Grow = 1;
        Pages = [.. Enum.GetValues<EEraType>().Select(_ => Content.Add(new TechnologyTreeView(skin)))];
        // Each page is as high as the area, also on a low screen
        OnRectTransformChangeRectAsObservable().Subscribe(rect =>
        {
            foreach (var page in Pages) page.Fit(rect.size);
            Scroll = new(0, (int)visibleEra.Value * rect.height);
        });
    }

    public TechnologyTreeView[] Pages { get; }
    public ReadOnlyReactiveProperty<EEraType> VisibleEraObservable => visibleEra;
    public Observable<LearnTechnologyEvent> TechnologyClick => Observable.Merge(Pages.Select((page, era) =>
        page.OnClick.Select(technology => new LearnTechnologyEvent((EEraType)era, technology))));

    /// <summary>Lights up the tree of an era that is completed.</summary>
    public void Celebrate(EEraType era) => Pages[(int)era].Celebrate(Tweens!);

    public void UpdateEraPreviewData(EEraType era, PreviewData[] datas) => Pages[(int)era].ShowTree(datas);

    public void SetEraVisible(EEraType era, bool isAnimated)
    {
        ScrollTo(new Vector2(0, (int)era * Rect.height), isAnimated ? TurnTime : 0);
        visibleEra.Value = era;
    }

    public override void Reveal(UiNode part)
    {
        var era = (EEraType)Array.FindIndex(Pages, part.IsInside);
        if (era != visibleEra.Value) SetEraVisible(era, isAnimated: true);
    }

    void Turn(int pages) => SetEraVisible((EEraType)Math.Clamp((int)visibleEra.Value + pages, 0, Pages.Length - 1), true);

    public override void OnEndDrag(in PointerEvent pointer)
    {
        base.OnEndDrag(pointer);
        float way = (pointer.Position.Y - pointer.Start.Y) / (Root?.PixelsPerUnit ?? 1);
        Turn(Math.Abs(way) > Rect.height / 8 ? Math.Sign(way) : 0);
    }

    public override void OnScroll(Vector2 position, float steps) => Turn(-Math.Sign(steps));

    public override void Dispose()
    {
        visibleEra.Dispose();
        base.Dispose();
    }
}

/// <summary>The button that leads to the present era, and a hint how to reach the next one.</summary>
public sealed class EraHintPopUpView : Row
{
    readonly Look active, inactive;
    readonly Tweens tweens;
    readonly UiNode hint;
    readonly EraGlitter glitter;
    Tween hintTween;

    public EraHintPopUpView(Skin skin, Tweens tweens)
    {
        this.tweens = tweens;
        // As high as the button, also without it: otherwise the window would change its height while pages are turned
        Size = Px(0, 22);
        active = skin.States("button-good");
        inactive = skin.States("button");
        EraButton = Add(new TextButton(skin) { Size = Px(130, 22), Name = "[EraHintPopUpView] Button - Era" });
        ComingSoonText = Add(new Label { Color = Skin.Wood });
        hint = Add(new Panel(skin["tip"])
        {
            InLayout = false, Anchor = new(new(0.5f, 1), new(0.5f, 1), new(0.5f, 0)), Position = Px(0, 4),
            Padding = Px(7), Opacity = 0, BlocksRaycasts = false
        });
        HintText = hint.Add(new Label { Size = Px(296, 0), Align = Align.Center });
        glitter = Add(new EraGlitter(tweens));
        SetLastEra(isLast: false, isLearned: false);
    }

    [AudioEvent] public TextButton EraButton { get; }
    [Localization("arg.one", dynamic: true)] public Label EraButtonText => EraButton.Label;
    [Localization("era.hint.message")] public Label HintText { get; }
    [Localization("era.message.next_age_coming_soon")] public Label ComingSoonText { get; }

    /// <param name="isLast">Whether the last era is in view and the player has reached it. Then nothing may speak of a next one.</param>
    public void SetLastEra(bool isLast, bool isLearned)
    {
        EraButton.IsActive = !isLast;
        ComingSoonText.IsActive = isLast && isLearned;
        if (isLast) HideHint();
    }

    public void SetEraButtonState(ETechnologyState state)
    {
        bool isOpened = state == ETechnologyState.Opened;
        EraButton.Look = isOpened ? inactive : active;
        EraButtonText.Color = isOpened ? Skin.Paper : Skin.Ink;
        EraButtonText.Text = StringUtils.ToLocalizationPattern(isOpened ? "era.button.next_age" : "era.button.current_age");
    }

    public void Celebrate() => glitter.Play();

    public void ShowHint(float seconds)
    {
        if (hintTween.IsAlive) return;
        hintTween = tweens.Sequence(tweens.Fade(hint, 1, 0.3f), tweens.Wait(seconds), tweens.Fade(hint, 0, 0.2f));
    }

    public void HideHint()
    {
        hintTween.Kill();
        hint.Opacity = 0;
    }
}

public sealed class TechnologiesView : SheetView
{
    public TechnologiesView(Skin skin, Tweens tweens) : base(skin, 340)
    {
        Sheet.Spacing = Px(6);
        TechnologiesScrollView = Sheet.Add(new TechnologiesScrollView(skin, tweens, Px(312, 252)));
        EraHintPopUpView = Sheet.Add(new EraHintPopUpView(skin, tweens));
    }

    [Localization("arg.one", dynamic: true)] public Label Title => TitleText;
    public TechnologiesScrollView TechnologiesScrollView { get; }
    public EraHintPopUpView EraHintPopUpView { get; }
}
