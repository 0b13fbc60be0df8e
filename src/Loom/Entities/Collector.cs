namespace Loom.Entities;

[Flags]
public enum GroupEvent { Added = 1, Removed = 2, AddedOrRemoved = 3 }

public interface ICollector<TEntity> where TEntity : Entity
{
    int count { get; }
    void Activate();
    void Deactivate();
    void ClearCollectedEntities();
}

/// <summary>
/// Gathers the entities that entered or left a group, each once and in the order of their first change, and retains them until it is
/// cleared.
/// </summary>
public sealed class Collector<TEntity> : ICollector<TEntity> where TEntity : Entity
{
    readonly (Group<TEntity> Group, GroupEvent Event)[] triggers;
    readonly List<TEntity> collected = [];
    readonly GroupChanged<TEntity> collect;
    ulong[] marks = [];                     // a bit for each entity slot: whether it was collected
    bool isActive;

    public Collector(Group<TEntity> group, GroupEvent groupEvent) : this((group, groupEvent)) { }

    public Collector(params (Group<TEntity> Group, GroupEvent Event)[] triggers)
    {
        this.triggers = triggers;
        collect = (_, entity, _, _) => Collect(entity);
        Activate();
    }

    public int count => collected.Count;
    public IReadOnlyList<TEntity> collectedEntities => collected;

    /// <summary>Whether it collects an entity when this component is replaced.</summary>
    public bool ReactsTo(int component) => Array.Exists(triggers, trigger => trigger.Group.Matcher.Names(component));

    internal List<TEntity> Collected => collected;

    public void Activate()
    {
        if (isActive) return;
        isActive = true;
        foreach (var (group, groupEvent) in triggers)
        {
            if (groupEvent.HasFlag(GroupEvent.Added)) group.OnEntityAdded += collect;
            if (groupEvent.HasFlag(GroupEvent.Removed)) group.OnEntityRemoved += collect;
        }
    }

    public void Deactivate()
    {
        isActive = false;
        foreach (var (group, _) in triggers)
        {
            group.OnEntityAdded -= collect;
            group.OnEntityRemoved -= collect;
        }
        ClearCollectedEntities();
    }

    public void ClearCollectedEntities()
    {
        foreach (var entity in collected)
        {
            marks[entity.Slot >> 6] &= ~(1ul << entity.Slot);
            entity.Release();
        }
        collected.Empty();
    }

    void Collect(TEntity entity)
    {
        int word = entity.Slot >> 6;
        if (word >= marks.Length) Array.Resize(ref marks, Math.Max(word + 1, marks.Length * 2));
        if ((marks[word] >> entity.Slot & 1) != 0) return;
        marks[word] |= 1ul << entity.Slot;
        entity.Retain();
        collected.Add(entity);
    }
}

public static class CollectorExtensions
{
    const int MostKept = 1 << 15;

    /// <summary>
    /// Clears a list that is filled again in the next frames. The room for a whole large world, which is needed only once, is freed.
    /// </summary>
    internal static void Empty<T>(this List<T> list)
    {
        list.Clear();
        if (list.Capacity > MostKept) list.Capacity = 0;
    }

    public static Collector<TEntity> CreateCollector<TEntity>(
        this Context<TEntity> context, Matcher<TEntity> matcher, GroupEvent groupEvent = GroupEvent.Added) where TEntity : Entity, new() =>
        new(context.GetGroup(matcher), groupEvent);
}
