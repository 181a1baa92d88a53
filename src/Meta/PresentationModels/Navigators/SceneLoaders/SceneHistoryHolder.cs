namespace Pexa.Meta.PresentationModels;

/// <summary>Scenes by their addresses, which their loaders name. Empty before there was one.</summary>
public interface ISceneHistoryHolder
{
    string PrevScene { get; }
    string CurrentScene { get; }
    IReadOnlyReactiveProperty<string> CurrentSceneObservable { get; }
}

/// <summary>A new scene counts from the moment it starts, so that it can ask where the player came from.</summary>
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
