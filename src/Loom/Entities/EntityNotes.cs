namespace Loom.Entities;

/// <summary>
/// A cache of what was found out about entities, one note each, in a flat array (a sparse set). Any change of any component of an entity
/// removes its note, so code that changes a component need not know which notes depend on it.
/// </summary>
public sealed class EntityNotes<TEntity, TNote> where TEntity : Entity, new() where TNote : struct
{
    const int LeastRoom = 64;

    readonly PagedArray<int> places = new();    // by entity slot: place of the note + 1, 0 without a note
    int[] slots = new int[LeastRoom];           // by place: entity slot
    TNote[] notes = new TNote[LeastRoom];

    public EntityNotes(Context<TEntity> context)
    {
        ComponentChanged<TEntity> remove = (entity, _, _) => Remove(entity);
        for (int i = 0; i < context.Info.ComponentNames.Length; i++) context.Watch(i, remove);
    }

    public int Count { get; private set; }

    public bool Has(TEntity entity) => places[entity.Slot] != 0;

    /// <summary>The entities of a group that have no note, for a <c>foreach</c>.</summary>
    public Group<TEntity>.Part Without(Group<TEntity> group) => new(group, places);

    /// <summary>A note by its place, from 0 to Count. When one is removed, the last one takes its place.</summary>
    public ref TNote this[int place] => ref notes[place];

    public void Set(TEntity entity, TNote note)
    {
        ref int place = ref places.At(entity.Slot);
        if (place == 0)
        {
            if (Count == notes.Length)
            {
                Array.Resize(ref slots, Count * 2);
                Array.Resize(ref notes, Count * 2);
            }
            slots[Count] = entity.Slot;
            place = ++Count;
        }
        notes[place - 1] = note;
    }

    public void Remove(TEntity entity)
    {
        if (Has(entity)) RemoveAt(places[entity.Slot] - 1);
    }

    public void RemoveAt(int place)
    {
        Count--;
        places[slots[place]] = 0;
        if (place < Count)
        {
            slots[place] = slots[Count];
            notes[place] = notes[Count];
            places[slots[place]] = place + 1;
        }
        notes[Count] = default;
    }
}
