namespace Tilewake.Messages;

/// <summary>Shows the player a message about a problem.</summary>
/// <param name="Closed">Called when the player has closed the message.</param>
public readonly record struct SignalOpenErrorWindow(string Title, string Message, Action? Closed = null);

/// <summary>Asks the player to rate the game.</summary>
/// <param name="rateUsCommand">Called when the player agrees.</param>
public sealed class SignalOpenRateUsWindow(Action rateUsCommand)
{
    public Action RateUsCommand => rateUsCommand;
}
