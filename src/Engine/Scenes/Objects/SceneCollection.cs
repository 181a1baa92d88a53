using Engine.Hosting;
using Engine.Injection;
using Engine.Reactive;

namespace Engine.Scenes;

/// <summary>A scene that is there: everything below one object.</summary>
public sealed record LoadedScene(string Name, SceneObject Root)
{
    public bool IsLoaded => !Root.IsDestroyed;
    public SceneContext? Context => Root.Get<SceneContext>();
}

/// <summary>A scene on its way.</summary>
public sealed class SceneLoad(string name)
{
    readonly ReactiveProperty<bool> done = new();

    public string Name => name;
    public LoadedScene? Scene { get; private set; }
    public string? Error { get; private set; }
    public bool Succeeded => Scene != null;

    /// <summary>Whether it has ended, well or not; now and when it changes.</summary>
    public IReadOnlyReactiveProperty<bool> Done => done;

    internal void End(LoadedScene? scene, string? error)
    {
        Scene = scene;
        Error = error;
        done.Value = true;
        done.Dispose();
    }
}

/// <summary>The scenes of a stage, side by side. They are loaded at the start of a later frame, those of the highest priority
/// first.</summary>
/// <param name="templates">Finds the top object of a scene by its address, to be copied.</param>
public sealed class SceneCollection(SceneStage stage, Func<string, SceneObject?> templates) : IDisposable
{
    readonly record struct Order(SceneLoad Load, Container? Parent, Action<Container>? Bind, int Priority);

    readonly List<LoadedScene> loaded = [];
    readonly List<Order> waiting = [];
    readonly ReactiveEvent<(LoadedScene? Before, LoadedScene? Now)> activeChanged = new();
    IDisposable? next;
    LoadedScene? active;

    /// <summary>In the order of loading.</summary>
    public IReadOnlyList<LoadedScene> Loaded => loaded;
    public IObservable<(LoadedScene? Before, LoadedScene? Now)> ActiveChanged => activeChanged;

    /// <summary>The scene that counts as the present one. The first that is loaded, until someone says otherwise.</summary>
    public LoadedScene? Active
    {
        get => active;
        set
        {
            if (active == value)
                return;
            if (value != null && !loaded.Contains(value))
                throw new InvalidOperationException($"The scene '{value.Name}' isn't loaded.");
            var before = active;
            active = value;
            activeChanged.Raise((before, value));
        }
    }

    public LoadedScene? Find(string name) => loaded.Find(scene => scene.Name == name);

    /// <param name="parent">Where the scene's container looks for what it lacks.</param>
    /// <param name="bind">What is handed over to the scene.</param>
    public SceneLoad Load(string address, Container? parent = null, Action<Container>? bind = null, int priority = 100)
    {
        var order = new Order(new SceneLoad(address), parent, bind, priority);
        var index = waiting.FindIndex(other => other.Priority < priority);
        waiting.Insert(index < 0 ? waiting.Count : index, order);
        next ??= Streams.NextFrame().Subscribe(_ => LoadWaiting());
        return order.Load;
    }

    void LoadWaiting()
    {
        next = null;
        var orders = waiting.ToArray();
        waiting.Clear();
        foreach (var order in orders)
            Open(order);
    }

    void Open(in Order order)
    {
        var load = order.Load;
        var parent = order.Parent;
        var bind = order.Bind;
        SceneObject? root = null;
        try
        {
            var template =
                templates(load.Name) ?? throw new InvalidOperationException($"There is no scene '{load.Name}'.");
            template.Copy(
                stage,
                null,
                scene =>
                {
                    root = scene;
                    if (scene.Get<SceneContext>() is not { } context)
                        return;
                    if (context.IsHeldBack)
                        context.Keep(parent, bind);
                    else
                        context.Prepare(parent, bind);
                }
            );
            if (root!.Get<SceneContext>() is { IsRun: true } run)
                run.Container.Start();
        }
        catch (Exception error) when (!GameHost.IsStrict)
        {
            Log.Exception(error, $"The scene '{load.Name}' can't be loaded.");
            root?.Destroy();
            load.End(null, error.Message);
            return;
        }
        var loadedScene = new LoadedScene(load.Name, root);
        loaded.Add(loadedScene);
        Active ??= loadedScene;
        load.End(loadedScene, null);
    }

    public void Unload(LoadedScene scene)
    {
        if (!loaded.Remove(scene))
            return;
        if (active == scene)
            Active = loaded.LastOrDefault();
        scene.Root.Destroy();
    }

    /// <summary>Unloads all, the youngest first, and forgets what was still to come.</summary>
    public void Dispose()
    {
        next?.Dispose();
        next = null;
        waiting.Clear();
        while (loaded.Count > 0)
            Unload(loaded[^1]);
    }
}
