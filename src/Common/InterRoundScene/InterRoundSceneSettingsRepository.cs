namespace Pexa.Common.InterRoundScene;

/// <summary>Settings of a scene that is played between two rounds, or after the last round.</summary>
public interface IInterRoundSceneSettings
{
    Hash128 SceneHash { get; }
}

/// <summary>Scene settings by theme.</summary>
public sealed class InterRoundSceneSettingsRepository<T>
    where T : IInterRoundSceneSettings
{
    /// <summary>Index of the settings for each theme.</summary>
    public Dictionary<int, int> SettingsMap { get; init; } = [];
    public T[] Settings { get; init; } = [];

    /// <summary>Returns the scene for a theme, or an empty hash if there is none.</summary>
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

    /// <summary>Ends the scene in any phase, so that the screen is uncovered again.</summary>
    public static void End(this ref InterRoundSceneState state)
    {
        Engine.Hosting.Log.Info("[InterRoundSceneState] End...");
        state.CurrentPhase = InterRoundSceneState.Phase.None;
    }
}
