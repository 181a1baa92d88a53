using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Engine.Injection;

/// <summary>Binds a factory. What <see cref="Binding"/> says about the source of an object is said here about each product.</summary>
public sealed class FactoryBinding : Binding
{
    Type factory;
    object? made;

    internal FactoryBinding(Container container, Type product, Type factory, params Type[] contracts)
        : base(container, product, Scope.Cached, null, contracts) => this.factory = factory;

    /// <summary>The class of the products.</summary>
    public FactoryBinding Making<T>()
    {
        Type = typeof(T);
        return this;
    }

    public FactoryBinding From(Func<Container, object?> make)
    {
        source = (container, _) => make(container);
        return this;
    }

    /// <summary>A factory class of the game's own in place of the container's. When it derives from <see cref="Factory"/> it makes its
    /// products here; it can be had as itself too.</summary>
    public override Binding By<TFactory>()
    {
        factory = typeof(TFactory);
        return And<TFactory>();
    }

    private protected override object? MakeThing()
    {
        Request.Answer(this);
        return Instance;
    }

    internal object Instance
    {
        get
        {
            if (made != null)
                return made;
            made = Container.Make(factory);
            if (made is Factory own)
                own.Binding = this;
            return made;
        }
    }

    internal object? Product(Arguments given)
    {
        Request.Begin(new Request(Type, null, null, "from a factory", null));
        try
        {
            return Produce(Container, given);
        }
        finally
        {
            Request.End();
        }
    }
}

/// <summary>Factories by key, to be had as a read-only dictionary. What is added later is found there too.</summary>
public sealed class FactorySet<TKey, T> : IReadOnlyDictionary<TKey, IFactory<T>>
    where TKey : notnull
{
    readonly Container container;
    readonly Dictionary<TKey, FactoryBinding> rows = [];

    internal FactorySet(Container container) => this.container = container;

    public FactoryBinding Add(TKey key)
    {
        var row = new FactoryBinding(container, typeof(T), typeof(Factory<T>));
        rows.Add(key, row);
        return row;
    }

    public FactoryBinding Add<TProduct>(TKey key)
        where TProduct : T => Add(key).Making<TProduct>();

    public IFactory<T> this[TKey key] => (IFactory<T>)rows[key].Instance;
    public IEnumerable<TKey> Keys => rows.Keys;
    public IEnumerable<IFactory<T>> Values => rows.Values.Select(row => (IFactory<T>)row.Instance);
    public int Count => rows.Count;

    public bool ContainsKey(TKey key) => rows.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out IFactory<T> value)
    {
        value = rows.TryGetValue(key, out var row) ? (IFactory<T>)row.Instance : null;
        return value != null;
    }

    public IEnumerator<KeyValuePair<TKey, IFactory<T>>> GetEnumerator() =>
        rows.Select(row => KeyValuePair.Create(row.Key, (IFactory<T>)row.Value.Instance)).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
