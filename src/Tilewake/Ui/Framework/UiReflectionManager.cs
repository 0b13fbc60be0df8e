using System.Collections.Concurrent;
using System.Reflection;
using Loom.Ui;
using R3;
using Serilog;
using Tilewake.Messages;

namespace Tilewake.Ui.Framework;

/// <summary>A view with all members that hold its controls.</summary>
public sealed record ViewReflected(UiNode Target, FieldInfo[] FieldInfos, PropertyInfo[] PropertyInfos)
{
    static class Marks<TAttribute> where TAttribute : Attribute
    {
        public static readonly ConcurrentDictionary<Type, (Func<object, object?> Get, TAttribute Attribute)[]> OfType = [];
    }

    /// <summary>What the view holds at the moment in members with an attribute, once for each of these.</summary>
    public IEnumerable<(object Control, TAttribute Attribute)> Find<TAttribute>() where TAttribute : Attribute
    {
        var marks = Marks<TAttribute>.OfType.GetOrAdd(Target.GetType(), _ =>
        [
            .. PropertyInfos.SelectMany(p => p.GetCustomAttributes<TAttribute>(false), (p, a) => ((Func<object, object?>)p.GetValue, a)),
            .. FieldInfos.SelectMany(f => f.GetCustomAttributes<TAttribute>(false), (f, a) => ((Func<object, object?>)f.GetValue, a)),
        ]);
        foreach (var (get, attribute) in marks)
            if (get(Target) is { } control) yield return (control, attribute);
    }
}

public interface IUiReflectionManager
{
    IReadOnlyCollection<ViewReflected> ViewReflectedCollection { get; }
    Observable<ViewReflected> OnReflected { get; }

    /// <summary>Looks at a view once; views of windows are looked at by themselves, items of lists by who makes them.</summary>
    void Reflect(UiNode view);
}

/// <summary>Knows all views by their members, so that no screen has to wire sounds, texts and statistics by itself.</summary>
public sealed class UiReflectionManager : IUiReflectionManager
{
    const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly ConcurrentDictionary<Type, (FieldInfo[], PropertyInfo[])> types = [];

    readonly Dictionary<UiNode, ViewReflected> views = [];
    readonly Subject<ViewReflected> onReflected = new();

    public IReadOnlyCollection<ViewReflected> ViewReflectedCollection => views.Values;
    public Observable<ViewReflected> OnReflected => onReflected;

    public void Reflect(UiNode view)
    {
        if (views.ContainsKey(view)) return;
        var (fields, properties) = types.GetOrAdd(view.GetType(), type => (type.GetFields(Members), type.GetProperties(Members)));
        views.Add(view, new(view, fields, properties));
        view.Disposed += () => views.Remove(view);
        onReflected.OnNext(views[view]);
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

/// <summary>Knows how to hear clicks on one kind of control.</summary>
public interface IUiReflectionSubscriber
{
    /// <returns>Whether the control is of its kind.</returns>
    bool SubscribeOnObject(object control, Action onClick);
}

/// <summary>Toggles are buttons too.</summary>
public sealed class UiReflectionButtonSubscriber : IUiReflectionSubscriber
{
    public bool SubscribeOnObject(object control, Action onClick)
    {
        if (control is not Button button) return false;
        button.OnClickAsObservable().Subscribe(_ => onClick());
        return true;
    }
}

/// <summary>Does something at each click on a control that carries an attribute.</summary>
public abstract class AUiReflectionAttributeBased<TAttribute>(IUiReflectionManager manager,
    IEnumerable<IUiReflectionSubscriber> subscribers) : IInitializable, IDisposable where TAttribute : Attribute
{
    readonly IUiReflectionSubscriber[] subscribers = [.. subscribers];
    IDisposable subscription = Disposable.Empty;

    public void Initialize()
    {
        foreach (var view in manager.ViewReflectedCollection) ReflectView(view);
        subscription = manager.OnReflected.Subscribe(ReflectView);
    }

    void ReflectView(ViewReflected view)
    {
        foreach (var (control, attribute) in view.Find<TAttribute>())
            if (!Array.Exists(subscribers, s => s.SubscribeOnObject(control, () => OnClick(view.Target, control, attribute))))
                Log.Error("[{Hook}] No subscriber for target: {Target} observable: {Control}", GetType().Name, view.Target.GetType().Name,
                    control.GetType().Name);
    }

    protected abstract void OnClick(UiNode view, object control, TAttribute attribute);

    public void Dispose() => subscription.Dispose();
}

/// <summary>A click on the control counts as an event of a window.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field, AllowMultiple = true)]
public sealed class AnalyticViewEventAttribute(string name, string key) : Attribute
{
    public string Name => name;
    public string Key => key;
}

public sealed class UiReflectionWindowAnalyticViewEventManager(IUiReflectionManager manager,
    IEnumerable<IUiReflectionSubscriber> subscribers) : AUiReflectionAttributeBased<AnalyticViewEventAttribute>(manager, subscribers)
{
    protected override void OnClick(UiNode view, object control, AnalyticViewEventAttribute attribute) =>
        AnalyticsEvents.WindowEvent(attribute.Name, attribute.Key);
}
