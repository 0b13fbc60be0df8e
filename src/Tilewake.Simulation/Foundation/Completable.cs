using Serilog;

namespace Tilewake.Foundation;

/// <summary>Runs its subscribers once when something is over.</summary>
public interface ICompletable
{
    void Subscribe(Action action);
}

/// <summary>Invoke runs every action once, in order, and removes them. An action that is added meanwhile still runs.</summary>
public sealed class Completable : ICompletable
{
    sealed class EmptyCompletable : ICompletable
    {
        public void Subscribe(Action action) { }
    }

    /// <summary>Never completes.</summary>
    public static readonly ICompletable Empty = new EmptyCompletable();

    readonly List<Action> actions = [];
    int next, life;

    public void Subscribe(Action action) => actions.Add(action);

    public void Invoke()
    {
        // An action may clear this object for new use: what subscribes after that waits for the next Invoke
        int over = life;
        while (over == life && next < actions.Count)
        {
            try { actions[next++](); }
            catch (Exception e) { Log.Error(e, "[Completable] An action failed"); }
        }
        if (over == life) Clear();
    }

    public void Clear()
    {
        life++;
        next = 0;
        actions.Clear();
    }
}
