using System.Runtime.CompilerServices;

namespace Engine.Entities;

/// <summary>What a world is in a match. The offline local world is neither: it has the rules of both sides.</summary>
[Flags]
public enum WorldRole
{
    None = 0,
    Server = 1,
    Client = 2,
    ThinClient = 4,
}

public readonly record struct WorldTime(double Elapsed, float Delta);

/// <summary>Entities with their components, and the systems that work on them. Everything happens on one thread, in one
/// order, so a tick that starts alike ends alike.</summary>
public sealed partial class World : IDisposable
{
    struct Place
    {
        public Archetype? Archetype;
        public Chunk? Chunk;
        public int Row;
        public int Version;

        /// <summary>Destroyed, and only kept for its clean-up components.</summary>
        public bool Remains;
    }

    readonly Dictionary<ArchetypeKey, Archetype> archetypes = [];
    internal readonly List<Archetype> Archetypes = [];
    readonly Archetype empty;
    readonly Stack<int> freeIndexes = new();
    readonly Dictionary<Entity, Entity> copies = [];
    readonly Func<Entity, Entity> toCopy;
    Place[] places = new Place[256];
    int nextIndex = 1;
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
    public bool IsClient => (Role & (WorldRole.Client | WorldRole.ThinClient)) != 0;

    /// <summary>True where the rules decide: on a server, and in the offline local world.</summary>
    public bool HasAuthority => !IsClient;

    public WorldTime Time { get; set; }
    public bool IsDisposed { get; private set; }
    public int EntityCount { get; private set; }

    internal object?[] BufferPools = new object?[1024];

    public bool Exists(Entity entity) =>
        (uint)entity.Index < (uint)nextIndex
        && entity.Index > 0
        && places[entity.Index].Version == entity.Version
        && places[entity.Index].Archetype != null;

    public Entity Create()
    {
        CheckUnlocked();
        var index = freeIndexes.TryPop(out var free) ? free : nextIndex++;
        if (index == places.Length)
            Array.Resize(ref places, index * 2);
        ref var place = ref places[index];
        var entity = new Entity(index, ++place.Version);
        (place.Chunk, place.Row) = empty.Allocate(entity);
        place.Archetype = empty;
        EntityCount++;
        return entity;
    }

    /// <summary>Creates an entity that carries one component, as requests do.</summary>
    public Entity Create<T>(in T value)
        where T : IComponent
    {
        var entity = Create();
        Add(entity, value);
        return entity;
    }

    /// <summary>Copies an entity and, where it has a list of linked entities, all of those.</summary>
    public Entity Instantiate(Entity template)
    {
        if (TryBuffer<LinkedEntity>(template) is not { Length: > 0 } linked)
            return Clone(template);

        copies.Clear();
        foreach (ref readonly var original in linked)
            copies[original.Value] = Clone(original.Value);
        foreach (var copy in copies.Values)
        {
            var place = places[copy.Index];
            for (var i = 0; i < place.Archetype!.Types.Length; i++)
                place.Archetype.Types[i].Remap(place.Chunk!.columns[i], place.Row, toCopy);
        }
        return copies[template];
    }

    Entity Clone(Entity original)
    {
        var source = At(original).Archetype!;
        var target = source;
        foreach (var type in source.Types)
            if (type == TypeOf<Template>.Instance || type.IsCleanup)
                target = Without(target, type);
        var copy = Create();
        MoveTo(copy, target);
        var from = places[original.Index];
        var to = places[copy.Index];
        for (var i = 0; i < target.Types.Length; i++)
        {
            var column = source.ColumnOf(target.Types[i].Index);
            target.Types[i].Copy(from.Chunk!.columns[column], from.Row, to.Chunk!.columns[i], to.Row);
            if (to.Chunk.enabled[i] != null)
                to.Chunk.SetEnabled(i, to.Row, from.Chunk.IsEnabled(column, from.Row));
        }
        return copy;
    }

    /// <summary>Destroys an entity and those linked to it. Clean-up components stay until they are removed. An entity
    /// that is already gone is passed over.</summary>
    public void Destroy(Entity entity)
    {
        if (!Exists(entity))
            return;
        CheckUnlocked();
        if (TryBuffer<LinkedEntity>(entity) is { Length: > 0 } linked)
        {
            using var all = EntityCopy.Of(linked);
            linked.Clear();
            foreach (var other in all)
                if (other != entity)
                    Destroy(other);
        }
        var archetype = places[entity.Index].Archetype!;
        if (!archetype.HasCleanup)
        {
            Release(entity);
            return;
        }
        var remains = archetype.Remains ??= ArchetypeOf([.. archetype.Types.Where(type => type.IsCleanup)]);
        places[entity.Index].Remains = true;
        // Destroyed before, and not cleaned up yet.
        if (remains != archetype)
            MoveTo(entity, remains);
    }

    void Release(Entity entity)
    {
        ref var place = ref places[entity.Index];
        var archetype = place.Archetype!;
        for (var i = 0; i < archetype.Types.Length; i++)
            archetype.Types[i].End(this, place.Chunk!.columns[i], place.Row);
        var moved = archetype.Free(place.Chunk!, place.Row);
        if (!moved.IsNull)
        {
            places[moved.Index].Chunk = place.Chunk;
            places[moved.Index].Row = place.Row;
        }
        place.Archetype = null;
        place.Chunk = null;
        place.Remains = false;
        freeIndexes.Push(entity.Index);
        EntityCount--;
    }

    public bool Has<T>(Entity entity) => Exists(entity) && places[entity.Index].Archetype!.Has(TypeOf<T>.Index);

    /// <summary>The component in place. The reference is good until the entity gains or loses a component.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref T Get<T>(Entity entity)
        where T : IComponent
    {
        ref var place = ref At(entity);
        return ref place.Chunk!.Ref<T>(place.Row);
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

    /// <summary>Writes a component that the entity has.</summary>
    public void Set<T>(Entity entity, in T value)
        where T : IComponent
    {
        if (typeof(T).IsValueType)
            Get<T>(entity) = value;
        else
            Add(entity, value);
    }

    /// <summary>Adds a component, or writes it where the entity has it already.</summary>
    public void Add<T>(Entity entity, in T value)
        where T : IComponent
    {
        ref var place = ref At(entity);
        if (!place.Archetype!.Has(TypeOf<T>.Index))
            AddType(entity, TypeOf<T>.Instance);
        else if (!typeof(T).IsValueType && !ReferenceEquals(Get<T>(entity), value))
            TypeOf<T>.Instance.End(this, place.Chunk!.columns[place.Archetype.ColumnOf(TypeOf<T>.Index)], place.Row);
        Get<T>(entity) = value;
    }

    public void Add<T>(Entity entity)
        where T : struct, IComponent => AddType(entity, TypeOf<T>.Instance);

    /// <summary>The buffer of an entity, added when missing.</summary>
    public DynamicBuffer<T> AddBuffer<T>(Entity entity)
        where T : IBufferElement
    {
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

    /// <summary>The buffer of an entity; one that does not <see cref="DynamicBuffer{T}.Exists">exist</see> when the
    /// entity lacks it or is gone.</summary>
    public DynamicBuffer<T> TryBuffer<T>(Entity entity)
        where T : IBufferElement =>
        Exists(entity) ? places[entity.Index].Chunk!.Buffer<T>(places[entity.Index].Row) : default;

    public void Remove<T>(Entity entity) => RemoveType(entity, TypeOf<T>.Instance);

    public bool HasType(Entity entity, ComponentType type) => At(entity).Archetype!.Has(type.Index);

    public void AddType(Entity entity, ComponentType type)
    {
        var archetype = At(entity).Archetype!;
        if (!archetype.Has(type.Index))
            MoveTo(entity, With(archetype, type));
    }

    public void RemoveType(Entity entity, ComponentType type)
    {
        if (!Exists(entity))
            return;
        var archetype = places[entity.Index].Archetype!;
        if (!archetype.Has(type.Index))
            return;
        MoveTo(entity, Without(archetype, type));
        if (places[entity.Index] is { Remains: true, Archetype.Types.Length: 0 })
            Release(entity);
    }

    public bool IsEnabled<T>(Entity entity)
        where T : IEnableable
    {
        if (!Exists(entity))
            return false;
        var place = places[entity.Index];
        var column = place.Archetype!.ColumnOf(TypeOf<T>.Index);
        return column >= 0 && place.Chunk!.IsEnabled(column, place.Row);
    }

    public void SetEnabled<T>(Entity entity, bool on)
        where T : IEnableable => SetEnabled(entity, TypeOf<T>.Instance, on);

    internal void SetEnabled(Entity entity, ComponentType type, bool on)
    {
        ref var place = ref At(entity);
        var column = place.Archetype!.ColumnOf(type.Index);
        if (column < 0)
            throw new InvalidOperationException($"Entity {entity} has no {type}.");
        place.Chunk!.SetEnabled(column, place.Row, on);
    }

    /// <summary>Takes an entity and those linked to it out of ordinary queries, or puts them back.</summary>
    public void SetActive(Entity entity, bool on)
    {
        if (!Exists(entity))
            return;
        Switch(entity, on);
        if (TryBuffer<LinkedEntity>(entity) is not { Length: > 0 } linked)
            return;
        for (var i = 0; i < linked.Length; i++)
            Switch(linked[i].Value, on);

        void Switch(Entity one, bool active)
        {
            if (!Exists(one))
                return;
            if (active)
                Remove<Disabled>(one);
            else
                Add<Disabled>(one);
        }
    }

    /// <summary>What an entity carries, for tools and logs.</summary>
    public IEnumerable<(ComponentType type, object? value)> Describe(Entity entity)
    {
        var place = At(entity);
        for (var i = 0; i < place.Archetype!.Types.Length; i++)
            yield return (place.Archetype.Types[i], place.Archetype.Types[i].Boxed(place.Chunk!.columns[i], place.Row));
    }

    /// <summary>Adds or writes a component that is known only at run time, as authored content is.</summary>
    public void SetBoxed(Entity entity, object value)
    {
        var type = ComponentType.Of(value is Array array ? array.GetType().GetElementType()! : value.GetType());
        AddType(entity, type);
        ref var place = ref At(entity);
        type.SetBoxed(place.Chunk!.columns[place.Archetype!.ColumnOf(type.Index)], place.Row, value);
    }

    internal (Chunk chunk, int row) Locate(Entity entity)
    {
        ref var place = ref At(entity);
        return (place.Chunk!, place.Row);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    ref Place At(Entity entity)
    {
        if (!Exists(entity))
            Gone(entity);
        return ref places[entity.Index];
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    void Gone(Entity entity) => throw new InvalidOperationException($"Entity {entity} does not exist in {Name}.");

    void MoveTo(Entity entity, Archetype target)
    {
        CheckUnlocked();
        ref var place = ref places[entity.Index];
        var source = place.Archetype!;
        var (chunk, row) = target.Allocate(entity);
        for (var i = 0; i < source.Types.Length; i++)
        {
            var column = target.ColumnOf(source.Types[i].Index);
            if (column < 0)
                source.Types[i].End(this, place.Chunk!.columns[i], place.Row);
            else
            {
                source.Types[i].Move(place.Chunk!.columns[i], place.Row, chunk.columns[column], row);
                if (chunk.enabled[column] != null)
                    chunk.SetEnabled(column, row, place.Chunk.IsEnabled(i, place.Row));
            }
        }
        for (var i = 0; i < target.Types.Length; i++)
        {
            if (source.Has(target.Types[i].Index))
                continue;
            target.Types[i].Start(this, chunk.columns[i], row);
            if (chunk.enabled[i] != null)
                chunk.SetEnabled(i, row, true);
        }
        var moved = source.Free(place.Chunk!, place.Row);
        if (!moved.IsNull)
        {
            places[moved.Index].Chunk = place.Chunk;
            places[moved.Index].Row = place.Row;
        }
        place.Archetype = target;
        place.Chunk = chunk;
        place.Row = row;
    }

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

    Archetype ArchetypeOf(ComponentType[] types)
    {
        Array.Sort(types, (a, b) => a.Index.CompareTo(b.Index));
        var key = new ArchetypeKey(types);
        if (archetypes.TryGetValue(key, out var archetype))
            return archetype;
        if (ComponentType.Count > BufferPools.Length)
            Array.Resize(ref BufferPools, ComponentType.Count * 2);
        archetypes[key] = archetype = new Archetype(types);
        Archetypes.Add(archetype);
        foreach (var query in queries.Values)
            query.Consider(archetype);
        return archetype;
    }

    internal void Lock() => readers++;

    internal void Unlock() => readers--;

    void CheckUnlocked()
    {
        if (readers > 0)
            throw new InvalidOperationException(
                "An entity can't be created, destroyed or given components while a query is being walked: record it in a command buffer, or walk a copy (query.Copy())."
            );
    }

    readonly struct ArchetypeKey(ComponentType[] types) : IEquatable<ArchetypeKey>
    {
        readonly ComponentType[] types = types;

        public bool Equals(ArchetypeKey other) => types.AsSpan().SequenceEqual(other.types);

        public override bool Equals(object? other) => other is ArchetypeKey key && Equals(key);

        public override int GetHashCode()
        {
            var hash = 17;
            foreach (var type in types)
                hash = hash * 31 + type.Index;
            return hash;
        }
    }
}
