using Engine.Hosting;
using Engine.Scenes;

namespace Engine.Injection;

public sealed partial class Container
{
    /// <summary>The part of a start that goes into making the eager objects.</summary>
    const float MakingShare = 0.5f;

    readonly List<Container> children = [];

    /// <summary>The objects that this container initialises, ticks or disposes.</summary>
    readonly HashSet<object> managed = new(ReferenceEqualityComparer.Instance);
    ITickable[] ticking = [];
    ILateTickable[] tickingLate = [];

    /// <summary>Number of bindings that <see cref="MakeEager"/> has already gone through.</summary>
    int eagerCount;
    bool isAttached,
        isEnding,
        isDisposed;

    /// <summary>Makes the eager objects, then initialises all objects, both in the order of binding.</summary>
    /// <param name="progress">Is called between the objects with the completed share, from 0 to 1.</param>
    public Container Start(Action<float>? progress = null)
    {
        MakeEager(progress);
        var all = CollectManaged<IInitializable>();
        ticking = [.. CollectManaged<ITickable>()];
        tickingLate = [.. CollectManaged<ILateTickable>()];
        foreach (var instance in (IEnumerable<object>)[.. all, .. ticking, .. tickingLate])
            managed.Add(instance);
        if (managed.Count > 0 || BoundAs(typeof(IDisposable)) != null)
            Attach();
        for (var i = 0; i < all.Count; i++)
        {
            all[i].Initialize();
            progress?.Invoke(MakingShare + (1 - MakingShare) * (i + 1) / all.Count);
        }
        return this;
    }

    /// <summary>Lets the parent tick and dispose this container. A container that needs neither is left to the garbage
    /// collector.</summary>
    void Attach()
    {
        if (parent == null || isAttached)
            return;
        isAttached = true;
        parent.children.Add(this);
        parent.Attach();
    }

    internal void MakeEager(Action<float>? progress = null)
    {
        for (; eagerCount < bindings.Count; eagerCount++)
        {
            if (!bindings[eagerCount].IsEager)
                continue;
            Provide(bindings[eagerCount]);
            progress?.Invoke(MakingShare * eagerCount / bindings.Count);
        }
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

    /// <summary>Collects the objects of a type that this container manages. If a container below already manages an
    /// object, that one does it.</summary>
    List<T> CollectManaged<T>()
        where T : class
    {
        var found = new List<T>();
        foreach (var binding in BoundAs(typeof(T))?.ToArray() ?? [])
            if (
                binding.IsManaged
                && Provide(binding) is T instance
                && !found.Contains(instance)
                && !children.Exists(child => child.managed.Contains(instance))
            )
                found.Add(instance);
        return found;
    }

    /// <summary>Runs a frame. The owner of the outermost container adds that to the host; containers below are run by
    /// their parents.</summary>
    public void Frame(in FrameTime time)
    {
        Tick();
        LateTick();
    }

    void Tick()
    {
        foreach (var instance in ticking)
            Try(instance, static instance => instance.Tick());
        for (var i = 0; i < children.Count; i++)
            children[i].Tick();
    }

    void LateTick()
    {
        foreach (var instance in tickingLate)
            Try(instance, static instance => instance.LateTick());
        for (var i = 0; i < children.Count; i++)
            children[i].LateTick();
    }

    static void Try<T>(T instance, Action<T> action)
        where T : notnull
    {
        try
        {
            action(instance);
        }
        catch (Exception error) when (!GameHost.IsStrict)
        {
            Log.Once(LogLevel.Exception, $"{instance.GetType().Name} failed: {error}");
        }
    }

    /// <summary>Disposes the containers below, the latest first, and then the objects made here, in the order of
    /// binding.</summary>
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
            if (binding is { IsManaged: true, Made: IDisposable instance } && done.Add(instance))
                Try(instance, static instance => instance.Dispose());
        isDisposed = true;
    }

    /// <summary>Creates a container below this one, adds its bindings, and starts it.</summary>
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
                inner.BindValues(given);
                install(inner);
            }
        );

    void BindValues(Arguments given)
    {
        foreach (var (type, value) in given.Given)
            if (value != null)
                Given(type, value);
    }

    /// <summary>Makes a new instance of a view template. Without a parent object it is put below the scene or view that
    /// the container belongs to, and is destroyed with that.</summary>
    /// <param name="prepare">Called with the view before anything on it is enabled.</param>
    internal SceneObject CopyView(
        string path,
        SceneObject? parentObject,
        TemplateSource? templates,
        Action<SceneObject> prepare
    )
    {
        var template =
            (templates ?? Get<TemplateSource>())(this, path)
            ?? throw new InjectionException($"There is no view '{path}'.{Request.Path()}");
        parentObject ??= TryGet<SceneObject>();
        return template.Copy(parentObject?.Stage ?? Get<SceneStage>(), parentObject, prepare);
    }

    /// <summary>Creates a container for a new view. The view is bound in it, and the container ends with the
    /// view.</summary>
    internal Container OpenView(
        string path,
        SceneObject? parentObject,
        TemplateSource? templates,
        Arguments given,
        Action<Container> install
    )
    {
        var inner = new Container(path, this);
        var view = CopyView(
            path,
            parentObject,
            templates,
            view =>
            {
                inner.BindValues(given);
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

    /// <summary>Makes a new instance of a view template with a container of its own, which ends when the view is
    /// destroyed.</summary>
    public Container OpenView(
        string path,
        SceneObject? parentObject,
        TemplateSource? templates,
        Action<Container> install
    ) => OpenView(path, parentObject, templates, Arguments.None, install);
}
