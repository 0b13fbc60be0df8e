/*
 * Pops up a message that names a locked tool and the era in which it can be learned. A
 * SignalOpenUnlockToolByTechnologyWindow makes the controller look the tool up among the locked
 * ones, fill the picture and both texts of the view, and only then open the window. Nothing reacts
 * to the signal until Initialize has subscribed to it. The Ok button closes the window on the
 * layer on which it was opened.
 */
using Loom.Drawing;
using Loom.Signals;
using Loom.Ui;
using R3;
using Tilewake.Messages;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Tools;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public readonly record struct SignalOpenUnlockToolByTechnologyWindow(EToolType ToolType, Sprite Sprite);

public sealed class UnlockToolByTechnologyWindow(UnlockToolByTechnologyController controller)
    : WindowBase(WindowNames.UNLOCK_TOOL_BY_TECHNOLOGY, controller), IPopUp, INoneHidden;

public sealed class UnlockToolByTechnologyView : DialogView
{
    public UnlockToolByTechnologyView(Skin skin) : base(skin, 200)
    {
        ToolIcon = Sheet.Add(new Picture { Zoom = 2 });
        UnlockMessageText = Sheet.Add(new Label { Size = Px(170, 0), Align = Align.Center });
        OkButton = Sheet.Add(new TextButton(skin) { Size = Px(76, 0), Name = "[UnlockToolByTechnologyView] Button - Ok" });
    }

    [Localization("arg.one", dynamic: true)] public Label Title => TitleText;
    [Localization("unlock.tool.technology_message", dynamic: true)] public Label UnlockMessageText { get; }
    public Picture ToolIcon { get; }
    [AudioEvent] public TextButton OkButton { get; }
    [Localization("text.ok")] public Label UnlockButtonText => OkButton.Label;
}

/// <summary>Tells in which era a locked tool can be learned.</summary>
public sealed class UnlockToolByTechnologyController(UnlockToolByTechnologyView view, DialogHandler dialog, ILockedToolsDatabase locks,
    SignalBus signalBus) : UiController<UnlockToolByTechnologyView>(view), IInitializable
{
    public void Initialize()
    {
        dialog.Initialize(View, EWindowLayer.Local);
        View.OkButton.OnClickAsObservable().Subscribe(_ => signalBus.CloseWindowOf(View, EWindowLayer.Local));
        signalBus.Subscribe<SignalOpenUnlockToolByTechnologyWindow>(signal =>
        {
            // A tool without an entry opens no window and leaves the view as it was.
            if (locks.Get(signal.ToolType) is not { } setting) return;
            View.ToolIcon.Sprite = signal.Sprite;
            // The key ends in the text form of the tool type, as the next one does with the era,
            // so renaming a value of either type needs its text key renamed too.
            View.Title.Text = StringUtils.ToLocalizationPattern("tool.name." + signal.ToolType);
            View.UnlockMessageText.Text = StringUtils.ToLocalizationPattern("era.name." + setting.EraType);
            signalBus.OpenWindow<UnlockToolByTechnologyWindow>(EWindowLayer.Local);
        }).AddTo(Subscriptions);
    }
}
