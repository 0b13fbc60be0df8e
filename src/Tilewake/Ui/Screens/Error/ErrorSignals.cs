namespace Tilewake.Ui.Screens;

/// <summary>Something went wrong that the player has to know.</summary>
public readonly record struct SignalOpenErrorWindow(string Title, string Message);

public sealed class SignalOpenRateUsWindow(Action rateUsCommand)
{
    public Action RateUsCommand => rateUsCommand;
}
