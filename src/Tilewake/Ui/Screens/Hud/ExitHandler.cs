using Loom.Frames;
using Loom.Signals;
using R3;
using Tilewake.Messages;
using Tilewake.Persistence;

namespace Tilewake.Ui.Screens;

/// <summary>
/// All ways in which the player leaves the game: Escape, which asks first, and closing the window. The world is saved, and if that fails, a
/// question over all other windows says what would be lost.
/// </summary>
public sealed class ExitHandler(SignalBus signalBus, FrameLoop loop, FrameProviders frames, IHost host, IProgressService progress)
    : IInitializable, IDisposable
{
    // How long the question must have been there, and how far apart two closes must be, for the second one to count as its answer. In
    // frames, not seconds, since a game that stands still shows no question
    const int TimeToRead = 45, LongestKeyRepeat = 24;

    static readonly string Title = StringUtils.ToLocalizationPattern("text.exit"),
        Message = StringUtils.ToLocalizationPattern("message.exit.confirmation"),
        Unsaved = StringUtils.ToLocalizationPattern("message.exit.unsaved");

    bool isWarning;

    // The frames in which the warning was opened and the window was last closed
    long warned, closed;

    public void Initialize() => host.Closing = () =>
    {
        // A held Alt+F4 closes the window again and again, and a double click does it twice. Neither may answer the question (debouncing)
        bool isAnswer = loop.Clock.Frame - warned > TimeToRead && loop.Clock.Frame - closed > LongestKeyRepeat;
        closed = loop.Clock.Frame;
        if (!isWarning) Leave();
        else if (isAnswer) host.Quit();
    };

    /// <summary>Asks the player whether to leave.</summary>
    public void Ask()
    {
        // There may be room on the disk again
        if (!progress.IsKept) progress.SaveLast();
        if (progress.IsKept) signalBus.Fire(new SignalOpenConfirmationWindow(Title, Message, Leave));
        else Warn();
    }

    void Leave()
    {
        progress.SaveLast();
        if (progress.IsKept) host.Quit();
        else Warn();
    }

    void Warn()
    {
        isWarning = true;
        warned = loop.Clock.Frame;
        // In the next frame: the player closes the window between two frames, and a question that opened at once would be drawn before it
        // is laid out
        Observable.NextFrame(frames.Update).Subscribe(_ =>
            signalBus.Fire(new SignalOpenErrorWindow(Title, Unsaved, Closed: () => isWarning = false, Confirmed: host.Quit)));
    }

    public void Dispose() => host.Closing = null;
}
