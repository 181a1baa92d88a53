using Engine.Content;
using Engine.Scenes;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Replaces the current scene: the loading screen, the menus or a match. Only one of them is loaded at a time, beside
/// the session, which stays.
/// </summary>
/// <param name="session">The parent of the scenes' containers.</param>
public sealed class ContentSceneSwitcher(
    SceneCollection scenes,
    AssetCatalog assets,
    SceneHistoryHolder history,
    Container session
) : IDisposable
{
    IDisposable? _process;
    bool _isSwitching;

    public LoadedScene? Current { get; private set; }

    /// <summary>
    /// Replaces the current scene. It starts in the next frame, so that the scene that calls it isn't unloaded during
    /// the call.
    /// </summary>
    /// <param name="bind">Adds bindings to the new scene's container.</param>
    public void Switch(string sceneName, Action<Container> bind)
    {
        if (_isSwitching)
        {
            Log.Error("[SceneLoader] Trying to load scene twice.");
            return;
        }
        _isSwitching = true;
        Log.Info($"[SceneLoader] {sceneName} scene load process started");
        _process = Streams
            .NextFrame()
            .SelectMany(_ => UnloadCurrent())
            .SelectMany(_ => Load(sceneName, bind))
            .Subscribe(OnLoadEnded);
    }

    public void Dispose()
    {
        _process?.Dispose();
        if (Current != null)
            scenes.Unload(Current);
    }

    IObservable<Unit> UnloadCurrent()
    {
        if (Current != null)
        {
            Log.Info($"[SceneLoader] Unloading {Current.Name} scene");
            scenes.Unload(Current);
            Current = null;
        }
        Log.Info("[SceneLoader] Unloading unused assets before loading new scene");
        return assets.DropUnused();
    }

    IObservable<SceneLoad> Load(string sceneName, Action<Container> bind)
    {
        Log.Info($"[SceneLoader] Loading new scene {sceneName}");
        // From here on another switch is allowed, since a scene may request the next one while it starts.
        var load = scenes.Load(
            sceneName,
            session,
            container =>
            {
                _isSwitching = false;
                history.Enter(sceneName);
                bind(container);
            }
        );
        return load.Done.Where(isDone => isDone).Select(_ => load);
    }

    void OnLoadEnded(SceneLoad load)
    {
        if (load.Scene?.Context == null)
            _isSwitching = false;
        if (load.Scene == null)
        {
            Log.Warning($"[SceneLoader] \"{load.Name}\" scene loading failed with {load.Error ?? "UNKNOWN ERROR"}");
            return;
        }
        Log.Info($"[SceneLoader] \"{load.Name}\" scene loaded");
        Current = load.Scene;
        scenes.Active = load.Scene;
        Log.Info($"[SceneLoader] \"{load.Name}\" scene set as active");
    }
}
