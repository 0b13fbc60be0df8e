namespace Tilewake.Persistence;

/// <summary>Saves and restores entities of one kind through the adapters of their components.</summary>
public abstract class AEntityAccess<TEntity, TState>(Context<TEntity> context, Matcher<TEntity> matcher)
    where TEntity : Entity, new() where TState : class, IByteConvertable, new()
{
    static readonly IPropertyAccess<TEntity, TState>[] accesses = SavedComponents.Of<TEntity, TState>();

    // As delegates, so that the methods are looked up once: one save of a large world calls them hundreds of thousands of times
    static readonly Action<TEntity, TState>[] savings =
        [.. accesses.Select(access => (Action<TEntity, TState>)access.SetPropertyValue)];

    // Write uses this one record for all entities: its bytes are written before the next entity fills it
    readonly TState record = new();

    internal IReadOnlyList<IPropertyAccess<TEntity, TState>> Accesses => accesses;

    protected Group<TEntity> Group { get; } = context.GetGroup(matcher);

    protected void Write(ByteWriter writer, TEntity entity)
    {
        Save(entity, record);
        writer.Write(record);
    }

    /// <summary>Copies an entity into a record that still holds the values of the entity before.</summary>
    protected virtual void Save(TEntity entity, TState state)
    {
        foreach (var save in savings) save(entity, state);
    }

    protected void Read(TState state)
    {
        Fit(state);
        var entity = context.CreateEntity();
        try
        {
            foreach (var access in accesses) access.SetObjectValue(entity, state);
            OnEntitySetState(entity);
        }
        catch (Exception e) { throw new InvalidDataException($"obj: {entity}, state: {state}, e: {e.Message}", e); }
    }

    /// <summary>Corrects values that the tables of an older game version allowed and today's don't.</summary>
    protected virtual void Fit(TState state) { }

    /// <summary>Sets the flags by which systems recognise a loaded entity.</summary>
    protected virtual void OnEntitySetState(TEntity entity) { }
}

public abstract class AMultipleEntityAccess<TEntity, TState>(Context<TEntity> context, Matcher<TEntity> matcher)
    : AEntityAccess<TEntity, TState>(context, matcher), IAccess<List<TState>>, IDisposable
    where TEntity : Entity, new() where TState : class, IByteConvertable, new()
{
    KeptRecords<TEntity>? kept;

    /// <summary>Keeps a cache of written records from one save to the next. Good for kinds with many entities that seldom change.</summary>
    /// <param name="components">The saved components, except for those that the matcher names.</param>
    protected void KeepRecords(params int[] components) => kept = new(context, Group, components, Write);

    /// <summary>Prepares a part of the next save, so that it takes less time.</summary>
    public void Refresh() => kept?.Refresh();

    public void Dispose() => kept?.Dispose();

    public void WriteState(ByteWriter writer)
    {
        if (kept is not null)
        {
            kept.Write(writer);
            return;
        }
        writer.Write(Group.count);
        foreach (var entity in Group) Write(writer, entity);
    }

    public void ReadState(List<TState> states)
    {
        foreach (var state in states)
            if (CanBe(state)) Read(state);
    }

    /// <summary>False leaves out a record that would do harm in the world.</summary>
    protected virtual bool CanBe(TState state) => true;
}

/// <summary>For kinds with at most one entity: the file holds no count, and an empty record if there is none.</summary>
public abstract class ASingleEntityAccess<TEntity, TState>(Context<TEntity> context, Matcher<TEntity> matcher)
    : AEntityAccess<TEntity, TState>(context, matcher), IAccess<TState>
    where TEntity : Entity, new() where TState : class, IByteConvertable, new()
{
    public void WriteState(ByteWriter writer)
    {
        if (Group.GetSingleEntity() is { } entity) Write(writer, entity);
        else writer.Write(new TState());
    }

    public void ReadState(TState state) => Read(state);
}
