/*
 * Runs one play at a time over the halted game and reports through a callback whether it was
 * watched to the end. Play takes a film, opens the window, stops the clock and registers GoOn,
 * which moves the view's time on in each frame, plays the sounds and notices the end. End undoes
 * this and tells the caller. The field over doubles as the sign that a play is running.
 */
using Loom.Frames;
using Loom.Input;
using Loom.Signals;
using R3;
using Tilewake.Messages;
using Tilewake.Presentation;
using Tilewake.Ui.Framework;

namespace Tilewake.Ui.Screens;

public interface ITheatre
{
    bool IsPlaying { get; }

    /// <summary>Shows a play over everything else.</summary>
    /// <param name="over">Called at the end, with true if the player has watched the whole play.</param>
    void Play(Action<bool> over);
}

public sealed class TheatreWindow(TheatreController controller) : WindowBase(WindowNames.THEATRE, controller);

/// <summary>Shows the plays in random order; none is repeated before all were shown (a shuffle bag).</summary>
public sealed class TheatreController(TheatreView view, IFilmDatabase films, IMainAudioEngine audio, SignalBus signalBus, FrameLoop loop,
    IHost host) : UiController<TheatreView>(view), ITheatre, IInitializable
{
    readonly Queue<Film> programme = new();
    IDisposable everyFrame = Disposable.Empty;
    Action<bool>? over;
    float timeScale;

    public bool IsPlaying => over is not null;

    public void Initialize() => View.CloseButton.OnClickAsObservable().Subscribe(_ => End(false));

    public void Play(Action<bool> over)
    {
        // Without this, a play started during another would save the time scale 0 as the one to
        // restore.
        End(false);
        this.over = over;
        if (programme.Count == 0)
            foreach (var film in films.Films.Shuffle()) programme.Enqueue(film);
        View.Film = programme.Dequeue();
        View.Time = 0;
        View.Title.Text = StringUtils.ToLocalizationPattern(View.Film.Title);
        signalBus.OpenWindow<TheatreWindow>(EWindowLayer.Project);
        // The world pauses during the play
        timeScale = loop.Clock.TimeScale;
        loop.Clock.TimeScale = 0;
        audio.Event(AudioEvent.LoopPlay(AudioPack.THEATRE_TUNE));
        everyFrame = loop.Add(FramePhase.Update, GoOn);
    }

    void GoOn()
    {
        // Scaled time would stand still here. A sound belongs to the frame with before <= At <
        // now, so it plays once: from 1.98 to 2.01 a step at 2 sounds, and the next frame begins
        // at 2.01.
        float before = View.Time, now = View.Time += loop.Clock.UnscaledDeltaTime;
        var film = View.Film!;
        foreach (var step in film.Script)
            if (step.Sound is { } sound && step.At >= before && step.At < now) audio.Event(AudioEvent.OneShot(sound));
        if (before < film.Length - 1 && now >= film.Length - 1) audio.Event(AudioEvent.OneShot(AudioPack.APPLAUSE));
        if (now >= film.Length) End(true);
        else if (host.Input.Pressed.Contains(Key.Escape)) End(false);
    }

    void End(bool wasSeen)
    {
        // The callback is cleared first and called last, so it may start another play at once.
        if (over is not { } told) return;
        over = null;
        everyFrame.Dispose();
        loop.Clock.TimeScale = timeScale;
        audio.Event(AudioEvent.LoopStop(AudioPack.THEATRE_TUNE));
        signalBus.CloseWindowOf(View, EWindowLayer.Project);
        told(wasSeen);
    }

    public override void Dispose()
    {
        everyFrame.Dispose();
        base.Dispose();
    }
}
