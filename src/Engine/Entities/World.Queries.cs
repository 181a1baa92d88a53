/*
 * Finds and caches the queries of a world, and gives access to components that a single entity
 * should have. Equal rules share one query through QueryOf, and the lookups by type parameter keep
 * caches of their own in front of the query builder. The singleton methods build on
 * SingletonEntity, which walks the matches anew on each call, so its answer can't go stale.
 */
namespace Engine.Entities;

public sealed partial class World
{
    /// <summary>
    /// ArchetypeOf offers each new archetype to the queries in here, so a query that is left out
    /// would miss archetypes created later.
    /// </summary>
    readonly Dictionary<string, Query> queries = [];
    /// <summary>
    /// Keys are component type indexes in the order of the type parameters; -1 fills the third
    /// place for a query of two types.
    /// </summary>
    readonly Dictionary<(int, int, int), Query> byTypes = [];
    Query?[] singletons = new Query?[1024];

    public QueryBuilder Query() => new(this);

    public Query Query<T>() => SingletonQuery<T>();

    public Query Query<T1, T2>() =>
        byTypes.TryGetValue((TypeOf<T1>.Index, TypeOf<T2>.Index, -1), out var query)
            ? query
            : byTypes[(TypeOf<T1>.Index, TypeOf<T2>.Index, -1)] = Query().All<T1, T2>();

    public Query Query<T1, T2, T3>() =>
        byTypes.TryGetValue((TypeOf<T1>.Index, TypeOf<T2>.Index, TypeOf<T3>.Index), out var query)
            ? query
            : byTypes[(TypeOf<T1>.Index, TypeOf<T2>.Index, TypeOf<T3>.Index)] = Query().All<T1, T2, T3>();

    internal Query QueryOf(QueryBuilder rule)
    {
        var key = rule.Key();
        if (!queries.TryGetValue(key, out var query))
            queries[key] = query = new Query(rule);
        return query;
    }

    Query SingletonQuery<T>()
    {
        var index = TypeOf<T>.Index;
        // The array is indexed by component type. Index 1024 is the first that doesn't fit, and
        // grows it to 2048.
        if (index >= singletons.Length)
            Array.Resize(ref singletons, index * 2);
        return singletons[index] ??= Query().All<T>();
    }

    /// <summary>The only entity that has the component; null when there is none, or more than one.</summary>
    public Entity SingletonEntity<T>()
    {
        var found = Entity.Null;
        foreach (var match in SingletonQuery<T>().Matches)
        foreach (var chunk in match.Archetype.Chunks)
        {
            for (var row = 0; row < chunk.Count; row++)
            {
                if (match.Filtered && !match.Passes(chunk, row))
                    continue;
                // A second match settles the answer, so the walk ends here.
                if (!found.IsNull)
                    return Entity.Null;
                found = chunk.entities[row];
            }
        }
        return found;
    }

    public bool HasSingleton<T>() => !SingletonEntity<T>().IsNull;

    /// <summary>Returns a reference to the component that exactly one entity has.</summary>
    public ref T Singleton<T>()
        where T : IComponent
    {
        var entity = SingletonEntity<T>();
        if (entity.IsNull)
            throw NoSingleton<T>();
        return ref Get<T>(entity);
    }

    /// <summary>
    /// With no such entity, or several, TryGet receives the null entity and returns false with a
    /// default value.
    /// </summary>
    public bool TrySingleton<T>(out T value)
        where T : IComponent => TryGet(SingletonEntity<T>(), out value);

    /// <summary>
    /// What counts is that the entity has the buffer; its length may be zero.
    /// </summary>
    public DynamicBuffer<T> SingletonBuffer<T>()
        where T : IBufferElement
    {
        var entity = SingletonEntity<T>();
        return entity.IsNull ? throw NoSingleton<T>() : Buffer<T>(entity);
    }

    /// <summary>Sets the singleton's value, and creates it when there is none.</summary>
    public Entity SetSingleton<T>(in T value)
        where T : IComponent
    {
        // Setting an existing value moves no entity and so works during a query walk, whereas
        // Create throws then.
        var entity = SingletonEntity<T>();
        if (entity.IsNull)
            return Create(value);
        Set(entity, value);
        return entity;
    }

    Exception NoSingleton<T>() =>
        new InvalidOperationException(
            $"{Name} needs exactly one {typeof(T).Name} and has {SingletonQuery<T>().Count}."
        );
}
