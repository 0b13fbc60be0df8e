using Tilewake.Frame;

namespace Tilewake.Persistence;

/// <summary>
/// A cache of the saved records of entities that seldom change, as bytes and in the order of their group. A save copies them; only changed
/// records are written anew, most of them in the frames before the save.
/// </summary>
public sealed class KeptRecords<TEntity> : IDisposable where TEntity : Entity, new()
{
    const int PerFrame = 1000;

    readonly Context<TEntity> context;
    readonly Group<TEntity> group;
    readonly int[] components;
    readonly Action<ByteWriter, TEntity> write;
    readonly ComponentChanged<TEntity> change;
    readonly ByteWriter record = new();

    readonly Dictionary<int, int> places = [];      // by creation index
    readonly Stack<int> changed = new();
    TEntity?[] entities = new TEntity?[64];         // a removed entity leaves a gap, and gaps are closed when there are many
    int[] lengths = new int[64];                    // 0 for a changed record and for a gap
    byte[] bytes = [];
    int width;                                      // bytes between two records: as many as the longest has
    int end;

    /// <param name="components">The saved components, except for those that define the group.</param>
    public KeptRecords(Context<TEntity> context, Group<TEntity> group, int[] components, Action<ByteWriter, TEntity> write)
    {
        this.context = context;
        this.group = group;
        this.components = components;
        this.write = write;
        change = (entity, _, _) => Change(entity);
        foreach (var entity in group) Add(entity);
        group.OnEntityAdded += OnAdded;
        group.OnEntityRemoved += OnRemoved;
        foreach (int component in components) context.Watch(component, change);
    }

    void OnAdded(Group<TEntity> group, TEntity entity, int index, IComponent component)
    {
        if (!places.ContainsKey(entity.creationIndex)) Add(entity);
    }

    void OnRemoved(Group<TEntity> group, TEntity entity, int index, IComponent component)
    {
        Change(entity);
        // If a component was only replaced, the entity is still in the group
        if (!group.ContainsEntity(entity) && places.Remove(entity.creationIndex, out int place)) entities[place] = null;
    }

    void Add(TEntity entity)
    {
        if (end == entities.Length)
        {
            Array.Resize(ref entities, end * 2);
            Array.Resize(ref lengths, end * 2);
            Array.Resize(ref bytes, end * 2 * width);
        }
        entities[end] = entity;
        places.Add(entity.creationIndex, end);
        changed.Push(end++);
    }

    void Change(TEntity entity)
    {
        if (!places.TryGetValue(entity.creationIndex, out int place) || lengths[place] == 0) return;
        lengths[place] = 0;
        changed.Push(place);
    }

    /// <summary>Writes some of the changed records before the next save.</summary>
    public void Refresh() => Refresh(PerFrame);

    void Refresh(int most)
    {
        for (; most > 0 && changed.TryPeek(out int place); most--)
        {
            if (entities[place] is { } entity) Write(entity, place);
            // Removed only after writing: if that throws an exception, the record is still marked as changed
            changed.Pop();
        }
    }

    void Write(TEntity entity, int place)
    {
        record.SeekZero();
        write(record, entity);
        var written = record.Written.Span;
        if (written.Length > width) Widen(written.Length);
        written.CopyTo(bytes.AsSpan(place * width));
        lengths[place] = written.Length;
    }

    void Widen(int longest)
    {
        var wider = new byte[entities.Length * longest];
        for (int i = 0; i < end; i++) bytes.AsSpan(i * width, lengths[i]).CopyTo(wider.AsSpan(i * longest));
        bytes = wider;
        width = longest;
    }

    public void Write(ByteWriter writer)
    {
        Refresh(int.MaxValue);
        if (end > 2 * places.Count + 64) CloseGaps();
        writer.Write(places.Count);
        int from = 0;
        for (int i = 0; i < end; i++)
        {
            // A record as long as the longest one ends where the next begins. Nearly all are, so that many are copied at once
            if (lengths[i] == width) continue;
            writer.WriteBytes(bytes.AsSpan(from * width, (i - from) * width + lengths[i]));
            from = i + 1;
        }
        writer.WriteBytes(bytes.AsSpan(from * width, (end - from) * width));
    }

    void CloseGaps()
    {
        int to = 0;
        for (int from = 0; from < end; from++)
        {
            if (entities[from] is not { } entity) continue;
            places[entity.creationIndex] = to;
            entities[to] = entity;
            lengths[to] = lengths[from];
            bytes.AsSpan(from * width, width).CopyTo(bytes.AsSpan(to * width));
            to++;
        }
        Array.Clear(entities, to, end - to);
        Array.Clear(lengths, to, end - to);
        end = to;
    }

    public void Dispose()
    {
        group.OnEntityAdded -= OnAdded;
        group.OnEntityRemoved -= OnRemoved;
        foreach (int component in components) context.Unwatch(component, change);
    }
}

/// <summary>Writes changed records in every frame, so that less is left for the save.</summary>
public sealed class RefreshRecordsSystem(PlantStateEntityAccess plants, ItemStateEntityAccess items) : IEndOfFrameSystem
{
    public void EndOfFrame()
    {
        plants.Refresh();
        items.Refresh();
    }
}
