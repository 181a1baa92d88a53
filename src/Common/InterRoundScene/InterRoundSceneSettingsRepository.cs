namespace Pexa.Common.InterRoundScene;

/// <summary>Settings of a scene that is played between two rounds, or after the last.</summary>
public interface IInterRoundSceneSettings
{
    Hash128 SceneHash { get; }
}

/// <summary>Scene settings by theme.</summary>
public sealed class InterRoundSceneSettingsRepository<T>
    where T : IInterRoundSceneSettings
{
    /// <summary>Which of the settings serve a theme.</summary>
    public Dictionary<int, int> SettingsMap { get; init; } = [];
    public T[] Settings { get; init; } = [];

    /// <summary>The scene of a theme; an empty hash when it has none.</summary>
    public Hash128 GetSceneHash(int sceneId) =>
        SettingsMap.TryGetValue(sceneId, out var index) && (uint)index < (uint)Settings.Length
            ? Settings[index].SceneHash
            : default;
}

public interface IInterRoundSceneSettingsRepositoryRef<T>
    where T : IInterRoundSceneSettings
{
    InterRoundSceneSettingsRepository<T> SettingsRepository { get; set; }
}

public static class InterRoundSceneStateExtensions
{
    public static void Transition(this ref InterRoundSceneState state)
    {
        Engine.Hosting.Log.Info("[InterRoundSceneState] Start Transition...");
        state.CurrentPhase = InterRoundSceneState.Phase.Transition;
    }

    public static void Start(this ref InterRoundSceneState state)
    {
        Engine.Hosting.Log.Info("[InterRoundSceneState] Start...");
        state.CurrentPhase = InterRoundSceneState.Phase.Prepare;
    }

    /// <summary>However far the scene has come: what covers the screen for it must open again.</summary>
    public static void End(this ref InterRoundSceneState state)
    {
        Engine.Hosting.Log.Info("[InterRoundSceneState] End...");
        state.CurrentPhase = InterRoundSceneState.Phase.None;
    }
}
