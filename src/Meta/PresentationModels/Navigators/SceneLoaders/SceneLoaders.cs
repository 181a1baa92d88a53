using Engine.Scenes;
using Pexa.Utils.Pool;

namespace Pexa.Meta.PresentationModels;

/// <summary>Replaces the current scene by the loader's own. The data is bound in the new scene's container.</summary>
public interface ISceneLoader<in TData>
{
    /// <summary>The loader's scene; null while it is not loaded.</summary>
    LoadedScene? Scene { get; }
    void Load(TData data);
}

/// <summary>
/// Is notified before a scene is loaded, for example to switch the graphics quality. Implemented by services of the
/// session.
/// </summary>
public interface ISceneLoadListener<in TData>
{
    void OnSceneLoading(TData data);
}

public abstract class BaseSceneLoader<TData>(
    string sceneName,
    ContentSceneSwitcher switcher,
    IEnumerable<ISceneLoadListener<TData>> listeners
) : ISceneLoader<TData>
    where TData : class
{
    public LoadedScene? Scene => switcher.Current?.Name == sceneName ? switcher.Current : null;

    public virtual void Load(TData data)
    {
        foreach (var listener in listeners)
            listener.OnSceneLoading(data);
        switcher.Switch(sceneName, container => container.Given(data));
    }
}

public sealed class EnterPointSceneLoader(ContentSceneSwitcher switcher)
    : BaseSceneLoader<EnterPointSceneLoader.Data>(SceneName, switcher, [])
{
    public const string SceneName = "EnterPoint";

    public sealed record Data;
}

public sealed class MetaSceneLoader(
    ContentSceneSwitcher switcher,
    IEnumerable<ISceneLoadListener<MetaSceneLoader.Data>> listeners
) : BaseSceneLoader<MetaSceneLoader.Data>(SceneName, switcher, listeners)
{
    public const string SceneName = "Assets/Scenes/MetaScene.scene";

    public sealed record Data;
}

public sealed class CoreSceneLoader(
    ContentSceneSwitcher switcher,
    IEnumerable<ISceneLoadListener<CoreSceneLoader.Data>> listeners,
    IPreloaderProvider preloader
) : BaseSceneLoader<CoreSceneLoader.Data>(SceneName, switcher, listeners)
{
    public const string SceneName = "Assets/Scenes/StartupScene.scene";

    public override void Load(Data data)
    {
        GenericDisposablePool.ClearAll();
        if (data.ShowPreloader)
            preloader.ShowBasicPreloader();
        base.Load(data);
    }

    public sealed record Data(bool ShowPreloader);
}

public sealed class DebugMatchmakingSceneLoader(ContentSceneSwitcher switcher)
    : BaseSceneLoader<DebugMatchmakingSceneLoader.Data>(SceneName, switcher, [])
{
    public const string SceneName = "Assets/Scenes/Matchmaking.scene";

    public sealed record Data;
}
