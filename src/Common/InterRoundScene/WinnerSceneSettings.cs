/*
 * Gives the scene after the last round its settings type, and a component that carries the
 * repository in which they are found by theme.
 */
namespace Pexa.Client.WinnerScene;

/// <summary>Settings of the scene after the last round.</summary>
public sealed class WinnerSceneSettings : IInterRoundSceneSettings
{
    public Hash128 SceneHash { get; init; }
    public float NextStageDelay { get; init; }
}

public struct WinnerSceneSettingsRepositoryRef : IComponent, IInterRoundSceneSettingsRepositoryRef<WinnerSceneSettings>
{
    public InterRoundSceneSettingsRepository<WinnerSceneSettings> SettingsRepository { get; set; }
}
