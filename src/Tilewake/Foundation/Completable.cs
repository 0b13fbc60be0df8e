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

    public void Subscribe(Action action) => actions.Add(action);

    public void Invoke()
    {
        for (int i = 0; i < actions.Count; i++)
        {
            try { actions[i](); }
            catch (Exception e) { Log.Error(e, "[Completable] An action failed"); }
        }
        Clear();
    }

    public void Clear() => actions.Clear();
}
