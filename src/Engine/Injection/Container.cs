using Engine.Hosting;
using Engine.Scenes;

namespace Engine.Injection;

/// <summary>Finds the template of a view by its path.</summary>
public delegate SceneObject? TemplateSource(Container container, string path);

/// <summary>A dependency injection container. It makes the objects of a part of the game, and gives each what it needs:
/// from its own bindings, or else from its parents. Add all bindings, then <see cref="Start"/> it. Disposing it
/// disposes all containers below.</summary>
public sealed partial class Container(string name, Container? parent = null) : IDisposable, IFrameStep
{
    readonly List<Binding> bindings = [];
    readonly Dictionary<Type, List<Binding>> index = [];
    readonly Dictionary<Type, Holder> holders = [];

    /// <summary>Number of bindings that <see cref="index"/> contains.</summary>
    int indexed;

    public string Name => name;
    public Container? Parent => parent;

    /// <summary>Binds a single object of the class for the container. It can be requested as any interface of the
    /// class, or as the class if that has none.</summary>
    public Binding Single<T>()
        where T : class => Single(typeof(T));

    public Binding Single(Type type) => Add(new Binding(this, type, Scope.Single, null, DefaultContracts(type)));

    /// <summary>Binds a single object that a function makes when it is first requested. It can be requested as
    /// T.</summary>
    public Binding Single<T>(Func<Container, T> make) =>
        Add(new Binding(this, typeof(T), Scope.Single, (container, _) => make(container), typeof(T)));

    /// <summary>Binds a single object that other bindings of the class don't share.</summary>
    public Binding Cached<T>()
        where T : class => Add(new Binding(this, typeof(T), Scope.Cached, null, DefaultContracts(typeof(T))));

    /// <summary>Binds a class of which every consumer gets a new object.</summary>
    public Binding Fresh<T>()
        where T : class => Fresh(typeof(T));

    public Binding Fresh(Type type) => Add(new Binding(this, type, Scope.Fresh, null, DefaultContracts(type)));

    public Binding Fresh<T>(Func<Container, T> make) =>
        Add(new Binding(this, typeof(T), Scope.Fresh, (container, _) => make(container), typeof(T)));

    /// <summary>Binds an object that already exists. It is not injected. It can be requested as T.</summary>
    public Binding Given<T>(T instance)
        where T : notnull => Given(typeof(T), instance);

    Binding Given(Type contract, object instance) => Add(new Binding(this, instance, contract));

    /// <summary>Binds a factory for T, with up to six parameters. The objects that it makes are injected.</summary>
    public FactoryBinding Factory<T>() => AddFactory(typeof(T), typeof(Factory<T>), typeof(IFactory<T>));

    public FactoryBinding Factory<A, T>() => AddFactory(typeof(T), typeof(Factory<A, T>), typeof(IFactory<A, T>));

    public FactoryBinding Factory<A, B, T>() =>
        AddFactory(typeof(T), typeof(Factory<A, B, T>), typeof(IFactory<A, B, T>));

    public FactoryBinding Factory<A, B, C, T>() =>
        AddFactory(typeof(T), typeof(Factory<A, B, C, T>), typeof(IFactory<A, B, C, T>));

    public FactoryBinding Factory<A, B, C, D, T>() =>
        AddFactory(typeof(T), typeof(Factory<A, B, C, D, T>), typeof(IFactory<A, B, C, D, T>));

    public FactoryBinding Factory<A, B, C, D, E, T>() =>
        AddFactory(typeof(T), typeof(Factory<A, B, C, D, E, T>), typeof(IFactory<A, B, C, D, E, T>));

    public FactoryBinding Factory<A, B, C, D, E, F, T>() =>
        AddFactory(typeof(T), typeof(Factory<A, B, C, D, E, F, T>), typeof(IFactory<A, B, C, D, E, F, T>));

    /// <summary>Binds a factory class with a name of its own, which derives from one of the typed forms of
    /// <see cref="Factory"/>.</summary>
    public FactoryBinding FactoryAs<TFactory>()
        where TFactory : Factory
    {
        var typedFactory = typeof(TFactory).BaseType!;
        while (typedFactory.BaseType != typeof(Factory))
            typedFactory = typedFactory.BaseType!;
        return AddFactory(typedFactory.GenericTypeArguments[^1], typeof(TFactory), typeof(TFactory).GetInterfaces());
    }

    /// <summary>Binds a set of factories by key, which can be requested as <see cref="IReadOnlyDictionary{TKey, T}"/>
    /// of <see cref="IFactory{T}"/>. A container has a single set for each pair of types, so several installers can add
    /// to it.</summary>
    public FactorySet<TKey, T> Factories<TKey, T>()
        where TKey : notnull
    {
        if (BoundAs(typeof(IReadOnlyDictionary<TKey, IFactory<T>>)) is [{ Made: FactorySet<TKey, T> known }, ..])
            return known;
        var set = new FactorySet<TKey, T>(this);
        Given<IReadOnlyDictionary<TKey, IFactory<T>>>(set);
        return set;
    }

    /// <summary>Binds a <see cref="MemoryPool{T}"/> that starts with this number of unused objects.</summary>
    public PoolBinding Pool<T>(int size, object? id = null)
        where T : class
    {
        var binding = new PoolBinding(
            this,
            typeof(T),
            typeof(MemoryPool<T>),
            (container, items) => new MemoryPool<T>(() => (T)items.Produce(container, Arguments.None)!, size)
        );
        if (id != null)
            binding.Id(id);
        Add(binding);
        return binding;
    }

    FactoryBinding AddFactory(Type product, Type factory, params Type[] contracts)
    {
        var binding = new FactoryBinding(this, product, factory, [factory, .. contracts]);
        Add(binding);
        return binding;
    }

    Binding Add(Binding binding)
    {
        binding.Order = bindings.Count;
        bindings.Add(binding);
        return binding;
    }

    /// <summary>The types under which an object can be requested unless the binding says otherwise.</summary>
    static Type[] DefaultContracts(Type type)
    {
        var interfaces = type.GetInterfaces();
        return type.IsInterface ? [type, .. interfaces]
            : interfaces.Length == 0 ? [type]
            : interfaces;
    }

    /// <summary>Injects an installer, and lets it add its bindings.</summary>
    public Container Install(IInstaller installer)
    {
        Inject(installer);
        installer.Install(this);
        return this;
    }

    public Container Install<T>(params object[] given)
        where T : class, IInstaller
    {
        Make<T>(given).Install(this);
        return this;
    }

    /// <summary>Called when a binding's contracts have changed, so that the index is built anew.</summary>
    internal void Forget(Binding binding)
    {
        if (binding.Order >= indexed)
            return;
        index.Clear();
        indexed = 0;
    }

    internal Holder HolderOf(Type type) =>
        holders.TryGetValue(type, out var holder) ? holder : holders[type] = new Holder();

    /// <summary>The bindings for a type, in the order of binding.</summary>
    List<Binding>? BoundAs(Type contract)
    {
        for (; indexed < bindings.Count; indexed++)
            foreach (var type in bindings[indexed].Contracts)
            {
                if (!index.TryGetValue(type, out var list))
                    index[type] = list = [];
                list.Add(bindings[indexed]);
            }
        return index.GetValueOrDefault(contract);
    }

    public override string ToString() => parent == null ? name : $"{parent} > {name}";
}
