namespace Tilewake.Messages;

/// <summary>Something went wrong that the player has to know.</summary>
/// <param name="Closed">Happens when he has read it.</param>
public readonly record struct SignalOpenErrorWindow(string Title, string Message, Action? Closed = null);

/// <summary>Asks the player to rate the game.</summary>
/// <param name="rateUsCommand">Happens when he agrees.</param>
public sealed class SignalOpenRateUsWindow(Action rateUsCommand)
{
    public Action RateUsCommand => rateUsCommand;
}
