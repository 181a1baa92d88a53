namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The addresses of the current and the previous scene; empty if there was none. The scene loaders have constants for
/// them.
/// </summary>
public interface ISceneHistoryHolder
{
    string PrevScene { get; }
    string CurrentScene { get; }
    IReadOnlyReactiveProperty<string> CurrentSceneObservable { get; }
}

/// <summary>
/// Records each scene as soon as it starts, so that its own start-up code can ask which scene came before.
/// </summary>
public sealed class SceneHistoryHolder : ISceneHistoryHolder
{
    readonly ReactiveProperty<string> _currentScene = new("");

    public string PrevScene { get; private set; } = "";
    public string CurrentScene => _currentScene.Value;
    public IReadOnlyReactiveProperty<string> CurrentSceneObservable => _currentScene;

    internal void Enter(string sceneName)
    {
        PrevScene = CurrentScene;
        _currentScene.Value = sceneName;
    }
}
