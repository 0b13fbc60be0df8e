namespace Tilewake.Messages;

/// <summary>Shows the player a message about a problem.</summary>
/// <param name="Closed">Called when the player has closed the message.</param>
/// <param name="Confirmed">
/// Makes the message a question with a second button, "Cancel", and is called for "OK". A question shows at once, before all other messages.
/// </param>
public readonly record struct SignalOpenErrorWindow(string Title, string Message, Action? Closed = null, Action? Confirmed = null);

/// <summary>Asks the player to rate the game.</summary>
/// <param name="rateUsCommand">Called when the player agrees.</param>
public sealed class SignalOpenRateUsWindow(Action rateUsCommand)
{
    public Action RateUsCommand => rateUsCommand;
}
