/*
 * Builds the source text of one context's events in two walks over context.Events. The first
 * writes the listener types and the system of each event, and the second writes a feature whose
 * constructor adds those systems in the same order, so the order of the list decides the order of
 * the systems. WriteCode picks the fields once for each event and hands them to both WriteListener
 * and WriteSystem, which keeps the parameters of the interface in step with the arguments of the
 * call. The kind of the event decides which group event is watched, what the filter asks and whose
 * listeners are called.
 */
namespace Loom.Generators;

/// <summary>
/// For each change event of a context its listener interface, listener component and event system, and the feature that runs them in order.
/// </summary>
internal sealed class EventWriter(ContextModel context) : CodeWriter
{
    string Entity => context.Name + "Entity";
    string Matcher => context.Name + "Matcher";
    /// <summary>
    /// An expression for the written code, not a value here. It must match the property that
    /// RootWriter puts on Contexts, whose name also goes through Small.
    /// </summary>
    string Owner => "contexts." + Small(context.Name);

    protected override void WriteCode()
    {
        Code($"""
            namespace {context.Namespace};

            """);
        foreach (var raised in context.Events)
        {
            // When a Removed event is told, the component is gone and has no values to read, so
            // its listeners get the entity alone.
            var fields = raised.Event.Kind == EventKind.Removed ? [] : raised.Component.Fields.ToArray();
            WriteListener(raised, fields);
            WriteSystem(raised, fields);
        }

        Code($$"""
            public sealed class {{context.Name}}EventSystems : Feature
            {
                public {{context.Name}}EventSystems(Contexts contexts)
                {
            """);
        foreach (var raised in context.Events) Code($"        Add(new {raised.Name}EventSystem(contexts));");
        Code("""
                }
            }
            """);
    }

    /// <summary>
    /// The entity is put before the fields, so an event without fields still has one parameter. The
    /// written list starts as null and Notify reads it unchecked, so whoever adds the listener
    /// component must give it a list.
    /// </summary>
    void WriteListener(EventName raised, Field[] fields) => Code($$"""
        public interface {{raised.Interface}}
        {
            void {{raised.Operation}}({{string.Join(", ", fields.Select(f => $"{f.Type} {f.Name}").Prepend($"{Entity} entity"))}});
        }

        public sealed class {{raised.Name}}ListenerComponent : IComponent
        {
            public List<{{raised.Interface}}> value = null!;
        }

        """);

    void WriteSystem(EventName raised, Field[] fields)
    {
        // For a component Health this gives entity.hasHealth, and for a flag Burning
        // entity.isBurning.
        string component = raised.Component.Name, holds = $"entity.{(raised.Component.IsFlag ? "is" : "has")}{component}";
        bool isRemoved = raised.Event.Kind == EventKind.Removed, isAny = raised.Event.Kind == EventKind.Any;

        Code($$"""
            public sealed class {{raised.Name}}EventSystem(Contexts contexts)
                : EventSystem<{{Entity}}>({{Owner}}, {{Matcher}}.{{component}}, GroupEvent.{{(isRemoved ? "Removed" : "Added")}})
            {
            """);
        // Listeners to an Any event may sit on other entities than the changed one, so the system
        // keeps a group of all holders.
        if (isAny) Code($"    readonly Group<{Entity}> _listeners = {Owner}.GetGroup({Matcher}.{raised.Name}Listener);");
        // The filter looks at the entity as it is when asked: it must hold the component, or lack
        // it for Removed. Unless the kind is Any, it must also have the listener component, which
        // Notify reads from it directly.
        Code($$"""
                protected override bool Filter({{Entity}} entity) =>
                    {{(isRemoved ? "!" : "")}}{{holds}}{{(isAny ? "" : $" && entity.has{raised.Name}Listener")}};
                protected override void Notify({{Entity}} entity)
                {
            """);
        // The component goes back to its pool when a listener replaces it, so its values are taken first
        foreach (var field in fields) Code($"        var value{field.Name} = entity.{Small(component)}.{field.Name};");
        // This brace is closed by the matching isAny line after the inner loop; the two must stay
        // together.
        if (isAny) Code("        foreach (var holder in _listeners)\n        {");
        // Counting by index lets a listener change the list while it is called, where a foreach
        // over a List would throw.
        Code($"""
                    var listeners = {(isAny ? "holder" : "entity")}.{Small(raised.Name)}Listener.value;
                    for (int i = 0; i < listeners.Count; i++)
                        listeners[i].{raised.Operation}({string.Join(", ", fields.Select(f => "value" + f.Name).Prepend("entity"))});
            """);
        if (isAny) Code("        }");
        Code("""
                }
            }

            """);
    }
}
