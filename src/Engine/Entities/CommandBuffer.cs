/*
 * Queues changes to a world as small records, which Playback sorts if necessary and makes one by
 * one. A recorded component value lies in a ValueStore for its type, and the command holds only
 * its index there. An entity created here has a negative index until playback; Resolve maps it to
 * the real one, and the stores use the same function for entities inside recorded values. Playback
 * ends with Clear, which gives the stores back to the world, so such an entity is usable only
 * until then.
 */
namespace Engine.Entities;

/// <summary>Records changes to a world, to be made later. They are made in the order of their sort keys; with equal
/// keys, in the order of recording. A change to an entity that no longer exists is skipped. Entities created here can
/// be used by later commands of the same buffer, and stored in components.</summary>
public sealed class CommandBuffer : IDisposable
{
    enum Kind : byte
    {
        Create,
        Instantiate,
        Destroy,
        Add,
        AddDefault,
        Set,
        Remove,
        Append,
        Clear,
        Enable,
        Active,
        Run,
    }

    /// <summary>
    /// Value depends on the kind: a slot in created for Create and Instantiate, an index in the
    /// value store for Add, Set and Append, an index in actions for Run, and 0 or 1 for Enable and
    /// Active. Order is the position at recording.
    /// </summary>
    readonly record struct Command(
        Kind Kind,
        int SortKey,
        int Order,
        Entity Entity,
        ComponentType? Type,
        int Value,
        Entity Source
    );

    readonly World world;
    readonly List<Command> commands = [];
    /// <summary>
    /// The real entity for each deferred one. A slot holds Entity.Null until its command has
    /// played.
    /// </summary>
    readonly List<Entity> created = [];
    readonly List<Action<World, Entity>> actions = [];
    /// <summary>
    /// Kept in a field so that applying a value doesn't allocate a new delegate each time.
    /// </summary>
    readonly Func<Entity, Entity> resolve;
    /// <summary>
    /// Indexed by ComponentType.Index. A slot stays null until a command needs a store for that
    /// type.
    /// </summary>
    ValueStore?[] stores = new ValueStore?[64];
    int sortKey,
        highestKey;
    bool sorted = true;

    internal CommandBuffer(World world)
    {
        this.world = world;
        resolve = Resolve;
    }

    /// <summary>Key of the commands that follow; commands are played back by ascending key.</summary>
    public int SortKey
    {
        get => sortKey;
        set
        {
            sortKey = value;
            // Compares with the highest key so far, not the previous one. For keys 5, 3, 4, the 3
            // already calls for a sort, and the 4 can't undo that.
            if (value < highestKey)
                sorted = false;
            else
                highestKey = value;
        }
    }

    public bool IsEmpty => commands.Count == 0;

    public Entity Create() => Defer(Kind.Create, Entity.Null);

    public Entity Create<T>(in T value)
        where T : IComponent
    {
        var entity = Create();
        Add(entity, value);
        return entity;
    }

    public Entity Instantiate(Entity template) => Defer(Kind.Instantiate, template);

    public void Destroy(Entity entity) => Record(Kind.Destroy, entity);

    /// <summary>Adds a component, or writes it where the entity has it.</summary>
    public void Add<T>(Entity entity, in T value)
        where T : IComponent => Record(Kind.Add, entity, TypeOf<T>.Instance, Keep(value));

    public void Add<T>(Entity entity)
        where T : struct, IComponent => Record(Kind.AddDefault, entity, TypeOf<T>.Instance);

    /// <summary>Writes a component, if the entity has it by then.</summary>
    public void Set<T>(Entity entity, in T value)
        where T : IComponent => Record(Kind.Set, entity, TypeOf<T>.Instance, Keep(value));

    public void Remove<T>(Entity entity) => Record(Kind.Remove, entity, TypeOf<T>.Instance);

    /// <summary>Adds an empty buffer, or empties the one there is.</summary>
    public void ClearBuffer<T>(Entity entity)
        where T : IBufferElement => Record(Kind.Clear, entity, TypeOf<T>.Instance);

    /// <summary>Appends to a buffer, adding the buffer when missing.</summary>
    public void Append<T>(Entity entity, in T value)
        where T : IBufferElement => Record(Kind.Append, entity, TypeOf<T>.Instance, Keep(value));

    public void SetEnabled<T>(Entity entity, bool on)
        where T : IEnableable => Record(Kind.Enable, entity, TypeOf<T>.Instance, on ? 1 : 0);

    /// <summary>Takes an entity and those linked to it out of ordinary queries, or puts them back.</summary>
    public void SetActive(Entity entity, bool on) => Record(Kind.Active, entity, null, on ? 1 : 0);

    /// <summary>For the rare change that no other command covers.</summary>
    public void Run(Entity entity, Action<World, Entity> action)
    {
        actions.Add(action);
        Record(Kind.Run, entity, null, actions.Count - 1);
    }

    /// <summary>Makes the recorded changes and empties the buffer, also when one of them fails.</summary>
    public void Playback()
    {
        try
        {
            // List.Sort doesn't keep the order of equal items, so Order has to break ties between
            // equal keys.
            if (!sorted)
                commands.Sort(
                    (a, b) => a.SortKey != b.SortKey ? a.SortKey.CompareTo(b.SortKey) : a.Order.CompareTo(b.Order)
                );
            // Count is read again on each pass, so commands that an action records in this buffer
            // during playback are played too, after all others and whatever their key.
            for (var i = 0; i < commands.Count; i++)
                Play(commands[i]);
        }
        finally
        {
            Clear();
        }
    }

    public void Clear()
    {
        // Finds the used stores through the commands. Setting the slot to null keeps a store from
        // being returned twice when several commands share a type.
        foreach (var command in commands)
            if (command.Type is { } type && type.Index < stores.Length && stores[type.Index] is { } store)
            {
                world.Return(type, store);
                stores[type.Index] = null;
            }
        commands.Clear();
        created.Clear();
        actions.Clear();
        sortKey = highestKey = 0;
        sorted = true;
    }

    public void Dispose() => world.Return(this);

    void Play(in Command command)
    {
        // A creation must play before the commands that use its entity, so its sort key must not
        // be higher than theirs. Until then Resolve gives Entity.Null.
        if (command.Kind is Kind.Create or Kind.Instantiate)
        {
            var source = Resolve(command.Source);
            created[command.Value] =
                command.Kind == Kind.Create ? world.Create()
                : world.Exists(source) ? world.Instantiate(source)
                : Entity.Null;
            return;
        }
        var entity = Resolve(command.Entity);
        // Checked now and not when recording, because an earlier command may have destroyed the
        // entity.
        if (!world.Exists(entity))
            return;
        var type = command.Type;
        switch (command.Kind)
        {
            case Kind.Destroy:
                world.Destroy(entity);
                break;
            case Kind.AddDefault:
                world.AddType(entity, type!);
                break;
            case Kind.Remove:
                world.RemoveType(entity, type!);
                break;
            // Without the component the guard fails and no other case matches, so the command does
            // nothing. Set works the same way.
            case Kind.Enable when Has(type!):
                world.SetEnabled(entity, type!, command.Value != 0);
                break;
            case Kind.Active:
                world.SetActive(entity, command.Value != 0);
                break;
            case Kind.Run:
                actions[command.Value](world, entity);
                break;
            case Kind.Add or Kind.Append:
                stores[type!.Index]!.Apply(world, entity, command.Value, true, resolve);
                break;
            case Kind.Set when Has(type!):
                stores[type!.Index]!.Apply(world, entity, command.Value, false, resolve);
                break;
            case Kind.Clear:
                // Adds the buffer first, because Empty needs its column. The store is used here
                // only to reach code that knows the element type; no recorded value is read.
                world.AddType(entity, type!);
                StoreOf(type!).Empty(world, entity);
                break;
        }

        bool Has(ComponentType asked) => world.Locate(entity).chunk.archetype.Has(asked.Index);
    }

    /// <summary>
    /// Only entities deferred by this buffer have a negative index: -1 leads to created[0] and -2
    /// to created[1]. Others pass unchanged.
    /// </summary>
    Entity Resolve(Entity entity) => entity.Index < 0 ? created[-entity.Index - 1] : entity;

    Entity Defer(Kind kind, Entity source)
    {
        created.Add(Entity.Null);
        commands.Add(new Command(kind, sortKey, commands.Count, Entity.Null, null, created.Count - 1, source));
        // The slot was added above, so the first entity gets index -1, and 0 is never used for a
        // deferred one.
        return new Entity(-created.Count, 0);
    }

    void Record(Kind kind, Entity entity, ComponentType? type = null, int value = 0) =>
        commands.Add(new Command(kind, sortKey, commands.Count, entity, type, value, Entity.Null));

    int Keep<T>(in T value) => ((ValueStore<T>)StoreOf(TypeOf<T>.Instance)).Keep(value);

    ValueStore StoreOf(ComponentType type)
    {
        // Grows at once to fit the types registered so far. With 70 types and index 66, the length
        // goes from 64 to 70.
        if (type.Index >= stores.Length)
            Array.Resize(ref stores, Math.Max(type.Index + 1, ComponentType.Count));
        return stores[type.Index] ??= world.TakeStore(type);
    }
}

/// <summary>The values that a command buffer recorded for a component type.</summary>
abstract class ValueStore
{
    /// <summary>
    /// Writes or appends the value that Keep stored at this index. The entity must exist; with add
    /// false, it must also have the component already.
    /// </summary>
    public abstract void Apply(World world, Entity entity, int index, bool add, Func<Entity, Entity> resolve);
    public abstract void Empty(World world, Entity entity);
    public abstract void Clear();
}

sealed class ValueStore<T>(EntityRemap<T>? remap) : ValueStore
{
    readonly List<T> values = [];

    public int Keep(in T value)
    {
        values.Add(value);
        return values.Count - 1;
    }

    public override void Apply(World world, Entity entity, int index, bool add, Func<Entity, Entity> resolve)
    {
        var value = values[index];
        // For a struct this changes the local copy, so the stored value keeps its deferred
        // entities.
        remap?.Invoke(ref value, resolve);
        if (add)
            world.AddType(entity, TypeOf<T>.Instance);
        // Must come after AddType, which can move the entity to another archetype and so to
        // another chunk and row.
        var (chunk, row) = world.Locate(entity);
        if (TypeOf<T>.Instance is BufferType<T>)
        {
            var column = chunk.archetype.ColumnOf(TypeOf<T>.Index);
            new DynamicBuffer<T>(((BufferData<T>[])chunk.columns[column])[row]).Add(value);
            return;
        }
        ref var component = ref chunk.Ref<T>(row);
        // The entity owns its class component, so the replaced object is disposed, but not when
        // the same object is written back.
        if (!typeof(T).IsValueType && component is IDisposable old && !ReferenceEquals(old, value))
            old.Dispose();
        component = value;
    }

    /// <summary>
    /// The entity must have the buffer; otherwise the column index is -1 and the array access
    /// throws.
    /// </summary>
    public override void Empty(World world, Entity entity)
    {
        var (chunk, row) = world.Locate(entity);
        new DynamicBuffer<T>(((BufferData<T>[])chunk.columns[chunk.archetype.ColumnOf(TypeOf<T>.Index)])[row]).Clear();
    }

    public override void Clear() => values.Clear();
}
