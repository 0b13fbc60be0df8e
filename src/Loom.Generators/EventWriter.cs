using System.Linq;

namespace Loom.Generators;

/// <summary>
/// For each change event of a context its listener interface, listener component and event system, and the feature that runs them in order.
/// </summary>
internal sealed class EventWriter(ContextModel context) : CodeWriter
{
    string Entity => context.Name + "Entity";
    string Matcher => context.Name + "Matcher";
    string Owner => "contexts." + Small(context.Name);

    protected override void WriteCode()
    {
        Line($"namespace {context.Namespace};");
        Line();
        foreach (var raised in context.Events)
        {
            var fields = raised.Event.Kind == EventKind.Removed ? [] : raised.Component.Fields.ToArray();
            WriteListener(raised, fields);
            WriteSystem(raised, fields);
        }

        Line($"public sealed class {context.Name}EventSystems : Feature");
        Line("{");
        Line($"    public {context.Name}EventSystems(Contexts contexts)");
        Line("    {");
        foreach (var raised in context.Events) Line($"        Add(new {raised.Name}EventSystem(contexts));");
        Line("    }");
        Line("}");
    }

    void WriteListener(EventName raised, Field[] fields)
    {
        Line($"public interface {raised.Interface}");
        Line("{");
        Line($"    void {raised.Operation}({string.Join(", ", fields.Select(f => $"{f.Type} {f.Name}").Prepend($"{Entity} entity"))});");
        Line("}");
        Line();
        Line($"public sealed class {raised.Name}ListenerComponent : IComponent");
        Line("{");
        Line($"    public List<{raised.Interface}> value = null!;");
        Line("}");
        Line();
    }

    void WriteSystem(EventName raised, Field[] fields)
    {
        string component = raised.Component.Name, holds = $"entity.{(raised.Component.IsFlag ? "is" : "has")}{component}";
        bool isRemoved = raised.Event.Kind == EventKind.Removed, isAny = raised.Event.Kind == EventKind.Any;

        Line($"public sealed class {raised.Name}EventSystem(Contexts contexts) : EventSystem<{Entity}>({Owner})");
        Line("{");
        if (isAny) Line($"    readonly Group<{Entity}> _listeners = {Owner}.GetGroup({Matcher}.{raised.Name}Listener);");
        Line($"    protected override Collector<{Entity}> GetTrigger(Context<{Entity}> context) =>");
        Line($"        context.CreateCollector({Matcher}.{component}, GroupEvent.{(isRemoved ? "Removed" : "Added")});");
        Line($"    protected override bool Filter({Entity} entity) =>");
        Line($"        {(isRemoved ? "!" : "")}{holds}{(isAny ? "" : $" && entity.has{raised.Name}Listener")};");
        Line($"    protected override void Notify({Entity} entity)");
        Line("    {");
        // The component goes back to its pool when a listener replaces it, so its values are taken first
        foreach (var field in fields) Line($"        var value{field.Name} = entity.{Small(component)}.{field.Name};");
        if (isAny) Line("        foreach (var holder in _listeners)");
        if (isAny) Line("        {");
        Line($"        var listeners = {(isAny ? "holder" : "entity")}.{Small(raised.Name)}Listener.value;");
        Line("        for (int i = 0; i < listeners.Count; i++)");
        Line($"            listeners[i].{raised.Operation}({string.Join(", ", fields.Select(f => "value" + f.Name).Prepend("entity"))});");
        if (isAny) Line("        }");
        Line("    }");
        Line("}");
        Line();
    }
}
