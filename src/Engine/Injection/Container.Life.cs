using Engine.Hosting;
using Engine.Scenes;

namespace Engine.Injection;

public sealed partial class Container
{
    readonly List<Container> children = [];

    /// <summary>Those whose life the container drives, each once.</summary>
    readonly HashSet<object> driven = new(ReferenceEqualityComparer.Instance);
    ITickable[] ticking = [];
    ILateTickable[] tickingLate = [];
    int ready;
    bool isAttached,
        isEnding,
        isDisposed;

    /// <summary>Makes what is eager and initialises, both in the order of binding.</summary>
    public Container Start()
    {
        MakeEager();
        var all = Driven<IInitializable>();
        ticking = [.. Driven<ITickable>()];
        tickingLate = [.. Driven<ILateTickable>()];
        foreach (var thing in (IEnumerable<object>)[.. all, .. ticking, .. tickingLate])
            driven.Add(thing);
        if (driven.Count > 0 || BoundAs(typeof(IDisposable)) != null)
            Attach();
        foreach (var thing in all)
            thing.Initialize();
        return this;
    }

    /// <summary>Lets the parent drive and end this one. Those that need neither are left to the garbage collector.</summary>
    void Attach()
    {
        if (parent == null || isAttached)
            return;
        isAttached = true;
        parent.children.Add(this);
        parent.Attach();
    }

    internal void MakeEager()
    {
        for (; ready < bindings.Count; ready++)
            if (bindings[ready].IsEager)
                Provide(bindings[ready]);
    }

    object? Provide(Binding binding)
    {
        Request.Begin(new Request(binding.Type, binding.Key, null, "at the start", null));
        try
        {
            return binding.Provide();
        }
        finally
        {
            Request.End();
        }
    }

    /// <summary>What a container below took from itself for this one is driven there.</summary>
    List<T> Driven<T>()
        where T : class
    {
        var found = new List<T>();
        foreach (var binding in BoundAs(typeof(T))?.ToArray() ?? [])
            if (
                binding.IsManaged
                && Provide(binding) is T thing
                && !found.Contains(thing)
                && !children.Exists(child => child.driven.Contains(thing))
            )
                found.Add(thing);
        return found;
    }

    /// <summary>For the outermost container, which its owner adds to the host; those below go with it.</summary>
    public void Frame(in FrameTime time)
    {
        Tick();
        LateTick();
    }

    void Tick()
    {
        foreach (var thing in ticking)
            Try(thing, static thing => thing.Tick());
        for (var i = 0; i < children.Count; i++)
            children[i].Tick();
    }

    void LateTick()
    {
        foreach (var thing in tickingLate)
            Try(thing, static thing => thing.LateTick());
        for (var i = 0; i < children.Count; i++)
            children[i].LateTick();
    }

    static void Try<T>(T thing, Action<T> action)
        where T : notnull
    {
        try
        {
            action(thing);
        }
        catch (Exception error) when (!GameHost.IsStrict)
        {
            Log.Once(LogLevel.Exception, $"{thing.GetType().Name} failed: {error}");
        }
    }

    /// <summary>Ends the containers below, the youngest first, and then disposes in the order of binding what was made here.</summary>
    public void Dispose() => Dispose(new HashSet<object>(ReferenceEqualityComparer.Instance));

    void Dispose(HashSet<object> done)
    {
        if (isEnding)
            return;
        isEnding = true;
        parent?.children.Remove(this);
        while (children.Count > 0)
            children[^1].Dispose(done);
        foreach (var binding in BoundAs(typeof(IDisposable))?.ToArray() ?? [])
            if (binding is { IsManaged: true, Made: IDisposable thing } && done.Add(thing))
                Try(thing, static thing => thing.Dispose());
        isDisposed = true;
    }

    /// <summary>A container below this one, bound and started.</summary>
    public Container Open(string name, Action<Container> install)
    {
        var inner = new Container(name, this);
        install(inner);
        return inner.Start();
    }

    internal Container Open(Type product, Arguments given, Action<Container> install) =>
        Open(
            product.Named(),
            inner =>
            {
                inner.Take(given);
                install(inner);
            }
        );

    void Take(Arguments given)
    {
        foreach (var (type, value) in given.Given)
            if (value != null)
                Given(type, value);
    }

    /// <summary>A new instance of a view template. Without a parent it stands below the scene or view that the container belongs to, and
    /// goes with that.</summary>
    /// <param name="prepare">Gets it before anything on it wakes up.</param>
    internal SceneObject CopyView(
        string path,
        SceneObject? under,
        TemplateSource? templates,
        Action<SceneObject> prepare
    )
    {
        var template =
            (templates ?? Get<TemplateSource>())(this, path)
            ?? throw new InjectionException($"There is no view '{path}'.{Request.Path()}");
        under ??= TryGet<SceneObject>();
        return template.Copy(under?.Stage ?? Get<SceneStage>(), under, prepare);
    }

    /// <summary>A container for a view of its own, which is bound there and ends it.</summary>
    internal Container OpenView(
        string path,
        SceneObject? under,
        TemplateSource? templates,
        Arguments given,
        Action<Container> install
    )
    {
        var inner = new Container(path, this);
        var view = CopyView(
            path,
            under,
            templates,
            view =>
            {
                inner.Take(given);
                inner.Given(view);
                install(inner);
                inner.MakeEager();
                inner.Inject(view);
            }
        );
        try
        {
            return inner.EndWith(view).Start();
        }
        catch
        {
            view.Destroy();
            throw;
        }
    }

    /// <summary>A new instance of a view template with a container of its own, which ends when the view is destroyed.</summary>
    public Container OpenView(string path, SceneObject? under, TemplateSource? templates, Action<Container> install) =>
        OpenView(path, under, templates, Arguments.None, install);
}
