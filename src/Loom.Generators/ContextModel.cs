/*
 * Groups the components by context and gives each context its ordered list of slots, from which
 * the writers produce code. Build first reports faults of single components, then collects the
 * slots of each context through SlotsOf, checks their indices and names, and makes a model of
 * those it keeps. An event takes a slot of its own, for the component that holds its listeners. In
 * such a slot Component is the class that raises the event, so test Listener before asking whether
 * Component is a flag, unique or shared.
 */
using Microsoft.CodeAnalysis;

namespace Loom.Generators;

/// <summary>A component as one context sees it: a hand-written class, or the listener component of an event.</summary>
internal sealed record Slot(int Index, string Name, string Type, Component Component, EventName? Listener);

/// <summary>The names that follow from one change event.</summary>
internal sealed record EventName(Component Component, Event Event)
{
    /// <summary>
    /// A shared component needs the context in front, or two contexts would write the same type:
    /// Health in Game with a Removed event gives GameHealthRemoved. Added and Any both go without a
    /// suffix, so having both in one context ends in a DoubleName fault.
    /// </summary>
    public string Name => (Component.IsShared ? Event.Context : "") + Component.Name + Suffix;
    public string Operation => "On" + Component.Name + Suffix;
    public string Interface => "I" + Name + "Listener";
    string Suffix => Event.Kind == EventKind.Removed ? "Removed" : "";
}

internal sealed class ContextModel(string name, string ns, Slot[] slots)
{
    // ComponentSet.Size; this project can't refer to it
    const int Room = 128;

    public string Name => name;
    public string Namespace => ns;
    public Slot[] Slots => slots;
    public EventName[] Events { get; } = [.. slots.Select(s => s.Listener).OfType<EventName>().OrderBy(e => e.Event.Order)];

    /// <summary>
    /// Sorts the components into their contexts. What does not fit is reported and left out; the rest is still written, so that nothing
    /// but the mistake itself shows up as an error.
    /// </summary>
    public static List<ContextModel> Build(IEnumerable<Component> components, Action<Diagnostic> report)
    {
        void fault(DiagnosticDescriptor kind, Component component, params object[] values) =>
            report(Diagnostic.Create(kind, component.Place.ToLocation(), values));

        // Sorting by full name makes the output independent of the order in which the classes were
        // found.
        var all = components.OrderBy(c => c.FullName, StringComparer.Ordinal).ToArray();
        foreach (var component in all)
        {
            if (!component.IsSound) fault(Faults.NoComponent, component, component.Name);
            foreach (var raised in component.Events.Where(e => !component.IsIn(e.Context)))
                fault(Faults.StrayEvent, component, component.Name, raised.Context);
        }

        var contexts = new List<ContextModel>();
        foreach (var context in all.SelectMany(c => c.Members).GroupBy(m => m.Context).OrderBy(g => g.Key, StringComparer.Ordinal))
        {
            var kept = new List<Slot>();
            var slots = SlotsOf(context.Key, all).ToArray();
            foreach (var slot in slots)
            {
                // The slots come sorted by index, so a duplicate can only follow the slot kept
                // last. The fault also names an index that is still free, one above the highest.
                if (kept.LastOrDefault() is { } last && last.Index == slot.Index)
                    fault(Faults.DoubleIndex, slot.Component, slot.Index, context.Key, last.Name, slot.Name, slots.Max(s => s.Index) + 1);
                else if (kept.Any(s => s.Name == slot.Name)) fault(Faults.DoubleName, slot.Component, context.Key, slot.Name);
                else
                {
                    int next = kept.Count == 0 ? 0 : kept[kept.Count - 1].Index + 1;
                    // A slot after a gap is still kept, and counting goes on from it: 0, 1, 3, 4
                    // gives one fault, which asks for 2.
                    if (slot.Index != next) fault(Faults.Gap, slot.Component, context.Key, next, slot.Name);
                    kept.Add(slot);
                }
            }
            if (kept.Count > Room) fault(Faults.NoRoom, kept[Room].Component, context.Key, Room, kept[Room].Name);
            var model = new ContextModel(context.Key, context.First().Namespace, [.. kept]);
            // Events that share an order are reported once per order but stay in the model.
            foreach (var place in model.Events.GroupBy(e => e.Event.Order).Where(g => g.Count() > 1))
                fault(Faults.DoublePlace, place.Last().Component, place.Key, context.Key, place.First().Name, place.Last().Name);
            contexts.Add(model);
        }
        return contexts;
    }

    static IEnumerable<Slot> SlotsOf(string context, Component[] all)
    {
        var classes =
            from component in all
            from member in component.Members
            where member.Context == context
            select new Slot(member.Index, component.Name, component.Type, component, null);
        var listeners =
            from component in all
            where component.IsIn(context)
            from raised in component.Events
            where raised.Context == context
            let name = new EventName(component, raised)
            select new Slot(raised.ListenerIndex, name.Name + "Listener", name.Name + "ListenerComponent", component, name);
        // The sort is stable and classes come before listeners, so at an equal index the
        // hand-written class keeps its place and the listener is reported.
        return classes.Concat(listeners).OrderBy(slot => slot.Index);
    }
}
