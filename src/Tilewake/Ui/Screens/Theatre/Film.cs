using Tilewake.Frame;
using Tilewake.Services;

namespace Tilewake.Ui.Screens;

/// <summary>A play: its actors, and a script of steps in order of time. Places are in art pixels of the stage.</summary>
/// <param name="Title">The key of the title's text, such as "film.wolf".</param>
/// <param name="Cloth">The backdrop: the sprite "cloth/" with this name.</param>
/// <param name="Length">In seconds, from curtain to curtain.</param>
/// <param name="Cast">Later actors are drawn in front of earlier ones.</param>
public sealed record Film(string Title, string Cloth, float Length, FilmActor[] Cast, FilmStep[] Script)
{
    const float HopTime = 0.36f, HopHeight = 9, SayTime = 1.4f, ShakeTime = 0.7f;

    /// <summary>How strongly the stage trembles, from 0 to 1.</summary>
    public float Shake(float time)
    {
        float strength = 0;
        foreach (var step in Script)
            if (step.Shakes && time >= step.At) strength = Math.Max(0, 1 - (time - step.At) / ShakeTime);
        return strength;
    }

    /// <summary>Where an actor is at a time of the play, and how it looks.</summary>
    public Appearance Show(FilmActor actor, float time)
    {
        var now = new Appearance(actor.Look, 0, new(actor.X, actor.Y), false, actor.Left, 0, null);
        foreach (var step in Script)
        {
            float since = time - step.At;
            if (since < 0) break;
            if (step.Who != actor.Name) continue;
            if (step.Look is { } look) now = now with { Look = look, Since = step.At };
            if (step.To is [var x, var y])
            {
                var way = new Vector2(x, y) - now.Place;
                bool isMoving = since < step.Time;
                now = now with
                {
                    Place = now.Place + way * (isMoving ? since / step.Time : 1),
                    IsMoving = isMoving,
                    IsLeft = way.X == 0 ? now.IsLeft : way.X < 0,
                };
            }
            if (since < step.Hops * HopTime) now = now with { Hop = HopHeight * MathF.Abs(MathF.Sin(since / HopTime * MathF.PI)) };
            if (step.Says is { } sign && since < SayTime) now = now with { Says = sign };
        }
        return now;
    }
}

/// <param name="Since">The time at which the actor took this look.</param>
/// <param name="Hop">Height above the ground.</param>
public readonly record struct Appearance(string Look, float Since, Vector2 Place, bool IsMoving, bool IsLeft, float Hop, string? Says);

/// <param name="Look">A sprite, or empty for an actor that appears later. Animals and people walk when they move.</param>
/// <param name="Hangs">Whether it hangs on a string, like the sun, clouds and falling stars.</param>
public sealed record FilmActor(string Name, string Look = "", float X = 0, float Y = 0, bool Hangs = false, bool Left = false);

/// <summary>One step of the script: an actor does something, a sound is played, or both.</summary>
/// <param name="To">The place to which the actor moves; it takes <paramref name="Time"/> seconds.</param>
/// <param name="Hops">How often the actor jumps.</param>
/// <param name="Says">The sprite in a speech bubble over the actor.</param>
/// <param name="Look">The new look of the actor; an empty text removes it from the stage.</param>
/// <param name="Shakes">Whether the whole stage trembles.</param>
public sealed record FilmStep(float At, string Who = "", float[]? To = null, float Time = 0, int Hops = 0, string? Says = null,
    string? Look = null, string? Sound = null, bool Shakes = false);

public interface IFilmDatabase
{
    IReadOnlyList<Film> Films { get; }
}

/// <summary>The plays of the travelling theatre, which replaces a network of video ads.</summary>
public sealed record FilmTable(EmulatorAdSettings Video, EmulatorAdSettings Interstitial, Film[] Films)
    : IEmulatorAdSettings, IFilmDatabase, ITable
{
    IReadOnlyList<Film> IFilmDatabase.Films => Films;

    public void Check(TableCheck check)
    {
        check.That(Films.Length > 0, "films", "must not be empty");
        foreach (var film in Films)
        {
            void that(bool isTrue, string message) => check.That(isTrue, film.Title, message);
            void look(string name) => that(check.HasCostume(name), $"there is no sprite {name}");
            look("cloth/" + film.Cloth);
            that(film.Length > 0, "needs a length");
            check.Text(film.Title, film.Title);
            foreach (var actor in film.Cast.Where(a => a.Look != "")) look(actor.Look);
            that(film.Cast.DistinctBy(a => a.Name).Count() == film.Cast.Length, "two actors have the same name");
            for (int i = 0; i < film.Script.Length; i++)
            {
                var step = film.Script[i];
                that(i == 0 || film.Script[i - 1].At <= step.At, $"the step at {step.At} must stand before later steps: sort them by time");
                that(step.At + step.Time <= film.Length, $"the step at {step.At} ends after the play");
                that(step.Who == "" || film.Cast.Any(a => a.Name == step.Who), $"there is no actor {step.Who} in the cast");
                that(step.To is null or [_, _], $"the step at {step.At} needs two numbers in 'to', x and y");
                if (step.Look is { Length: > 0 } costume) look(costume);
                if (step.Says is { } sign) look(sign);
            }
        }
    }
}
