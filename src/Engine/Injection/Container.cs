using Engine.Hosting;
using Engine.Scenes;

namespace Engine.Injection;

/// <summary>Finds the template of a view by its path.</summary>
public delegate SceneObject? TemplateSource(Container container, string path);

/// <summary>Makes the objects of a part of the game and gives each what it needs. It looks in itself first, then in its parents. Bind
/// everything, then <see cref="Start"/> it; its end is the end of all below it.</summary>
public sealed partial class Container(string name, Container? parent = null) : IDisposable, IFrameStep
{
    readonly List<Binding> bindings = [];
    readonly Dictionary<Type, List<Binding>> index = [];
    readonly Dictionary<Type, Holder> holders = [];
    int indexed;

    public string Name => name;
    public Container? Parent => parent;

    /// <summary>One object of the class in this container. Can be had as all interfaces of its class, unless it has none.</summary>
    public Binding Single<T>()
        where T : class => Single(typeof(T));

    public Binding Single(Type type) => Add(new Binding(this, type, Scope.Single, null, Faces(type)));

    /// <summary>Made by code when first wanted; can be had as what the code returns.</summary>
    public Binding Single<T>(Func<Container, T> make) =>
        Add(new Binding(this, typeof(T), Scope.Single, (container, _) => make(container), typeof(T)));

    /// <summary>One object for this binding alone.</summary>
    public Binding Cached<T>()
        where T : class => Add(new Binding(this, typeof(T), Scope.Cached, null, Faces(typeof(T))));

    /// <summary>Another object for everyone who needs one.</summary>
    public Binding Fresh<T>()
        where T : class => Fresh(typeof(T));

    public Binding Fresh(Type type) => Add(new Binding(this, type, Scope.Fresh, null, Faces(type)));

    public Binding Fresh<T>(Func<Container, T> make) =>
        Add(new Binding(this, typeof(T), Scope.Fresh, (container, _) => make(container), typeof(T)));

    /// <summary>An object that is there already. It is not injected; can be had as T.</summary>
    public Binding Given<T>(T thing)
        where T : notnull => Given(typeof(T), thing);

    Binding Given(Type contract, object thing) => Add(new Binding(this, thing, contract));

    /// <summary>A factory of T, given up to six values. Its products are injected.</summary>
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

    /// <summary>A factory that has a name of its own: a class that derives from one of the typed forms of <see cref="Factory"/>.</summary>
    public FactoryBinding FactoryAs<TFactory>()
        where TFactory : Factory
    {
        var form = typeof(TFactory).BaseType!;
        while (form.BaseType != typeof(Factory))
            form = form.BaseType!;
        return AddFactory(form.GenericTypeArguments[^1], typeof(TFactory), Recipe.Of(typeof(TFactory)).Interfaces);
    }

    /// <summary>A set of factories by key, to be had as <see cref="IReadOnlyDictionary{TKey, T}"/> of <see cref="IFactory{T}"/>.
    /// A container has one set of a kind, so several installers may add their rows.</summary>
    public FactorySet<TKey, T> Factories<TKey, T>()
        where TKey : notnull
    {
        if (BoundAs(typeof(IReadOnlyDictionary<TKey, IFactory<T>>)) is [{ Made: FactorySet<TKey, T> known }, ..])
            return known;
        var set = new FactorySet<TKey, T>(this);
        Given<IReadOnlyDictionary<TKey, IFactory<T>>>(set);
        return set;
    }

    /// <summary>A <see cref="MemoryPool{T}"/> with so many idle things from the start.</summary>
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

    static Type[] Faces(Type type)
    {
        var faces = Recipe.Of(type).Interfaces;
        return type.IsInterface ? [type, .. faces]
            : faces.Length == 0 ? [type]
            : faces;
    }

    /// <summary>Lets an installer bind what it has to. What it needs itself is injected before.</summary>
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

    /// <summary>A binding can be had as something else than before.</summary>
    internal void Forget(Binding binding)
    {
        if (binding.Order >= indexed)
            return;
        index.Clear();
        indexed = 0;
    }

    internal Holder HolderOf(Type type) =>
        holders.TryGetValue(type, out var holder) ? holder : holders[type] = new Holder();

    /// <summary>In the order of binding.</summary>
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
