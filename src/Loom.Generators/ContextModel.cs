using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Loom.Generators;

/// <summary>A component as one context sees it: a hand-written class, or the listener component of an event.</summary>
internal sealed record Slot(int Index, string Name, string Type, Component Component, EventName? Listener);

/// <summary>The names that follow from one change event.</summary>
internal sealed record EventName(Component Component, Event Event)
{
    public string Name => (Component.IsShared ? Event.Context : "") + Component.Name + Suffix;
    public string Operation => "On" + Component.Name + Suffix;
    public string Interface => "I" + Name + "Listener";
    string Suffix => Event.Kind == EventKind.Removed ? "Removed" : "";
}

internal sealed class ContextModel(string name, string ns, Slot[] slots, EventName[] events)
{
    public string Name => name;
    public string Namespace => ns;
    public Slot[] Slots => slots;
    public EventName[] Events => events;

    static readonly DiagnosticDescriptor Clash = new("LOOM001", "Component index used twice", "Index {0} of the context {1} is used by {2} and by {3}", "Entities", DiagnosticSeverity.Error, true);
    static readonly DiagnosticDescriptor Gap = new("LOOM002", "Component index missing", "The context {0} has no component with index {1}; the next one is {2}", "Entities", DiagnosticSeverity.Error, true);
    static readonly DiagnosticDescriptor SameName = new("LOOM003", "Component name used twice", "The context {0} has two components named {1}", "Entities", DiagnosticSeverity.Error, true);
    static readonly DiagnosticDescriptor Stray = new("LOOM004", "Event of a context without the component", "{0} raises an event in the context {1} but does not belong to it", "Entities", DiagnosticSeverity.Error, true);

    /// <summary>Sorts the components into their contexts; what does not fit together is reported and left out.</summary>
    public static List<ContextModel> Build(IEnumerable<Component> components, List<Diagnostic> faults)
    {
        var all = components.OrderBy(c => c.FullName, System.StringComparer.Ordinal).ToArray();
        void report(DiagnosticDescriptor fault, Component component, params object[] values) => faults.Add(Diagnostic.Create(fault, component.Place.ToLocation(), values));

        foreach (var component in all)
            foreach (var raised in component.Events)
                if (component.Members.All(m => m.Context != raised.Context)) report(Stray, component, component.Name, raised.Context);

        var contexts = new List<ContextModel>();
        foreach (var context in all.SelectMany(c => c.Members).GroupBy(m => m.Context).OrderBy(g => g.Key, System.StringComparer.Ordinal))
        {
            var events = all.SelectMany(c => c.Events.Where(e => e.Context == context.Key && c.Members.Any(m => m.Context == e.Context)).Select(e => new EventName(c, e)))
                .OrderBy(e => e.Event.Order).ToArray();
            var slots = all.SelectMany(c => c.Members.Where(m => m.Context == context.Key).Select(m => new Slot(m.Index, c.Name, c.Type, c, null)))
                .Concat(events.Select(e => new Slot(e.Event.ListenerIndex, e.Name + "Listener", e.Name + "ListenerComponent", e.Component, e)))
                .OrderBy(s => s.Index).ToArray();

            var kept = new List<Slot>();
            foreach (var slot in slots)
            {
                if (kept.Count > 0 && kept[kept.Count - 1].Index == slot.Index) report(Clash, slot.Component, slot.Index, context.Key, kept[kept.Count - 1].Name, slot.Name);
                else if (kept.Any(s => s.Name == slot.Name)) report(SameName, slot.Component, context.Key, slot.Name);
                else
                {
                    if (slot.Index != kept.Count) report(Gap, slot.Component, context.Key, kept.Count, slot.Name);
                    kept.Add(slot);
                }
            }
            if (kept.Count > 0 && kept[kept.Count - 1].Index == kept.Count - 1) contexts.Add(new ContextModel(context.Key, context.First().Namespace, [.. kept], events));
        }
        return contexts;
    }
}
