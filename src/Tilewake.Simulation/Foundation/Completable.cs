using Serilog;

namespace Tilewake.Foundation;

/// <summary>Tells once that something is over.</summary>
public interface ICompletable
{
    void Subscribe(Action action);
}

/// <summary>What its owner invokes runs every action once, in order, and forgets them; an action added meanwhile still runs.</summary>
public sealed class Completable : ICompletable
{
    sealed class EmptyCompletable : ICompletable
    {
        public void Subscribe(Action action) { }
    }

    /// <summary>Is never over.</summary>
    public static readonly ICompletable Empty = new EmptyCompletable();

    readonly List<Action> actions = [];
    int next, life;

    public void Subscribe(Action action) => actions.Add(action);

    public void Invoke()
    {
        // An action may recycle the notice: whoever subscribes after that waits for the end of its next life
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
