using Engine.Scenes;

namespace Engine.Injection;

enum Scope
{
    Single,
    Cached,
    Fresh,
}

/// <summary>The one object of a binding, or of a class where several bindings share it.</summary>
sealed class Holder
{
    public object? Thing;
    public bool IsMade,
        IsBeingMade;
}

/// <summary>Says where an object comes from, as what it can be had, and by whom. Set up in the line that makes it.</summary>
public class Binding
{
    readonly Scope scope;
    Type[]? only;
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

    /// <summary>For a thing that is there already.</summary>
    internal Binding(Container container, object thing, Type contract)
        : this(container, thing.GetType(), Scope.Cached, null, contract) =>
        holder = new Holder { Thing = thing, IsMade = true };

    /// <summary>The class, or what is known of it.</summary>
    public Type Type { get; private protected set; }

    internal Container Container { get; }
    internal Type[] Contracts { get; private set; }
    internal object? Key { get; private set; }
    internal bool IsEager { get; private set; }
    internal bool IsConditional => only != null || isPreferred;

    /// <summary>Whether the container calls its Initialize, Tick and Dispose.</summary>
    internal bool IsManaged => scope != Scope.Fresh && (only == null || only.Contains(typeof(Container)));
    internal int Order { get; set; } = int.MaxValue;
    internal object? Made => holder?.Thing;

    /// <summary>Can be had as its own class too.</summary>
    public Binding AndSelf() => Expose([.. Contracts, Type]);

    /// <summary>Can be had as its own class alone.</summary>
    public Binding AsSelf() => Expose(Type);

    /// <summary>Can be had as these alone.</summary>
    public Binding As(params Type[] contracts) => Expose(contracts);

    public Binding As<T>() => Expose(typeof(T));

    public Binding As<T1, T2>() => Expose(typeof(T1), typeof(T2));

    public Binding As<T1, T2, T3>() => Expose(typeof(T1), typeof(T2), typeof(T3));

    /// <summary>Can be had as all interfaces of its class.</summary>
    public Binding AsInterfaces() => Expose(Recipe.Of(Type).Interfaces);

    public Binding And<T>() => Expose([.. Contracts, typeof(T)]);

    public Binding Without(params Type[] contracts) => Expose([.. Contracts.Except(contracts)]);

    /// <summary>Only for those who ask with this id.</summary>
    public Binding Id(object id)
    {
        Key = id;
        return this;
    }

    /// <summary>Made when the container starts, in the order of binding, and not when first wanted.</summary>
    public Binding Eager()
    {
        IsEager = true;
        return this;
    }

    /// <summary>Values for its constructor and injection methods, matched by type; the container supplies the rest.</summary>
    public Binding With(params object[] values)
    {
        arguments = arguments.With(new Arguments([.. values.Select(value => (value.GetType(), value))]));
        return this;
    }

    /// <summary>Only for what is a T. The container itself no longer initialises and disposes it, unless <see cref="Managed"/> says so.</summary>
    public Binding OnlyFor<T>() => OnlyFor(typeof(T));

    public Binding OnlyFor(params Type[] consumers)
    {
        only = [.. only ?? [], .. consumers];
        return this;
    }

    /// <summary>Wins over another binding of the same container, as one for a certain consumer does.</summary>
    public Binding Preferred()
    {
        isPreferred = true;
        return this;
    }

    /// <summary>After <see cref="OnlyFor{T}"/>: initialised, ticked and disposed by the container all the same.</summary>
    public Binding Managed() => OnlyFor(typeof(Container));

    /// <summary>Made by a factory class, which is made by the container.</summary>
    public virtual Binding By<TFactory>()
        where TFactory : class
    {
        source = (container, _) => ((IFactory<object>)container.Make(typeof(TFactory))).Create();
        return this;
    }

    /// <summary>Taken from a container of its own below this one.</summary>
    public Binding Within(Action<Container> install)
    {
        source = (container, given) => container.Open(Type, given, install).Get(Type);
        return this;
    }

    /// <summary>The same, filled by an installer.</summary>
    public Binding Within<TInstaller>()
        where TInstaller : class, IInstaller => Within(inner => inner.Install<TInstaller>());

    /// <summary>The behaviour on top of a new instance of a view template.</summary>
    public Binding OnView(string path, SceneObject? parent = null, TemplateSource? templates = null) =>
        OnView(_ => path, parent, templates);

    /// <param name="path">Finds what a factory was given in the container that it gets.</param>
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

    /// <summary>Added to the top of a new instance of a view template.</summary>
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

    /// <summary>From a container of its own for a new instance of a view template, filled by an installer. The container ends when the
    /// view is destroyed.</summary>
    public Binding OnView<TInstaller>(string path, SceneObject? parent = null, TemplateSource? templates = null)
        where TInstaller : class, IInstaller
    {
        source = (container, given) =>
            container.OpenView(path, parent, templates, given, inner => inner.Install<TInstaller>()).Get(Type);
        return this;
    }

    internal bool Serves(Type? consumer)
    {
        if (only == null)
            return true;
        foreach (var type in only)
            if (type.IsAssignableFrom(consumer))
                return true;
        return false;
    }

    internal virtual object? Provide()
    {
        if (scope == Scope.Fresh)
            return Request.IsAnswering(this) ? throw Circle() : MakeThing();
        holder ??= scope == Scope.Single && source == null ? Container.HolderOf(Type) : new Holder();
        if (holder.IsMade)
            return holder.Thing;
        if (holder.IsBeingMade)
            throw Circle();
        holder.IsBeingMade = true;
        try
        {
            holder.Thing = MakeThing();
            holder.IsMade = true;
            return holder.Thing;
        }
        finally
        {
            holder.IsBeingMade = false;
        }
    }

    private protected virtual object? MakeThing()
    {
        Request.Answer(this);
        return Produce(Container, Arguments.None);
    }

    /// <summary>A new thing from the source.</summary>
    internal object? Produce(Container container, Arguments given)
    {
        var all = arguments.With(given);
        return source == null ? container.Make(Type, all) : source(container, all);
    }

    InjectionException Circle() => new($"{Type.Named()} needs itself.{Request.Path()}");

    Binding Expose(params Type[] contracts)
    {
        Contracts = [.. contracts.Distinct()];
        Container.Forget(this);
        return this;
    }
}
