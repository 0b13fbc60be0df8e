using System.Collections;

namespace Loom.Entities;

public delegate void GroupChanged<TEntity>(Group<TEntity> group, TEntity entity, int index, IComponent component) where TEntity : Entity;

public delegate void GroupUpdated<TEntity>(Group<TEntity> group, TEntity entity, int index, IComponent previous, IComponent component) where TEntity : Entity;

/// <summary>
/// The entities that match, in the order in which they came to match. They lie in one array; one that leaves makes a gap, and gaps
/// are closed when nobody walks the group. It may be changed while it is walked: what leaves is skipped, what comes is not visited.
/// </summary>
public sealed class Group<TEntity> : IEnumerable<TEntity> where TEntity : Entity
{
    TEntity?[] entries = new TEntity?[16];
    int[] places = [];                      // by entity slot: place in entries + 1, 0 outside the group
    int end;
    int walkers;

    internal Group(IMatcher<TEntity> matcher) => Matcher = matcher;

    public IMatcher<TEntity> Matcher { get; }
    public int count { get; private set; }

    public event GroupChanged<TEntity>? OnEntityAdded;
    public event GroupChanged<TEntity>? OnEntityRemoved;
    public event GroupUpdated<TEntity>? OnEntityUpdated;

    public bool ContainsEntity(TEntity entity) => entity.Slot < places.Length && places[entity.Slot] != 0 && ReferenceEquals(entries[places[entity.Slot] - 1], entity);

    internal void AddSilently(TEntity entity)
    {
        if (entity.Slot >= places.Length) Array.Resize(ref places, Math.Max(64, Math.Max(entity.Slot + 1, places.Length * 2)));
        if (places[entity.Slot] != 0) return;
        if (end == entries.Length) MakeRoom();
        entries[end++] = entity;
        places[entity.Slot] = end;
        count++;
    }

    /// <summary>Takes the entity in or out after one of its components came or went.</summary>
    internal void Check(TEntity entity, int index, IComponent component)
    {
        if (Matcher.Matches(entity))
        {
            if (ContainsEntity(entity)) return;
            AddSilently(entity);
            OnEntityAdded?.Invoke(this, entity, index, component);
        }
        else if (RemoveSilently(entity)) OnEntityRemoved?.Invoke(this, entity, index, component);
    }

    internal void OnReplaced(TEntity entity, int index, IComponent previous, IComponent component)
    {
        if (!ContainsEntity(entity)) return;
        OnEntityRemoved?.Invoke(this, entity, index, previous);
        OnEntityAdded?.Invoke(this, entity, index, component);
        OnEntityUpdated?.Invoke(this, entity, index, previous, component);
    }

    internal bool RemoveSilently(TEntity entity)
    {
        if (!ContainsEntity(entity)) return false;
        entries[places[entity.Slot] - 1] = null;
        places[entity.Slot] = 0;
        count--;
        if (count == 0 && walkers == 0) end = 0;
        return true;
    }

    void MakeRoom()
    {
        if (walkers > 0 || count > end * 3 / 4)
        {
            Array.Resize(ref entries, entries.Length * 2);
            return;
        }
        int to = 0;
        for (int from = 0; from < end; from++)
        {
            if (entries[from] is not { } entity) continue;
            entries[to++] = entity;
            places[entity.Slot] = to;
        }
        Array.Clear(entries, to, end - to);
        end = to;
    }

    /// <summary>The one entity of the group, nothing when it is empty, an error when there are more.</summary>
    public TEntity? GetSingleEntity()
    {
        if (count == 0) return null;
        if (count > 1) throw new EntityException($"{this} holds {count} entities where one is expected.");
        for (int i = 0; ; i++)
            if (entries[i] is { } entity) return entity;
    }

    /// <summary>Appends the entities to a list, for callers that change the group on the way.</summary>
    public void GetEntities(List<TEntity> buffer)
    {
        buffer.EnsureCapacity(buffer.Count + count);
        foreach (var entity in this) buffer.Add(entity);
    }

    public TEntity[] GetEntities()
    {
        var copy = new TEntity[count];
        int i = 0;
        foreach (var entity in this) copy[i++] = entity;
        return copy;
    }

    public Enumerator GetEnumerator() => new(this);
    IEnumerator<TEntity> IEnumerable<TEntity>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public override string ToString() => $"Group({Matcher})";

    public struct Enumerator : IEnumerator<TEntity>
    {
        readonly Group<TEntity> group;
        readonly int last;
        int at;

        internal Enumerator(Group<TEntity> group)
        {
            this.group = group;
            last = group.end;
            group.walkers++;
        }

        public TEntity Current { get; private set; } = null!;
        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            while (at < last)
            {
                if (group.entries[at++] is not { } entity) continue;
                Current = entity;
                return true;
            }
            return false;
        }

        public readonly void Dispose() => group.walkers--;
        readonly void IEnumerator.Reset() => throw new NotSupportedException();
    }
}
