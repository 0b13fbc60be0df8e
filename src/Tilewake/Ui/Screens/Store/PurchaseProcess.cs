/*
 * Runs a purchase behind a window that the player can't close with its button. A signal subscribes
 * to the service's reports, opens the window and starts the purchase, in this order. Reports then
 * either update the message or reach End, which unsubscribes, closes the window and shows a
 * message if there is one.
 */
using Loom.Signals;
using Loom.Ui;
using R3;
using Serilog;
using Tilewake.Messages;
using Tilewake.Progression;
using Tilewake.Services;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public readonly record struct SignalOpenPurchaseProcessWindow(Product Product);

public sealed class PurchaseProcessWindow(PurchaseProcessController controller)
    : WindowBase(WindowNames.PURCHASE_PROCESS, controller), IPopUp;

public sealed class PurchaseProcessView : DialogView
{
    public PurchaseProcessView(Skin skin) : base(skin, 180)
    {
        // The controller closes the window in End, when the result is known.
        CloseButton.IsActive = false;
        Sheet.Add(new Picture(skin["age"]) { Zoom = 2 });
    }

    [Localization("arg.one.dots", dynamic: true)] public Label MessageText => TitleText;
}

/// <summary>Stays open during a purchase, then shows the result.</summary>
public sealed class PurchaseProcessController(PurchaseProcessView view, IPurchaseService purchases, SignalBus signalBus)
    : UiController<PurchaseProcessView>(view), IInitializable
{
    static readonly string Title = StringUtils.ToLocalizationPattern("purchase.store");

    /// <summary>
    /// The subscriptions of the current purchase. Starts as Empty so that the first signal can
    /// dispose it without a null check.
    /// </summary>
    IDisposable purchase = Disposable.Empty;

    public void Initialize() => signalBus.Subscribe<SignalOpenPurchaseProcessWindow>(signal =>
    {
        // Drops the reports of an earlier purchase, which would otherwise be handled twice.
        purchase.Dispose();
        // Subscribes before the purchase starts, so that a report sent during PurchaseProduct
        // isn't missed.
        purchase = Disposable.Combine(purchases.SubscribeOnPurchaseStatus(OnStatus),
            purchases.SubscribeOnPurchaseFailure(failure => OnFailed(failure.Reason)));
        signalBus.OpenWindow<PurchaseProcessWindow>(EWindowLayer.Local);
        // False means that the purchase didn't start. The window is already open by now, so that
        // End can close it.
        if (!purchases.PurchaseProduct(signal.Product)) OnFailed(EPurchaseFailureReason.ProductUnavailable);
    }).AddTo(Subscriptions);

    void OnStatus(PurchaseStatusResponse response)
    {
        Log.Information("[PurchaseProcessController] Update status: {Product}:{Status}", response.ProductId, response.Reason);
        // The key ends with the name of the status, so each status needs a text of its own.
        string status = StringUtils.ToLocalizationPattern("purchase.status." + response.Reason);
        // Transaction is the one status that keeps the window open; any other ends the purchase.
        if (response.Reason == EPurchaseStatus.Transaction) View.MessageText.Text = status;
        else End(status);
    }

    /// <summary>
    /// A player who cancelled knows why the window closes, so null suppresses the message.
    /// </summary>
    void OnFailed(EPurchaseFailureReason reason) =>
        End(reason == EPurchaseFailureReason.UserCancelled ? null : StringUtils.ToLocalizationPattern("purchase.error." + reason));

    void End(string? message)
    {
        // Unsubscribes first, so that a late report can't end the purchase a second time.
        purchase.Dispose();
        signalBus.CloseWindowOf(View, EWindowLayer.Local);
        if (message is not null) signalBus.Fire(new SignalOpenErrorWindow(Title, message));
    }

    public override void Dispose()
    {
        purchase.Dispose();
        base.Dispose();
    }
}
