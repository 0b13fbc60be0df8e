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

    /// <summary>The present values of all members that carry the attribute, once for each such attribute.</summary>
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

    /// <summary>
    /// Registers a view and its members, once. This happens by itself for views of windows; code that creates other views must call it.
    /// </summary>
    void Reflect(UiNode view);
}

/// <summary>
/// Holds the members of all views, so that sounds, texts and statistics are attached by attributes and not by each screen.
/// </summary>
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

/// <summary>Registers all views of a scope after everything else in it is initialized.</summary>
[ExecutionOrder(5000)]
public sealed class ViewReflection(IUiReflectionManager reflection, IEnumerable<IUiView> views) : IInitializable
{
    public void Initialize()
    {
        foreach (var view in views.OfType<UiNode>()) reflection.Reflect(view);
    }
}

/// <summary>Subscribes to clicks on one kind of control.</summary>
public interface IUiReflectionSubscriber
{
    /// <returns>False if the control is of another kind.</returns>
    bool SubscribeOnObject(object control, Action onClick);
}

/// <summary>Also serves toggles, since they are buttons.</summary>
public sealed class UiReflectionButtonSubscriber : IUiReflectionSubscriber
{
    public bool SubscribeOnObject(object control, Action onClick)
    {
        if (control is not Button button) return false;
        button.OnClickAsObservable().Subscribe(_ => onClick());
        return true;
    }
}

/// <summary>Runs <see cref="OnClick"/> at each click on a control that carries the attribute.</summary>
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

/// <summary>A click on the control is reported as an analytics event of a window.</summary>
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
