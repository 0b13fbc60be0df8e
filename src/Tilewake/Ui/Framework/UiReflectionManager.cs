using System.Reflection;
using Loom.Ui;
using R3;

namespace Tilewake.Ui.Framework;

/// <summary>Does something for controls that carry an attribute: gives them a sound, a text or an entry in the statistics.</summary>
public interface IViewHook
{
    void Hook(object control, Attribute attribute);
}

public interface IUiReflectionManager
{
    /// <summary>Looks at a view once; views of windows are looked at by themselves, items of lists by who makes them.</summary>
    void Reflect(UiNode view);
}

/// <summary>Finds the attributes on the properties of views, so that no screen has to wire sounds and texts by itself.</summary>
public sealed class UiReflectionManager(IEnumerable<IViewHook> hooks) : IUiReflectionManager
{
    static readonly Dictionary<Type, (PropertyInfo Property, Attribute Attribute)[]> marks = [];

    readonly IViewHook[] hooks = [.. hooks];
    readonly ConditionalWeakTable<UiNode, object> seen = [];

    public void Reflect(UiNode view)
    {
        if (!seen.TryAdd(view, this)) return;
        if (!marks.TryGetValue(view.GetType(), out var found))
            marks.Add(view.GetType(),
                found = [.. view.GetType().GetProperties().SelectMany(p => p.GetCustomAttributes(), (p, a) => (p, a))
                    .Where(m => m.a.GetType().Assembly == typeof(IViewHook).Assembly)]);
        foreach (var (property, attribute) in found)
            if (property.GetValue(view) is { } control)
                foreach (var hook in hooks) hook.Hook(control, attribute);
    }
}

/// <summary>Lets the views of a scope be looked at when all of it is ready.</summary>
[ExecutionOrder(5000)]
public sealed class ViewReflection(IUiReflectionManager reflection, IEnumerable<IUiView> views) : IInitializable
{
    public void Initialize()
    {
        foreach (var view in views.OfType<UiNode>()) reflection.Reflect(view);
    }
}

/// <summary>A click on the control counts as an event of a window.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AnalyticViewEventAttribute(string name, string key) : Attribute
{
    public string Name => name;
    public string Key => key;
}

public sealed class UiReflectionWindowAnalyticViewEventManager : IViewHook
{
    public void Hook(object control, Attribute attribute)
    {
        if (control is Button button && attribute is AnalyticViewEventAttribute mark)
            button.OnClickAsObservable().Subscribe(_ => AnalyticsEvents.WindowEvent(mark.Name, mark.Key));
    }
}
