using Engine.Hosting;
using Engine.Injection;
using Engine.Reactive;

namespace Engine.Scenes;

/// <summary>A loaded scene, which is everything below a root object.</summary>
public sealed record LoadedScene(string Name, SceneObject Root)
{
    public bool IsLoaded => !Root.IsDestroyed;
    public SceneContext? Context => Root.Get<SceneContext>();
}

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneLoad(string name)
{
    readonly ReactiveProperty<bool> done = new();

    public string Name => name;
    public LoadedScene? Scene { get; private set; }
    public string? Error { get; private set; }

    /// <summary>Whether loading has ended, successfully or not. Observers get the current value and the
    /// change.</summary>
    public IReadOnlyReactiveProperty<bool> Done => done;

    internal void End(LoadedScene? scene, string? error)
    {
        Scene = scene;
        Error = error;
        done.Value = true;
        done.Dispose();
    }
}

/// <summary>The scenes of a stage, which exist side by side. They are loaded at the start of a later frame, those with
/// the highest priority first.</summary>
/// <param name="templates">Finds the root object of a scene by its address. The object is then copied.</param>
public sealed class SceneCollection(SceneStage stage, Func<string, SceneObject?> templates) : IDisposable
{
    readonly record struct Request(SceneLoad Load, Container? Parent, Action<Container>? Bind, int Priority);

    readonly List<LoadedScene> loaded = [];
    readonly List<Request> waiting = [];
    IDisposable? next;
    LoadedScene? active;

    /// <summary>The loaded scenes, in the order of loading.</summary>
    public IReadOnlyList<LoadedScene> Loaded => loaded;

    /// <summary>The main scene. It is the first that was loaded, until another is set.</summary>
    public LoadedScene? Active
    {
        get => active;
        set
        {
            if (active == value)
                return;
            if (value != null && !loaded.Contains(value))
                throw new InvalidOperationException($"The scene '{value.Name}' isn't loaded.");
            active = value;
        }
    }

    public LoadedScene? Find(string name) => loaded.Find(scene => scene.Name == name);

    /// <param name="parent">The container that supplies what the scene's own container lacks.</param>
    /// <param name="bind">Adds bindings to the scene's container.</param>
    public SceneLoad Load(string address, Container? parent = null, Action<Container>? bind = null, int priority = 100)
    {
        var request = new Request(new SceneLoad(address), parent, bind, priority);
        var index = waiting.FindIndex(other => other.Priority < priority);
        waiting.Insert(index < 0 ? waiting.Count : index, request);
        next ??= Streams.NextFrame().Subscribe(_ => LoadWaiting());
        return request.Load;
    }

    void LoadWaiting()
    {
        next = null;
        var requests = waiting.ToArray();
        waiting.Clear();
        foreach (var request in requests)
            Open(request);
    }

    void Open(in Request request)
    {
        var load = request.Load;
        var parent = request.Parent;
        var bind = request.Bind;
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

    /// <summary>Unloads all scenes, the latest first, and cancels those that wait to be loaded.</summary>
    public void Dispose()
    {
        next?.Dispose();
        next = null;
        waiting.Clear();
        while (loaded.Count > 0)
            Unload(loaded[^1]);
    }
}
