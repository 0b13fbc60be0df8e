using System.Collections;

namespace Loom.Entities;

public delegate void GroupChanged<TEntity>(Group<TEntity> group, TEntity entity, int index, IComponent component) where TEntity : Entity;

/// <summary>
/// The entities that match, in the order in which they came to match. One that leaves makes a gap (a tombstone), and gaps are closed when
/// no loop runs over the group. The group may change during a loop: entities that leave are skipped, new ones are not visited.
/// </summary>
public sealed class Group<TEntity> : IEnumerable<TEntity> where TEntity : Entity
{
    const int FewGaps = 16, Bits = 9, Page = 1 << Bits;

    // By place: entity slot + 1, 0 for a gap. Numbers, because the garbage collector would follow each reference. Only the first page
    // grows: one array for all would be copied when it is full, in many groups at the same moment
    int[][] pages = [new int[16]];
    readonly PagedArray<int> places = new();    // by entity slot: place + 1, 0 outside the group
    readonly List<TEntity> bySlot;
    int end;
    int walkers;

    /// <param name="bySlot">All entity objects of the context.</param>
    internal Group(Matcher<TEntity> matcher, List<TEntity> bySlot)
    {
        Matcher = matcher;
        this.bySlot = bySlot;
    }

    public Matcher<TEntity> Matcher { get; }
    public int count { get; private set; }

    /// <summary>An entity came to match, or one of the matcher's components was replaced on it.</summary>
    public event GroupChanged<TEntity>? OnEntityAdded;

    /// <summary>An entity ceased to match, or one of the matcher's components is being replaced on it: it comes with the old one.</summary>
    public event GroupChanged<TEntity>? OnEntityRemoved;

    public bool ContainsEntity(TEntity entity) => places[entity.Slot] != 0 && ReferenceEquals(bySlot[entity.Slot], entity);

    ref int At(int place) => ref pages[place >> Bits][place & Page - 1];

    internal void AddSilently(TEntity entity)
    {
        if (end == (pages.Length == 1 ? pages[0].Length : pages.Length << Bits)) MakeRoom();
        At(end++) = entity.Slot + 1;
        places[entity.Slot] = end;
        count++;
    }

    internal void RemoveSilently(TEntity entity)
    {
        At(places[entity.Slot] - 1) = 0;
        places[entity.Slot] = 0;
        count--;
        if (walkers == 0) CloseManyGaps();
    }

    /// <summary>Takes the entity in or out after one of its components came or went.</summary>
    internal void Check(TEntity entity, int index, IComponent component)
    {
        bool isInside = places[entity.Slot] != 0;
        if (Matcher.Matches(entity) == isInside) return;
        if (isInside)
        {
            RemoveSilently(entity);
            OnEntityRemoved?.Invoke(this, entity, index, component);
        }
        else
        {
            AddSilently(entity);
            OnEntityAdded?.Invoke(this, entity, index, component);
        }
    }

    internal void Replaced(TEntity entity, int index, IComponent previous, IComponent component)
    {
        if (OnEntityAdded is null && OnEntityRemoved is null || !Matcher.Matches(entity)) return;
        OnEntityRemoved?.Invoke(this, entity, index, previous);
        OnEntityAdded?.Invoke(this, entity, index, component);
    }

    void MakeRoom()
    {
        if (walkers == 0 && count <= end * 3 / 4) CloseGaps();
        else if (end < Page) Array.Resize(ref pages[0], end * 2);
        else pages = [.. pages, new int[Page]];
    }

    void CloseManyGaps()
    {
        if (count == 0) end = 0;
        else if (end - count > Math.Max(count, FewGaps)) CloseGaps();
    }

    void CloseGaps()
    {
        int to = 0;
        for (int from = 0; from < end; from++)
        {
            int member = At(from);
            if (member == 0) continue;
            At(to++) = member;
            places[member - 1] = to;
        }
        while (end > to) At(--end) = 0;
    }

    /// <summary>The one entity of the group, nothing when it is empty, an error when there are more.</summary>
    public TEntity? GetSingleEntity()
    {
        if (count == 0) return null;
        if (count > 1) throw new EntityException($"{this} holds {count} entities where one is expected.");
        for (int i = 0; ; i++)
        {
            int member = At(i);
            if (member > 0) return bySlot[member - 1];
        }
    }

    /// <summary>Appends the entities to a list.</summary>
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

    public Enumerator GetEnumerator() => new(this, null, null);
    IEnumerator<TEntity> IEnumerable<TEntity>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public override string ToString() => $"Group({Matcher})";

    /// <summary>
    /// The group without some entities, for a <c>foreach</c>. Those that are left out aren't read from the memory: such cache misses are
    /// what takes longest in a loop over many entities.
    /// </summary>
    public readonly struct Part
    {
        readonly Group<TEntity> group;
        readonly PagedArray<int> leftOut;
        readonly PagedArray<int>? within;

        internal Part(Group<TEntity> group, PagedArray<int> leftOut, PagedArray<int>? within = null)
        {
            this.group = group;
            this.leftOut = leftOut;
            this.within = within;
        }

        /// <summary>Only those that are in another group, too, in the order of this one.</summary>
        public Part Within(Group<TEntity> other) => new(group, leftOut, other.places);

        public Enumerator GetEnumerator() => new(group, leftOut, within);
    }

    public struct Enumerator : IEnumerator<TEntity>
    {
        readonly Group<TEntity> group;
        readonly PagedArray<int>? leftOut, within;      // by entity slot: not 0 for those that are left out or inside
        readonly int last;
        int at;
        bool isOver;

        internal Enumerator(Group<TEntity> group, PagedArray<int>? leftOut, PagedArray<int>? within)
        {
            this.group = group;
            this.leftOut = leftOut;
            this.within = within;
            last = group.end;
            group.walkers++;
        }

        public TEntity Current { get; private set; } = null!;
        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            while (at < last)
            {
                int member = group.At(at++);
                if (member == 0 || within is not null && within[member - 1] == 0) continue;
                if (leftOut is not null && leftOut[member - 1] != 0) continue;
                Current = group.bySlot[member - 1];
                return true;
            }
            return false;
        }

        public void Dispose()
        {
            if (isOver) return;
            isOver = true;
            if (--group.walkers == 0) group.CloseManyGaps();
        }

        readonly void IEnumerator.Reset() => throw new NotSupportedException();
    }
}
