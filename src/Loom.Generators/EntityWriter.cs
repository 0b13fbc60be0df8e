using System;
using System.Collections.Generic;
using System.Linq;

namespace Loom.Generators;

/// <summary>The entity class of a context with the accessors of every component.</summary>
internal sealed class EntityWriter(ContextModel context) : CodeWriter
{
    protected override void WriteCode()
    {
        var shared = context.Slots.Where(s => s.Listener is null && s.Component.IsShared).Select(s => $"I{s.Name}Entity");
        Line($"namespace {context.Namespace};");
        Line();
        string bases = string.Join(", ", shared.OrderBy(n => n, StringComparer.Ordinal).Prepend("Entity"));
        Line($"public sealed partial class {context.Name}Entity : {bases}");
        Line("{");
        foreach (var slot in context.Slots)
        {
            string index = $"{context.Name}ComponentsLookup.{slot.Name}";
            if (slot.Listener is { } listener) Listener(slot, index, listener);
            else if (slot.Component.IsFlag) Flag(slot, index);
            else Valued(slot, index, slot.Component.Fields);
        }
        Line("}");
    }

    void Flag(Slot slot, string index)
    {
        Line($"    public static readonly {slot.Type} {FlagField(slot.Name)} = new();");
        Line($"    public bool is{slot.Name} {{ get => HasComponent({index}); set => SetFlag({index}, value, {FlagField(slot.Name)}); }}");
        Line();
    }

    void Valued(Slot slot, string index, IReadOnlyCollection<Field> fields)
    {
        Line($"    public {slot.Type} {Small(slot.Name)} => ({slot.Type})GetComponent({index});");
        Line($"    public bool has{slot.Name} => HasComponent({index});");
        foreach (string action in new[] { "Add", "Replace" })
        {
            Line($"    public void {action}{slot.Name}({Parameters(fields)})");
            Line("    {");
            Line($"        var component = CreateComponent<{slot.Type}>({index});");
            foreach (var field in fields) Line($"        component.{field.Name} = {Arguments([field])};");
            Line($"        {action}Component({index}, component);");
            Line("    }");
        }
        Line($"    public void Remove{slot.Name}() => RemoveComponent({index});");
        Line();
    }

    void Listener(Slot slot, string index, EventName listener)
    {
        Valued(slot, index, [new Field("value", $"List<{listener.Interface}>", KeyKind.None)]);
        Line($"    public void Add{slot.Name}({listener.Interface} value)");
        Line("    {");
        Line($"        var listeners = has{slot.Name} ? {Small(slot.Name)}.value : new List<{listener.Interface}>(1);");
        Line("        listeners.Add(value);");
        Line($"        Replace{slot.Name}(listeners);");
        Line("    }");
        Line($"    public void Remove{slot.Name}({listener.Interface} value, bool removeComponentWhenEmpty = true)");
        Line("    {");
        Line($"        var listeners = {Small(slot.Name)}.value;");
        Line("        listeners.Remove(value);");
        Line($"        if (removeComponentWhenEmpty && listeners.Count == 0) Remove{slot.Name}();");
        Line($"        else Replace{slot.Name}(listeners);");
        Line("    }");
        Line();
    }
}
