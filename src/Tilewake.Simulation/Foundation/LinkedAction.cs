namespace Tilewake.Foundation;

/// <summary>A node of a doubly linked list of which the owner keeps only the root; it leaves the list when it is disposed.</summary>
/// <param name="setRoot">Gives the owner its new root, or null when the list is empty.</param>
public abstract class LinkedAction<T>(Action<T?> setRoot) : IDisposable where T : LinkedAction<T>
{
    bool isDisposed;

    public T? PreviousAction { get; private set; }
    public T? NextAction { get; private set; }

    public void SetLast(T node)
    {
        var last = (T)this;
        while (last.NextAction is { } next) last = next;
        last.NextAction = node;
        node.PreviousAction = last;
    }

    public void SetFirst(T node)
    {
        var first = (T)this;
        while (first.PreviousAction is { } previous) first = previous;
        first.PreviousAction = node;
        node.NextAction = first;
        setRoot(node);
    }

    public virtual void Dispose()
    {
        if (isDisposed) return;
        isDisposed = true;
        if (NextAction is not null) NextAction.PreviousAction = PreviousAction;
        if (PreviousAction is not null) PreviousAction.NextAction = NextAction;
        else setRoot(NextAction);
    }
}
