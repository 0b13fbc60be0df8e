using Loom.Ui;

namespace Tilewake.Scenarios;

/// <summary>A condition that a scenario waits for. Its text says what is missing.</summary>
public interface ICondition
{
    bool Satisfied();
}

public sealed class BoolCondition(Func<bool> getter, string name) : ICondition
{
    public bool Satisfied() => getter();
    public override string ToString() => name;
}

/// <summary>A node of the user interface is visible.</summary>
public class ObjectAppeared(UiRoot root, string path) : ICondition
{
    public UiNode? Obj { get; private set; }
    public virtual bool Satisfied() => (Obj = root.Descendants().FirstOrDefault(node => node.IsVisible && node.Name == path)) is not null;
    public sealed override string ToString() => $"{GetType().Name}({path})";
}

public sealed class ObjectDisappeared(UiRoot root, string path) : ObjectAppeared(root, path)
{
    public override bool Satisfied() => !base.Satisfied();
}

/// <summary>A node of the user interface shows a value.</summary>
public sealed class ValueAppeared<TNode, TValue>(UiRoot root, string name, Func<TNode, TValue> value, TValue expected) : ICondition
    where TNode : UiNode
{
    static readonly string kind = typeof(TNode).Name;
    string fault = "";

    public bool Satisfied()
    {
        fault = root.Find<UiNode>(name) switch
        {
            null => $"{kind} object {name} does not exist",
            { IsVisible: false } => $"{kind} object {name} is inactive",
            TNode node when Equals(value(node), expected) => "",
            TNode node => $"{kind} {name}\n value expected: {expected},\n actual: {value(node)}",
            _ => $"{kind} object {name} has no {kind} attached",
        };
        return fault == "";
    }

    public override string ToString() => fault;
}

/// <summary>The number of matching entities is as expected. The text of a failure contains the actual number.</summary>
public sealed class EntityMatch<T>(Context<T> context, string name, Func<T, bool> match, Func<int, bool> count) : ICondition
    where T : Entity, new()
{
    int actual;

    public bool Satisfied() => count(actual = context.GetEntities().Count(match));
    public override string ToString() => $"EntityMatch({name} : Unexpected count case, actual count: {actual})";
}
