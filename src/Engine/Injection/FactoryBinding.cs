using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Engine.Injection;

/// <summary>Binds a factory. The methods of <see cref="Binding"/> that say how an object is made apply to each object
/// that the factory makes.</summary>
public sealed class FactoryBinding : Binding
{
    Type factory;
    object? instance;

    internal FactoryBinding(Container container, Type product, Type factory, params Type[] contracts)
        : base(container, product, Scope.Cached, null, contracts) => this.factory = factory;

    /// <summary>Sets the class of the objects that the factory makes.</summary>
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

    /// <summary>Uses another factory class instead of the container's own. It can also be requested as itself. If it
    /// derives from <see cref="Factory"/>, this binding makes its objects.</summary>
    public override Binding By<TFactory>()
    {
        factory = typeof(TFactory);
        return And<TFactory>();
    }

    private protected override object? MakeInstance()
    {
        Request.Answer(this);
        return FactoryInstance;
    }

    internal object FactoryInstance
    {
        get
        {
            if (instance != null)
                return instance;
            instance = Container.Make(factory);
            if (instance is Factory factoryInstance)
                factoryInstance.Binding = this;
            return instance;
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

/// <summary>Factories by key, as a read-only dictionary. Factories that are added later appear in it too.</summary>
public sealed class FactorySet<TKey, T> : IReadOnlyDictionary<TKey, IFactory<T>>
    where TKey : notnull
{
    readonly Container container;
    readonly Dictionary<TKey, FactoryBinding> bindings = [];

    internal FactorySet(Container container) => this.container = container;

    public FactoryBinding Add(TKey key)
    {
        var binding = new FactoryBinding(container, typeof(T), typeof(Factory<T>));
        bindings.Add(key, binding);
        return binding;
    }

    public FactoryBinding Add<TProduct>(TKey key)
        where TProduct : T => Add(key).Making<TProduct>();

    public IFactory<T> this[TKey key] => (IFactory<T>)bindings[key].FactoryInstance;
    public IEnumerable<TKey> Keys => bindings.Keys;
    public IEnumerable<IFactory<T>> Values => bindings.Values.Select(binding => (IFactory<T>)binding.FactoryInstance);
    public int Count => bindings.Count;

    public bool ContainsKey(TKey key) => bindings.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out IFactory<T> value)
    {
        value = bindings.TryGetValue(key, out var binding) ? (IFactory<T>)binding.FactoryInstance : null;
        return value != null;
    }

    public IEnumerator<KeyValuePair<TKey, IFactory<T>>> GetEnumerator() =>
        bindings
            .Select(binding => KeyValuePair.Create(binding.Key, (IFactory<T>)binding.Value.FactoryInstance))
            .GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
