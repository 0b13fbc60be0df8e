using Loom.Ui;
using R3;
using Serilog;
using Tilewake.Messages;
using Tilewake.Ui.Framework;

namespace Tilewake.Services;

/// <summary>
/// The label shows the text of a key in the current language. If that text has gaps such as {0}, the label is dynamic: the code sets its
/// Text to a pattern, which is # followed by the values for the gaps (see StringUtils.ToLocalizationPattern).
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class LocalizationAttribute(string key, bool dynamic = false) : Attribute
{
    public string Key => key;
    public bool Dynamic => dynamic;
}

/// <summary>Reads and writes the text of one kind of control.</summary>
public interface ITextAccessStrategy
{
    bool CanAccess(object control);
    string GetText(object control);
    void SetText(string text, object control);

    /// <summary>Fires when the text has changed, until the control is disposed.</summary>
    Observable<Unit> OnChange(object control);
}

public sealed class UiTextAccessStrategy : ITextAccessStrategy
{
    public bool CanAccess(object control) => control is Label;
    public string GetText(object control) => ((Label)control).Text;
    public void SetText(string text, object control) => ((Label)control).Text = text;
    public Observable<Unit> OnChange(object control) =>
        Observable.FromEvent(heard => ((Label)control).TextChanged += heard, heard => ((Label)control).TextChanged -= heard);
}

public interface ILocalizableObject
{
    /// <summary>Shows the text in the current language.</summary>
    void Localize();
}

sealed class StaticLocalizableObject(string key, object control, ITextAccessStrategy text, ILocalizationProvider provider)
    : ILocalizableObject
{
    public void Localize() => text.SetText(provider.Find(key), control);
}

/// <summary>Fills the text of its key with the values of the last pattern that was set on the control.</summary>
sealed class DynamicLocalizableObject : ILocalizableObject
{
    readonly string key;
    readonly object control;
    readonly ITextAccessStrategy text;
    readonly ILocalizationProvider provider;
    readonly HashSet<string> unfit;
    string? previousLocalizationPattern;

    /// <param name="unfit">The keys whose text is known not to fit its values.</param>
    public DynamicLocalizableObject(string key, object control, ITextAccessStrategy text, ILocalizationProvider provider,
        HashSet<string> unfit)
    {
        this.key = key;
        this.control = control;
        this.text = text;
        this.provider = provider;
        this.unfit = unfit;
        text.OnChange(control).Subscribe(_ => Localize());
    }

    public void Localize()
    {
        string now = text.GetText(control);
        if (StringUtils.IsLocalizationPattern(now)) previousLocalizationPattern = now;
        if (previousLocalizationPattern is not { } pattern) return;
        var values = StringUtils.ValuesFromLocalizationPattern(pattern);
        for (int i = 0; i < values.Length; i++)
            if (provider.Find(values[i], out string value)) values[i] = value;
        string format = provider.Find(key);
        try { text.SetText(string.Format(format, values), control); }
        catch (FormatException)
        {
            if (unfit.Add(key))
                Log.Information("[LocalizationInjector] The text of {Key} does not fit its {Count} values", key, values.Length);
            text.SetText(format, control);
        }
    }
}

/// <summary>Puts texts on the controls of all views, and again when the language changes.</summary>
public sealed class LocalizationInjector(ILocalizationProvider provider, IUiReflectionManager manager,
    IEnumerable<ITextAccessStrategy> textAccessStrategies) : IInitializable, IDisposable
{
    readonly ITextAccessStrategy[] textAccessStrategies = [.. textAccessStrategies];
    readonly Dictionary<UiNode, List<ILocalizableObject>> localizableObjects = [];
    readonly HashSet<string> unfit = [];
    IDisposable subscriptions = Disposable.Empty;

    public void Initialize()
    {
        foreach (var view in manager.ViewReflectedCollection) Subscribe(view);
        subscriptions = Disposable.Combine(manager.OnReflected.Subscribe(Subscribe),
            provider.OnLanguageChanged.Subscribe(_ => OnChangeLocalization()));
    }

    void Subscribe(ViewReflected view)
    {
        var objects = new List<ILocalizableObject>();
        foreach (var (control, attribute) in view.Find<LocalizationAttribute>())
            if (Create(control, attribute) is { } created) objects.Add(created);
        if (objects.Count == 0) return;
        localizableObjects.Add(view.Target, objects);
        view.Target.Disposed += () => localizableObjects.Remove(view.Target);
        objects.ForEach(item => item.Localize());
    }

    ILocalizableObject? Create(object control, LocalizationAttribute attribute) =>
        Array.Find(textAccessStrategies, strategy => strategy.CanAccess(control)) is not { } text ? null
            : attribute.Dynamic ? new DynamicLocalizableObject(attribute.Key, control, text, provider, unfit)
            : new StaticLocalizableObject(attribute.Key, control, text, provider);

    void OnChangeLocalization()
    {
        foreach (var objects in localizableObjects.Values) objects.ForEach(item => item.Localize());
    }

    public void Dispose() => subscriptions.Dispose();
}
