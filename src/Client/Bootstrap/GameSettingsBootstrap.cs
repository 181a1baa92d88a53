namespace Pexa.Client.Bootstrap;

public interface ICoreGameSettings
{
    /// <summary>0 while the player wants no shaking.</summary>
    float CurrentCameraShakeMultiplier { get; }
}

/// <summary>In the scene of a match: the player's settings that its world needs.</summary>
public sealed class GameSettingsBootstrap : SceneBehaviour
{
    ICoreGameSettings? _settings;

    public float CameraShakeMultiplier => _settings?.CurrentCameraShakeMultiplier ?? 1;

    public void SetDependency(ICoreGameSettings settings) => _settings = settings;
}

/// <summary>Copies them into the world, once.</summary>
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
