using Engine.Scenes;

namespace Engine.Injection;

enum Scope
{
    Single,
    Cached,
    Fresh,
}

/// <summary>Holds the instance of a binding. Several bindings of the same class share a holder.</summary>
sealed class Holder
{
    public object? Instance;
    public bool IsMade,
        IsBeingMade;
}

/// <summary>Says how an object is made, under which types it can be requested, and by whom. It is configured in the
/// statement that creates it.</summary>
public class Binding
{
    readonly Scope scope;
    Type[]? allowedConsumers;
    bool isPreferred;
    Holder? holder;
    Arguments arguments = Arguments.None;
    private protected Func<Container, Arguments, object?>? source;

    internal Binding(
        Container container,
        Type type,
        Scope scope,
        Func<Container, Arguments, object?>? source,
        params Type[] contracts
    )
    {
        Container = container;
        Type = type;
        this.scope = scope;
        this.source = source;
        Contracts = contracts;
    }

    /// <summary>Binds an object that already exists.</summary>
    internal Binding(Container container, object thing, Type contract)
        : this(container, thing.GetType(), Scope.Cached, null, contract) =>
        holder = new Holder { Instance = thing, IsMade = true };

    /// <summary>The class of the object, or the most specific type that is known.</summary>
    public Type Type { get; private protected set; }

    internal Container Container { get; }
    internal Type[] Contracts { get; private set; }
    internal object? Key { get; private set; }
    internal bool IsEager { get; private set; }
    internal bool IsConditional => allowedConsumers != null || isPreferred;

    /// <summary>Whether the container calls the object's Initialize, Tick and Dispose.</summary>
    internal bool IsManaged =>
        scope != Scope.Fresh && (allowedConsumers == null || allowedConsumers.Contains(typeof(Container)));
    internal int Order { get; set; } = int.MaxValue;
    internal object? Made => holder?.Instance;

    /// <summary>The object can also be requested as its own class.</summary>
    public Binding AndSelf() => Expose([.. Contracts, Type]);

    /// <summary>The object can only be requested as its own class.</summary>
    public Binding AsSelf() => Expose(Type);

    /// <summary>The object can only be requested as these types.</summary>
    public Binding As(params Type[] contracts) => Expose(contracts);

    public Binding As<T>() => Expose(typeof(T));

    public Binding As<T1, T2>() => Expose(typeof(T1), typeof(T2));

    public Binding As<T1, T2, T3>() => Expose(typeof(T1), typeof(T2), typeof(T3));

    /// <summary>The object can be requested as any interface of its class.</summary>
    public Binding AsInterfaces() => Expose(Type.GetInterfaces());

    public Binding And<T>() => Expose([.. Contracts, typeof(T)]);

    public Binding Without(params Type[] contracts) => Expose([.. Contracts.Except(contracts)]);

    /// <summary>Only requests with this id get the object.</summary>
    public Binding Id(object id)
    {
        Key = id;
        return this;
    }

    /// <summary>Makes the object when the container starts, in the order of binding, and not only when it is first
    /// requested.</summary>
    public Binding Eager()
    {
        IsEager = true;
        return this;
    }

    /// <summary>Values for the constructor and injection methods, matched by type. The container supplies the
    /// rest.</summary>
    public Binding With(params object[] values)
    {
        arguments = arguments.With(new Arguments([.. values.Select(value => (value.GetType(), value))]));
        return this;
    }

    /// <summary>Only consumers that are a T get the object. The container then no longer initialises and disposes it,
    /// unless <see cref="Managed"/> is added.</summary>
    public Binding OnlyFor<T>() => OnlyFor(typeof(T));

    public Binding OnlyFor(params Type[] consumers)
    {
        allowedConsumers = [.. allowedConsumers ?? [], .. consumers];
        return this;
    }

    /// <summary>Takes precedence over other bindings of the same type in the container, as a binding for certain
    /// consumers does.</summary>
    public Binding Preferred()
    {
        isPreferred = true;
        return this;
    }

    /// <summary>After <see cref="OnlyFor{T}"/>: the container initialises, ticks and disposes the object after
    /// all.</summary>
    public Binding Managed() => OnlyFor(typeof(Container));

    /// <summary>A factory class makes the object. The container makes the factory.</summary>
    public virtual Binding By<TFactory>()
        where TFactory : class
    {
        source = (container, _) => ((IFactory<object>)container.Make(typeof(TFactory))).Create();
        return this;
    }

    /// <summary>The object comes from a new container below this one.</summary>
    public Binding Within(Action<Container> install)
    {
        source = (container, given) => container.Open(Type, given, install).Get(Type);
        return this;
    }

    /// <summary>The object comes from a new container below this one, whose bindings an installer adds.</summary>
    public Binding Within<TInstaller>()
        where TInstaller : class, IInstaller => Within(inner => inner.Install<TInstaller>());

    /// <summary>The object is the behaviour on the top object of a new instance of a view template.</summary>
    public Binding OnView(string path, SceneObject? parent = null, TemplateSource? templates = null) =>
        OnView(_ => path, parent, templates);

    /// <param name="path">Returns the path of the template. It gets a container with the values that were passed to the
    /// factory.</param>
    public Binding OnView(Func<Container, string> path, SceneObject? parent = null, TemplateSource? templates = null)
    {
        source = (outer, given) =>
        {
            var container = given.Given.Length == 0 ? outer : outer.Open(Type, given, _ => { });
            var view = container.CopyView(path(container), parent, templates, container.Inject);
            if (view.Get(Type) is { } found)
                return found;
            view.Destroy();
            throw new InjectionException($"The view '{view}' has no {Type.Named()} on its top object.{Request.Path()}");
        };
        return this;
    }

    /// <summary>The object is a behaviour that is added to the top object of a new instance of a view
    /// template.</summary>
    public Binding AddedToView(string path, SceneObject? parent = null, TemplateSource? templates = null)
    {
        source = (container, _) =>
            container
                .CopyView(
                    path,
                    parent,
                    templates,
                    view =>
                    {
                        view.Add(Type);
                        container.Inject(view);
                    }
                )
                .Get(Type);
        return this;
    }

    /// <summary>The object comes from a new container for a new instance of a view template. An installer adds the
    /// bindings. The container ends when the view is destroyed.</summary>
    public Binding OnView<TInstaller>(string path, SceneObject? parent = null, TemplateSource? templates = null)
        where TInstaller : class, IInstaller
    {
        source = (container, given) =>
            container.OpenView(path, parent, templates, given, inner => inner.Install<TInstaller>()).Get(Type);
        return this;
    }

    /// <summary>Whether a consumer may get the object.</summary>
    internal bool Serves(Type? consumer)
    {
        if (allowedConsumers == null)
            return true;
        foreach (var type in allowedConsumers)
            if (type.IsAssignableFrom(consumer))
                return true;
        return false;
    }

    internal virtual object? Provide()
    {
        if (scope == Scope.Fresh)
            return Request.IsAnswering(this) ? throw CircularError() : MakeInstance();
        holder ??= scope == Scope.Single && source == null ? Container.HolderOf(Type) : new Holder();
        if (holder.IsMade)
            return holder.Instance;
        if (holder.IsBeingMade)
            throw CircularError();
        holder.IsBeingMade = true;
        try
        {
            holder.Instance = MakeInstance();
            holder.IsMade = true;
            return holder.Instance;
        }
        finally
        {
            holder.IsBeingMade = false;
        }
    }

    private protected virtual object? MakeInstance()
    {
        Request.Answer(this);
        return Produce(Container, Arguments.None);
    }

    /// <summary>Makes a new instance, whatever the scope.</summary>
    internal object? Produce(Container container, Arguments given)
    {
        var all = arguments.With(given);
        return source == null ? container.Make(Type, all) : source(container, all);
    }

    InjectionException CircularError() => new($"{Type.Named()} needs itself.{Request.Path()}");

    Binding Expose(params Type[] contracts)
    {
        Contracts = [.. contracts.Distinct()];
        Container.Forget(this);
        return this;
    }
}
