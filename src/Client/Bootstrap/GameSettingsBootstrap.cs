namespace Pexa.Client.Bootstrap;

public interface ICoreGameSettings
{
    /// <summary>Strength of camera shakes; 0 if the player has switched them off.</summary>
    float CurrentCameraShakeMultiplier { get; }
}

/// <summary>Scene object that gives the world of a match the player's settings.</summary>
public sealed class GameSettingsBootstrap : SceneBehaviour
{
    ICoreGameSettings? _settings;

    public float CameraShakeMultiplier => _settings?.CurrentCameraShakeMultiplier ?? 1;

    public void SetDependency(ICoreGameSettings settings) => _settings = settings;
}

/// <summary>Copies the player's settings into the world once.</summary>
[RunsIn(WorldKind.Client)]
[InGroup<PresentationGroup>]
public sealed class GameSettingsBootstrapSystem : SystemBase
{
    protected override void OnCreate() => Require<CameraShakeIntensityComponent>();

    protected override void OnUpdate()
    {
        Enabled = false;
        if (World.FindSceneObject<GameSettingsBootstrap>() is { } settings)
            World.Singleton<CameraShakeIntensityComponent>().Multiplier = settings.CameraShakeMultiplier;
    }
}
