using System.Buffers;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Entities;

/// <summary>Describes which entities a <see cref="Query"/> finds. Disabled entities and templates are left out unless
/// they are included explicitly.</summary>
public sealed class QueryBuilder
{
    internal readonly World World;
    internal readonly List<ComponentType> AllOf = [],
        AnyOf = [],
        NoneOf = [],
        PresentOf = [],
        OffOf = [],
        AbsentOf = [],
        UnlessOffOf = [];
    internal bool WithDisabled,
        WithTemplates;

    internal QueryBuilder(World world) => World = world;

    /// <summary>Finds entities that have the component, and have it switched on.</summary>
    public QueryBuilder All<T>() => With(AllOf, TypeOf<T>.Instance);

    public QueryBuilder All<T1, T2>() => All<T1>().All<T2>();

    public QueryBuilder All<T1, T2, T3>() => All<T1>().All<T2>().All<T3>();

    public QueryBuilder All<T1, T2, T3, T4>() => All<T1, T2>().All<T3, T4>();

    public QueryBuilder All(params ReadOnlySpan<ComponentType> types)
    {
        AllOf.AddRange(types);
        return this;
    }

    /// <summary>Finds entities that have at least one of the components given in this way, and have it switched
    /// on.</summary>
    public QueryBuilder Any<T>() => With(AnyOf, TypeOf<T>.Instance);

    /// <summary>Finds entities that lack the component, or have it switched off.</summary>
    public QueryBuilder None<T>() => With(NoneOf, TypeOf<T>.Instance);

    /// <summary>Finds entities that have the component, switched on or off.</summary>
    public QueryBuilder Present<T>() => With(PresentOf, TypeOf<T>.Instance);

    /// <summary>Finds entities that have the component, and have it switched off.</summary>
    public QueryBuilder Off<T>()
        where T : IEnableable => With(OffOf, TypeOf<T>.Instance);

    /// <summary>Finds entities that lack the component.</summary>
    public QueryBuilder Absent<T>() => With(AbsentOf, TypeOf<T>.Instance);

    /// <summary>Finds entities that take part in the current tick: those without <see cref="Simulate"/>, or with it
    /// switched on.</summary>
    public QueryBuilder Simulated() => With(UnlessOffOf, TypeOf<Simulate>.Instance);

    public QueryBuilder IncludeDisabled()
    {
        WithDisabled = true;
        return this;
    }

    public QueryBuilder IncludeTemplates()
    {
        WithTemplates = true;
        return this;
    }

    /// <summary>Returns the query. Equal descriptions return the same object.</summary>
    public Query Build() => World.QueryOf(this);

    public static implicit operator Query(QueryBuilder builder) => builder.Build();

    QueryBuilder With(List<ComponentType> list, ComponentType type)
    {
        list.Add(type);
        return this;
    }

    internal string Key() =>
        string.Join(
            '|',
            new[] { AllOf, AnyOf, NoneOf, PresentOf, OffOf, AbsentOf, UnlessOffOf }
                .Select(list => string.Join(',', list.Select(type => type.Index).Order()))
                .Append(WithDisabled + "," + WithTemplates)
        );
}

/// <summary>Finds the entities with certain components. <c>foreach (var row in query)</c> visits entities, and
/// <c>foreach (var chunk in query.Chunks)</c> visits chunks with their columns. The order depends only on what happened
/// before, so it is the same on every machine. During such a loop no entity can be created, destroyed, or gain or lose
/// components.</summary>
public sealed class Query
{
    /// <summary>An archetype that fits the query, and the columns in which each row still has to be checked for whether
    /// the component is switched on or off.</summary>
    internal sealed record Match(Archetype Archetype, int[] On, int[] Off, int[] AnyOn)
    {
        public readonly bool Filtered = On.Length + Off.Length + AnyOn.Length > 0;

        public bool HasRows()
        {
            if (!Filtered)
                return Archetype.Count > 0;
            foreach (var chunk in CollectionsMarshal.AsSpan(Archetype.Chunks))
                for (var row = 0; row < chunk.Count; row++)
                    if (Passes(chunk, row))
                        return true;
            return false;
        }

        public bool Passes(Chunk chunk, int row)
        {
            foreach (var column in On)
                if (!chunk.IsEnabled(column, row))
                    return false;
            foreach (var column in Off)
                if (chunk.IsEnabled(column, row))
                    return false;
            if (AnyOn.Length == 0)
                return true;
            foreach (var column in AnyOn)
                if (chunk.IsEnabled(column, row))
                    return true;
            return false;
        }
    }

    internal readonly List<Match> Matches = [];
    readonly QueryBuilder rule;
    Match? lastFilled;

    internal Query(QueryBuilder rule)
    {
        this.rule = rule;
        foreach (var archetype in rule.World.Archetypes)
            Consider(archetype);
    }

    public World World => rule.World;

    internal void Consider(Archetype archetype)
    {
        if (!rule.WithDisabled && archetype.Has(TypeOf<Disabled>.Index) && !Names(TypeOf<Disabled>.Instance))
            return;
        if (!rule.WithTemplates && archetype.Has(TypeOf<Template>.Index) && !Names(TypeOf<Template>.Instance))
            return;
        foreach (var type in rule.AllOf)
            if (!archetype.Has(type.Index))
                return;
        foreach (var type in rule.PresentOf)
            if (!archetype.Has(type.Index))
                return;
        foreach (var type in rule.OffOf)
            if (!archetype.Has(type.Index))
                return;
        foreach (var type in rule.AbsentOf)
            if (archetype.Has(type.Index))
                return;
        foreach (var type in rule.NoneOf)
            if (archetype.Has(type.Index) && !type.IsEnableable)
                return;
        var any = rule.AnyOf.Where(type => archetype.Has(type.Index)).ToArray();
        if (rule.AnyOf.Count > 0 && any.Length == 0)
            return;
        Matches.Add(
            new Match(
                archetype,
                Columns(
                    rule.AllOf.Where(type => type.IsEnableable)
                        .Concat(rule.UnlessOffOf.Where(type => archetype.Has(type.Index)))
                ),
                Columns(rule.OffOf.Concat(rule.NoneOf.Where(type => archetype.Has(type.Index)))),
                any.All(type => type.IsEnableable) ? Columns(any) : []
            )
        );

        int[] Columns(IEnumerable<ComponentType> types) => [.. types.Select(type => archetype.ColumnOf(type.Index))];
        bool Names(ComponentType type) =>
            rule.AllOf.Contains(type) || rule.PresentOf.Contains(type) || rule.AnyOf.Contains(type);
    }

    public bool IsEmpty
    {
        get
        {
            // Every system checks this in every tick. The archetype that had entities last time mostly still has some.
            if (lastFilled != null && lastFilled.HasRows())
                return false;
            foreach (var match in Matches)
                if (match.HasRows())
                {
                    lastFilled = match;
                    return false;
                }
            return true;
        }
    }

    public int Count
    {
        get
        {
            var count = 0;
            foreach (var match in Matches)
            foreach (var chunk in match.Archetype.Chunks)
            {
                if (!match.Filtered)
                    count += chunk.Count;
                else
                    for (var row = 0; row < chunk.Count; row++)
                        if (match.Passes(chunk, row))
                            count++;
            }
            return count;
        }
    }

    /// <summary>The first entity found, or null.</summary>
    public Entity First
    {
        get
        {
            foreach (var row in this)
                return row.Entity;
            return Entity.Null;
        }
    }

    public RowEnumerator GetEnumerator() => new(this);

    public ChunkEnumerable Chunks => new(this);

    /// <summary>Copies the entities found now to a rented list: <c>using var all = query.Copy()</c>. While looping over
    /// the copy, entities may be changed in any way.</summary>
    public EntityCopy Copy()
    {
        var entities = ArrayPool<Entity>.Shared.Rent(Math.Max(1, Count));
        var count = 0;
        foreach (var row in this)
            entities[count++] = row.Entity;
        return new EntityCopy(entities, count);
    }

    /// <summary>Destroys all entities that the query finds.</summary>
    public void DestroyAll()
    {
        using var all = Copy();
        foreach (var entity in all)
            World.Destroy(entity);
    }

    public readonly struct ChunkEnumerable(Query query)
    {
        public ChunkEnumerator GetEnumerator() => new(query);
    }

    public ref struct ChunkEnumerator
    {
        readonly Query query;
        int match,
            index;

        internal ChunkEnumerator(Query query)
        {
            this.query = query;
            index = -1;
            query.World.Lock();
        }

        public readonly ChunkRows Current => new(query.Matches[match], query.Matches[match].Archetype.Chunks[index]);

        public bool MoveNext()
        {
            while (match < query.Matches.Count)
            {
                var archetype = query.Matches[match].Archetype;
                if (archetype.Count > 0 && ++index < archetype.Chunks.Count)
                    return true;
                match++;
                index = -1;
            }
            return false;
        }

        public readonly void Dispose() => query.World.Unlock();
    }

    public ref struct RowEnumerator
    {
        readonly Query query;
        Match? current;
        Chunk? chunk;
        int match,
            index,
            row;

        internal RowEnumerator(Query query)
        {
            this.query = query;
            match = -1;
            query.World.Lock();
        }

        public readonly Row Current => new(chunk!, row);

        public bool MoveNext()
        {
            while (true)
            {
                if (chunk != null)
                {
                    while (++row < chunk.Count)
                        if (!current!.Filtered || current.Passes(chunk, row))
                            return true;
                    if (++index < current!.Archetype.Chunks.Count)
                    {
                        chunk = current.Archetype.Chunks[index];
                        row = -1;
                        continue;
                    }
                }
                if (!MoveToNextMatch())
                    return false;
            }
        }

        /// <summary>Goes on to the next archetype that has entities.</summary>
        bool MoveToNextMatch()
        {
            while (++match < query.Matches.Count)
            {
                current = query.Matches[match];
                if (current.Archetype.Count == 0)
                    continue;
                chunk = current.Archetype.Chunks[0];
                index = 0;
                row = -1;
                return true;
            }
            chunk = null;
            return false;
        }

        public readonly void Dispose() => query.World.Unlock();
    }
}

/// <summary>A chunk that a query found. If the query depends on components being switched on or off,
/// <see cref="Passes"/> tells which rows it found.</summary>
public readonly ref struct ChunkRows
{
    readonly Query.Match match;
    public readonly Chunk Chunk;

    internal ChunkRows(Query.Match match, Chunk chunk)
    {
        this.match = match;
        Chunk = chunk;
    }

    public int Count => Chunk.Count;
    public ReadOnlySpan<Entity> Entities => Chunk.Entities;

    public bool Passes(int row) => !match.Filtered || match.Passes(Chunk, row);

    public Span<T> Span<T>()
        where T : IComponent => Chunk.Span<T>();

    public DynamicBuffer<T> Buffer<T>(int row)
        where T : IBufferElement => Chunk.Buffer<T>(row);

    public bool Has<T>() => Chunk.Has<T>();

    public Row this[int row] => new(Chunk, row);
}

/// <summary>An entity that a query found, with direct access to its components.</summary>
public readonly ref struct Row
{
    readonly Chunk chunk;
    readonly int row;

    internal Row(Chunk chunk, int row)
    {
        this.chunk = chunk;
        this.row = row;
    }

    public Entity Entity => chunk.entities[row];

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref T Get<T>()
        where T : IComponent => ref chunk.Ref<T>(row);

    public bool Has<T>() => chunk.Has<T>();

    /// <summary>Returns a reference to the component, or a null reference (<see cref="Unsafe.IsNullRef{T}"/>) when it
    /// is missing.</summary>
    public ref T TryGet<T>()
        where T : IComponent
    {
        if (chunk.Has<T>())
            return ref chunk.Ref<T>(row);
        return ref Unsafe.NullRef<T>();
    }

    public DynamicBuffer<T> Buffer<T>()
        where T : IBufferElement => chunk.Buffer<T>(row);

    /// <summary>For code that is generic over components and buffers: returns a reference to a component or, when T is
    /// a <see cref="DynamicBuffer{T}"/>, to the handle of that buffer. A null reference when the entity lacks
    /// it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref T Part<T>()
    {
        // A buffer's column holds one object per entity, and a reference to that object is all that the handle consists
        // of.
        if (chunk.archetype.ColumnOf(PartOf<T>.Index) is >= 0 and var column)
            return ref Unsafe.As<T[]>(chunk.columns[column])[row];
        return ref Unsafe.NullRef<T>();
    }

    public bool IsEnabled<T>()
        where T : IEnableable =>
        chunk.archetype.ColumnOf(TypeOf<T>.Index) is >= 0 and var column && chunk.IsEnabled(column, row);

    public void SetEnabled<T>(bool on)
        where T : IEnableable => chunk.SetEnabled(chunk.archetype.ColumnOf(TypeOf<T>.Index), row, on);
}

/// <summary>The component type behind <see cref="Row.Part{T}"/>.</summary>
public static class PartOf<T>
{
    public static readonly bool IsBuffer =
        typeof(T).IsGenericType && typeof(T).GetGenericTypeDefinition() == typeof(DynamicBuffer<>);
    public static readonly ComponentType Type = ComponentType.Of(
        IsBuffer ? typeof(T).GetGenericArguments()[0] : typeof(T)
    );
    internal static readonly int Index = Type.Index;
}

/// <summary>A rented list of entities. Return it with <c>using</c>.</summary>
public readonly struct EntityCopy(Entity[] entities, int count) : IDisposable
{
    public int Length => count;
    public Entity this[int index] => entities[index];
    public Span<Entity> Span => entities.AsSpan(0, count);

    public Span<Entity>.Enumerator GetEnumerator() => Span.GetEnumerator();

    internal static EntityCopy Of(DynamicBuffer<LinkedEntity> linked)
    {
        var entities = ArrayPool<Entity>.Shared.Rent(linked.Length);
        for (var i = 0; i < linked.Length; i++)
            entities[i] = linked[i].Value;
        return new EntityCopy(entities, linked.Length);
    }

    public void Dispose() => ArrayPool<Entity>.Shared.Return(entities);
}
