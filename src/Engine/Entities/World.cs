/*
 * Stores entities by archetype, the set of their component types, in rows of chunks whose columns
 * hold the components. An entity is an index into the locations table plus a version; the table
 * says where its row is. Gaining or losing a component changes the archetype, so MoveTo carries
 * the row over and corrects the table, also for the entity that fills the gap. While a query is
 * being walked, the readers count makes such changes throw. Destroyed entities with clean-up
 * components live on with just these until the last is removed.
 */
using System.Runtime.CompilerServices;

namespace Engine.Entities;

/// <summary>The role of a world in a match. The offline local world has none of them: it has the rules of both
/// sides.</summary>
[Flags]
public enum WorldRole
{
    None = 0,
    Server = 1,
    Client = 2,
    ThinClient = 4,
}

/// <summary>
/// The world only stores this; whoever runs it sets the time before systems read it.
/// </summary>
public readonly record struct WorldTime(double Elapsed, float Delta);

/// <summary>Holds entities with their components, and the systems that work on them. Everything runs on one thread and
/// in a fixed order, so two worlds that begin a tick in the same state end it in the same state.</summary>
public sealed partial class World : IDisposable
{
    /// <summary>Where an entity is stored.</summary>
    struct Location
    {
        /// <summary>
        /// Null while the index is free.
        /// </summary>
        public Archetype? Archetype;
        public Chunk? Chunk;
        public int Row;
        /// <summary>
        /// Stays when the entity is released and goes up when the index is used again, so old
        /// handles stop matching.
        /// </summary>
        public int Version;

        /// <summary>True for a destroyed entity that is only kept for its clean-up components.</summary>
        public bool Remains;
    }

    /// <summary>
    /// Finds the one archetype for a set of types, so that entities with the same types share
    /// chunks.
    /// </summary>
    readonly Dictionary<ArchetypeKey, Archetype> archetypes = [];
    internal readonly List<Archetype> Archetypes = [];
    readonly Archetype empty;
    readonly Stack<int> freeIndexes = new();
    /// <summary>
    /// Maps originals to copies during Instantiate. It is shared by all calls and cleared at the
    /// start of each that copies a linked list.
    /// </summary>
    readonly Dictionary<Entity, Entity> copies = [];
    /// <summary>
    /// Kept in a field so that Instantiate needn't make a new delegate per call. An entity that
    /// wasn't copied maps to itself.
    /// </summary>
    readonly Func<Entity, Entity> toCopy;
    Location[] locations = new Location[256];
    /// <summary>
    /// Index 0 is never given out, and Exists rejects it.
    /// </summary>
    int nextIndex = 1;
    /// <summary>
    /// The number of query walks in progress; entities may change their archetype only at zero.
    /// </summary>
    int readers;

    public World(string name, WorldRole role = WorldRole.None)
    {
        Name = name;
        Role = role;
        empty = ArchetypeOf([]);
        toCopy = entity => copies.GetValueOrDefault(entity, entity);
    }

    public string Name { get; }
    public WorldRole Role { get; }
    public bool IsServer => (Role & WorldRole.Server) != 0;
    /// <summary>
    /// Thin clients count as clients. A world with both the server and a client role is a client
    /// here too, and so has no authority.
    /// </summary>
    public bool IsClient => (Role & (WorldRole.Client | WorldRole.ThinClient)) != 0;

    /// <summary>True where game rules are decided: on a server, and in the offline local world.</summary>
    public bool HasAuthority => !IsClient;

    public WorldTime Time { get; set; }
    public bool IsDisposed { get; private set; }
    public int EntityCount { get; private set; }

    /// <summary>
    /// ArchetypeOf lengthens this to keep at least one slot per known component type.
    /// </summary>
    internal object?[] BufferPools = new object?[1024];

    /// <summary>
    /// The cast turns a negative index into a huge one, so the first test covers both ends before
    /// the table is read. The version rejects handles to an earlier user of the index, and the
    /// archetype those to an entity that is released but whose index isn't reused. A destroyed
    /// entity that still has clean-up components does exist.
    /// </summary>
    public bool Exists(Entity entity) =>
        (uint)entity.Index < (uint)nextIndex
        && entity.Index > 0
        && locations[entity.Index].Version == entity.Version
        && locations[entity.Index].Archetype != null;

    public Entity Create()
    {
        CheckUnlocked();
        var index = freeIndexes.TryPop(out var free) ? free : nextIndex++;
        // Only a fresh index can reach the end: 256 is the first that doesn't fit, and doubles the
        // table to 512. This comes before the reference is taken, which would otherwise point into
        // the old array.
        if (index == locations.Length)
            Array.Resize(ref locations, index * 2);
        ref var location = ref locations[index];
        // The first entity at index 5 gets version 1. Once it is released, the next one there gets
        // version 2, and handles with version 1 no longer exist.
        var entity = new Entity(index, ++location.Version);
        (location.Chunk, location.Row) = empty.Allocate(entity);
        location.Archetype = empty;
        EntityCount++;
        return entity;
    }

    /// <summary>Creates an entity with a single component, such as a request.</summary>
    public Entity Create<T>(in T value)
        where T : IComponent
    {
        var entity = Create();
        Add(entity, value);
        return entity;
    }

    /// <summary>Copies an entity. If it has a list of linked entities, all of these are copied.</summary>
    public Entity Instantiate(Entity template)
    {
        // The linked list must contain the template itself, as the copy to return is looked up by
        // it at the end.
        if (TryBuffer<LinkedEntity>(template) is not { Length: > 0 } linked)
            return Clone(template);

        copies.Clear();
        foreach (ref readonly var original in linked)
            copies[original.Value] = Clone(original.Value);
        // A second pass, because a component may refer to a linked entity that is cloned later.
        // With 5 and 6 copied to 9 and 10, toCopy turns 5 into 9 and leaves an unlinked 3 as it
        // is.
        foreach (var copy in copies.Values)
        {
            var location = locations[copy.Index];
            for (var i = 0; i < location.Archetype!.Types.Length; i++)
                location.Archetype.Types[i].Remap(location.Chunk!.columns[i], location.Row, toCopy);
        }
        return copies[template];
    }

    Entity Clone(Entity original)
    {
        var source = LocationOf(original).Archetype!;
        var target = source;
        // The copy is an ordinary, live entity, so it gets neither the template mark nor clean-up
        // components.
        foreach (var type in source.Types)
            if (type == TypeOf<Template>.Instance || type.IsCleanup)
                target = Without(target, type);
        var copy = Create();
        MoveTo(copy, target);
        // Read after the move, when the copy has reached its final chunk and row.
        var from = locations[original.Index];
        var to = locations[copy.Index];
        for (var i = 0; i < target.Types.Length; i++)
        {
            // Columns differ when a type was left out: from A, Template, B to A, B, the second
            // column of the copy comes from the third of the original.
            var column = source.ColumnOf(target.Types[i].Index);
            target.Types[i].Copy(from.Chunk!.columns[column], from.Row, to.Chunk!.columns[i], to.Row);
            // MoveTo has switched new components on, so the original's state must be copied as
            // well. The array is null for columns that have no such state.
            if (to.Chunk.enabled[i] != null)
                to.Chunk.SetEnabled(i, to.Row, from.Chunk.IsEnabled(column, from.Row));
        }
        return copy;
    }

    /// <summary>Destroys an entity and those linked to it. Its clean-up components stay until they are removed. Does
    /// nothing if the entity is already gone.</summary>
    public void Destroy(Entity entity)
    {
        if (!Exists(entity))
            return;
        CheckUnlocked();
        if (TryBuffer<LinkedEntity>(entity) is { Length: > 0 } linked)
        {
            // Walks a copy, since the list is cleared next and destroying the others moves rows
            // about. The entity may be in its own list; it is skipped there and handled below.
            using var all = EntityCopy.Of(linked);
            linked.Clear();
            foreach (var other in all)
                if (other != entity)
                    Destroy(other);
        }
        var archetype = locations[entity.Index].Archetype!;
        if (!archetype.HasCleanup)
        {
            Release(entity);
            return;
        }
        // Worked out once per archetype and kept there. MoveTo ends the components that aren't for
        // clean-up.
        var remains = archetype.Remains ??= ArchetypeOf([.. archetype.Types.Where(type => type.IsCleanup)]);
        // Tells RemoveType to release the entity when its last component goes.
        locations[entity.Index].Remains = true;
        // They are equal if the entity was destroyed before, and not cleaned up yet.
        if (remains != archetype)
            MoveTo(entity, remains);
    }

    /// <summary>
    /// Ends all components, gives up the row and frees the index. The entity must exist.
    /// </summary>
    void Release(Entity entity)
    {
        ref var location = ref locations[entity.Index];
        var archetype = location.Archetype!;
        for (var i = 0; i < archetype.Types.Length; i++)
            archetype.Types[i].End(this, location.Chunk!.columns[i], location.Row);
        // Free returns the entity that it moved into the gap, or null if none was. Its place in
        // the table must follow, or its handle would lead to the wrong row.
        var moved = archetype.Free(location.Chunk!, location.Row);
        if (!moved.IsNull)
        {
            locations[moved.Index].Chunk = location.Chunk;
            locations[moved.Index].Row = location.Row;
        }
        location.Archetype = null;
        location.Chunk = null;
        location.Remains = false;
        freeIndexes.Push(entity.Index);
        EntityCount--;
    }

    /// <summary>
    /// False for an entity that is gone, where HasType throws.
    /// </summary>
    public bool Has<T>(Entity entity) => Exists(entity) && locations[entity.Index].Archetype!.Has(TypeOf<T>.Index);

    /// <summary>Returns a reference to the component. It is valid until the entity gains or loses a
    /// component.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref T Get<T>(Entity entity)
        where T : IComponent
    {
        ref var location = ref LocationOf(entity);
        return ref location.Chunk!.Ref<T>(location.Row);
    }

    public bool TryGet<T>(Entity entity, out T value)
        where T : IComponent
    {
        if (Has<T>(entity))
        {
            value = Get<T>(entity);
            return true;
        }
        value = default!;
        return false;
    }

    /// <summary>Sets a component that the entity already has.</summary>
    public void Set<T>(Entity entity, in T value)
        where T : IComponent
    {
        // A value is simply overwritten. An object goes through Add, which ends the old one before
        // it is replaced.
        if (typeof(T).IsValueType)
            Get<T>(entity) = value;
        else
            Add(entity, value);
    }

    /// <summary>Adds a component, or sets it if the entity already has it.</summary>
    public void Add<T>(Entity entity, in T value)
        where T : IComponent
    {
        ref var location = ref LocationOf(entity);
        if (!location.Archetype!.Has(TypeOf<T>.Index))
            AddType(entity, TypeOf<T>.Instance);
        else if (!typeof(T).IsValueType && !ReferenceEquals(Get<T>(entity), value))
            TypeOf<T>.Instance.End(
                this,
                location.Chunk!.columns[location.Archetype.ColumnOf(TypeOf<T>.Index)],
                location.Row
            );
        // Looked up again, because AddType may have moved the entity to another chunk.
        Get<T>(entity) = value;
    }

    /// <summary>
    /// If the entity already has the component, its value stays.
    /// </summary>
    public void Add<T>(Entity entity)
        where T : struct, IComponent => AddType(entity, TypeOf<T>.Instance);

    /// <summary>Returns the entity's buffer, and adds it if it is missing.</summary>
    public DynamicBuffer<T> AddBuffer<T>(Entity entity)
        where T : IBufferElement
    {
        // An existing buffer keeps its elements.
        AddType(entity, TypeOf<T>.Instance);
        return Buffer<T>(entity);
    }

    public DynamicBuffer<T> Buffer<T>(Entity entity)
        where T : IBufferElement
    {
        var buffer = TryBuffer<T>(entity);
        return buffer.Exists
            ? buffer
            : throw new InvalidOperationException($"Entity {entity} has no buffer of {typeof(T).Name}.");
    }

    /// <summary>Returns the entity's buffer. If the entity lacks it or is gone, the result doesn't
    /// <see cref="DynamicBuffer{T}.Exists">exist</see>.</summary>
    public DynamicBuffer<T> TryBuffer<T>(Entity entity)
        where T : IBufferElement =>
        Exists(entity) ? locations[entity.Index].Chunk!.Buffer<T>(locations[entity.Index].Row) : default;

    public void Remove<T>(Entity entity) => RemoveType(entity, TypeOf<T>.Instance);

    public bool HasType(Entity entity, ComponentType type) => LocationOf(entity).Archetype!.Has(type.Index);

    public void AddType(Entity entity, ComponentType type)
    {
        var archetype = LocationOf(entity).Archetype!;
        // A type that is already there causes no move, so this call works even during a query
        // walk.
        if (!archetype.Has(type.Index))
            MoveTo(entity, With(archetype, type));
    }

    /// <summary>
    /// Does nothing if the entity or the component is missing, unlike AddType, which throws for a
    /// missing entity.
    /// </summary>
    public void RemoveType(Entity entity, ComponentType type)
    {
        if (!Exists(entity))
            return;
        var archetype = locations[entity.Index].Archetype!;
        if (!archetype.Has(type.Index))
            return;
        MoveTo(entity, Without(archetype, type));
        // An entity with clean-up types A and B stays when A is removed and is released when B
        // goes. A live entity that loses its last component stays, in the empty archetype.
        if (locations[entity.Index] is { Remains: true, Archetype.Types.Length: 0 })
            Release(entity);
    }

    /// <summary>
    /// False also when the entity is gone or lacks the component; SetEnabled throws in both cases.
    /// </summary>
    public bool IsEnabled<T>(Entity entity)
        where T : IEnableable
    {
        if (!Exists(entity))
            return false;
        var location = locations[entity.Index];
        var column = location.Archetype!.ColumnOf(TypeOf<T>.Index);
        return column >= 0 && location.Chunk!.IsEnabled(column, location.Row);
    }

    public void SetEnabled<T>(Entity entity, bool on)
        where T : IEnableable => SetEnabled(entity, TypeOf<T>.Instance, on);

    /// <summary>
    /// Leaves the entity in its row and doesn't check the lock, so components can be switched
    /// during a query walk.
    /// </summary>
    internal void SetEnabled(Entity entity, ComponentType type, bool on)
    {
        ref var location = ref LocationOf(entity);
        var column = location.Archetype!.ColumnOf(type.Index);
        if (column < 0)
            throw new InvalidOperationException($"Entity {entity} has no {type}.");
        location.Chunk!.SetEnabled(column, location.Row, on);
    }

    /// <summary>Hides an entity and those linked to it from ordinary queries, or shows them again.</summary>
    public void SetActive(Entity entity, bool on)
    {
        if (!Exists(entity))
            return;
        Switch(entity, on);
        // Read after the entity itself was switched, since that moves it and its buffer. If the
        // list names the entity too, the second switch changes nothing.
        if (TryBuffer<LinkedEntity>(entity) is not { Length: > 0 } linked)
            return;
        for (var i = 0; i < linked.Length; i++)
            Switch(linked[i].Value, on);

        void Switch(Entity target, bool active)
        {
            if (!Exists(target))
                return;
            if (active)
                Remove<Disabled>(target);
            else
                Add<Disabled>(target);
        }
    }

    /// <summary>Lists the components of an entity, for tools and logs.</summary>
    public IEnumerable<(ComponentType type, object? value)> Describe(Entity entity)
    {
        // Runs only when the result is enumerated, so a missing entity throws then. The place is
        // noted once; the entity must not move until the end.
        var location = LocationOf(entity);
        for (var i = 0; i < location.Archetype!.Types.Length; i++)
            yield return (
                location.Archetype.Types[i],
                location.Archetype.Types[i].Boxed(location.Chunk!.columns[i], location.Row)
            );
    }

    /// <summary>Adds or sets a component whose type is known only at run time, as in authored content.</summary>
    public void SetBoxed(Entity entity, object value)
    {
        // An array stands for a buffer: its element type names the component type, and the whole
        // array is passed on as the content.
        var type = ComponentType.Of(value is Array array ? array.GetType().GetElementType()! : value.GetType());
        AddType(entity, type);
        ref var location = ref LocationOf(entity);
        type.SetBoxed(location.Chunk!.columns[location.Archetype!.ColumnOf(type.Index)], location.Row, value);
    }

    /// <summary>
    /// The result holds until the entity moves, which the destruction of another entity can cause
    /// as well.
    /// </summary>
    internal (Chunk chunk, int row) Locate(Entity entity)
    {
        ref var location = ref LocationOf(entity);
        return (location.Chunk!, location.Row);
    }

    /// <summary>
    /// The reference points into the table. Don't keep it across Create, which may replace the
    /// array.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    ref Location LocationOf(Entity entity)
    {
        if (!Exists(entity))
            ThrowMissing(entity);
        return ref locations[entity.Index];
    }

    /// <summary>
    /// Kept out of line so that the inlined check in LocationOf stays small.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    void ThrowMissing(Entity entity) =>
        throw new InvalidOperationException($"Entity {entity} does not exist in {Name}.");

    /// <summary>
    /// Moves an entity to another archetype: shared components are carried over, dropped ones ended
    /// and new ones started. All changes of an entity's set of types come through here, so the lock
    /// is checked here.
    /// </summary>
    void MoveTo(Entity entity, Archetype target)
    {
        CheckUnlocked();
        ref var location = ref locations[entity.Index];
        var source = location.Archetype!;
        var (chunk, row) = target.Allocate(entity);
        for (var i = 0; i < source.Types.Length; i++)
        {
            var column = target.ColumnOf(source.Types[i].Index);
            if (column < 0)
                source.Types[i].End(this, location.Chunk!.columns[i], location.Row);
            else
            {
                source.Types[i].Move(location.Chunk!.columns[i], location.Row, chunk.columns[column], row);
                // The switched-on state isn't part of the component's value and is carried over
                // separately.
                if (chunk.enabled[column] != null)
                    chunk.SetEnabled(column, row, location.Chunk.IsEnabled(i, location.Row));
            }
        }
        for (var i = 0; i < target.Types.Length; i++)
        {
            if (source.Has(target.Types[i].Index))
                continue;
            // Start gets the column and row directly, as the table still shows the old place. New
            // components begin switched on.
            target.Types[i].Start(this, chunk.columns[i], row);
            if (chunk.enabled[i] != null)
                chunk.SetEnabled(i, row, true);
        }
        // The old row is freed only after its components have left it. The table entry is
        // overwritten last, because the entity that fills the gap takes its chunk and row from it.
        var moved = source.Free(location.Chunk!, location.Row);
        if (!moved.IsNull)
        {
            locations[moved.Index].Chunk = location.Chunk;
            locations[moved.Index].Row = location.Row;
        }
        location.Archetype = target;
        location.Chunk = chunk;
        location.Row = row;
    }

    /// <summary>
    /// Remembers the result on the archetype, so the next entity that gains this type finds its
    /// target with one lookup.
    /// </summary>
    Archetype With(Archetype from, ComponentType type)
    {
        if (!from.Added.TryGetValue(type.Index, out var to))
            from.Added[type.Index] = to = ArchetypeOf([.. from.Types, type]);
        return to;
    }

    Archetype Without(Archetype from, ComponentType type)
    {
        if (!from.Removed.TryGetValue(type.Index, out var to))
            from.Removed[type.Index] = to = ArchetypeOf([.. from.Types.Except([type])]);
        return to;
    }

    /// <summary>
    /// Returns the one archetype for these types. It sorts the given array in place and keeps it in
    /// the key, so callers pass a new array and must not change it later.
    /// </summary>
    Archetype ArchetypeOf(ComponentType[] types)
    {
        // Sorted by index, so that A, B and B, A give the same key and the same column order.
        Array.Sort(types, (a, b) => a.Index.CompareTo(b.Index));
        var key = new ArchetypeKey(types);
        if (archetypes.TryGetValue(key, out var archetype))
            return archetype;
        if (ComponentType.Count > BufferPools.Length)
            Array.Resize(ref BufferPools, ComponentType.Count * 2);
        archetypes[key] = archetype = new Archetype(types);
        Archetypes.Add(archetype);
        // Queries keep their own matches, so each must hear of the new archetype or it would
        // overlook the entities in it.
        foreach (var query in queries.Values)
            query.Consider(archetype);
        return archetype;
    }

    /// <summary>
    /// Walks can be nested: with two open, both must call Unlock before entities may move again.
    /// </summary>
    internal void Lock() => readers++;

    internal void Unlock() => readers--;

    void CheckUnlocked()
    {
        if (readers > 0)
            throw new InvalidOperationException(
                "An entity can't be created, destroyed or given components while a query is being walked: record it in a command buffer, or walk a copy (query.Copy())."
            );
    }

    /// <summary>
    /// Compares the types one by one and not the array itself, so a newly built array finds an
    /// existing archetype. Equality and hash depend on the order, which is why ArchetypeOf sorts
    /// first.
    /// </summary>
    readonly struct ArchetypeKey(ComponentType[] types) : IEquatable<ArchetypeKey>
    {
        readonly ComponentType[] types = types;

        public bool Equals(ArchetypeKey other) => types.AsSpan().SequenceEqual(other.types);

        public override bool Equals(object? other) => other is ArchetypeKey key && Equals(key);

        public override int GetHashCode()
        {
            // Indexes 2 and 5 give 17 * 31 + 2 = 529, then 529 * 31 + 5 = 16404; no types give 17.
            var hash = 17;
            foreach (var type in types)
                hash = hash * 31 + type.Index;
            return hash;
        }
    }
}
