using System.Linq;

namespace Loom.Generators;

/// <summary>For each change event of a context its listener interface, listener component and event system, and the feature that runs them in order.</summary>
internal sealed class EventWriter(ContextModel context) : CodeWriter
{
    string Entity => context.Name + "Entity";

    protected override void WriteCode()
    {
        Line($"namespace {context.Namespace};");
        Line();
        foreach (var raised in context.Events) WriteEvent(raised);

        Line($"public sealed class {context.Name}EventSystems : Feature");
        Line("{");
        Line($"    public {context.Name}EventSystems(Contexts contexts)");
        Line("    {");
        foreach (var raised in context.Events) Line($"        Add(new {raised.Name}EventSystem(contexts));");
        Line("    }");
        Line("}");
    }

    void WriteEvent(EventName raised)
    {
        var component = raised.Component;
        bool removed = raised.Event.Kind == EventKind.Removed, any = raised.Event.Kind == EventKind.Any;
        var fields = removed ? [] : component.Fields.ToArray();
        string holds = component.IsFlag ? $"entity.is{component.Name}" : $"entity.has{component.Name}";
        string listeners = Small(raised.Name) + "Listener.value";

        Line($"public interface {raised.Interface}");
        Line("{");
        Line($"    void {raised.Operation}({string.Join(", ", new[] { $"{Entity} entity" }.Concat(fields.Select(f => $"{f.Type} {f.Name}")))});");
        Line("}");
        Line();
        Line($"public sealed class {raised.Name}ListenerComponent : IComponent");
        Line("{");
        Line($"    public List<{raised.Interface}> value = null!;");
        Line("}");
        Line();
        Line($"public sealed class {raised.Name}EventSystem(Contexts contexts) : EventSystem<{Entity}>(contexts.{Small(context.Name)})");
        Line("{");
        if (any) Line($"    readonly Group<{Entity}> _listeners = contexts.{Small(context.Name)}.GetGroup({context.Name}Matcher.{raised.Name}Listener);");
        Line($"    protected override Collector<{Entity}> GetTrigger(Context<{Entity}> context) =>");
        Line($"        context.CreateCollector({context.Name}Matcher.{component.Name}, GroupEvent.{(removed ? "Removed" : "Added")});");
        Line($"    protected override bool Filter({Entity} entity) => {(removed ? "!" : "")}{holds}{(any ? "" : $" && entity.has{raised.Name}Listener")};");
        Line($"    protected override void Notify({Entity} entity)");
        Line("    {");
        if (fields.Length > 0)
        {
            // The component goes back to its pool when a listener replaces it, so its values are taken first
            Line($"        var component = entity.{Small(component.Name)};");
            foreach (var field in fields) Line($"        var value{field.Name} = component.{field.Name};");
        }
        if (any) Line("        foreach (var holder in _listeners)");
        if (any) Line("        {");
        Line($"        var listeners = {(any ? "holder" : "entity")}.{listeners};");
        Line($"        for (int i = 0; i < listeners.Count; i++) listeners[i].{raised.Operation}({string.Join(", ", new[] { "entity" }.Concat(fields.Select(f => "value" + f.Name)))});");
        if (any) Line("        }");
        Line("    }");
        Line("}");
        Line();
    }
}
