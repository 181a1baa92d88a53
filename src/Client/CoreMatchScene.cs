using Engine.Cameras;
using Engine.Scenes;
using Pexa.Client.Audio;
using Pexa.Client.Camera;
using Pexa.Client.Input;
using Pexa.Common;

namespace Pexa.Client;

/// <summary>Sets up the scene objects that the client's systems look for when the world of a match is made.</summary>
public static class CoreMatchScene
{
    public static void Build(SceneStage stage, PexaInputControls controls)
    {
        var filmed = stage.Create("CameraRig");
        var rig = filmed.Add<OrbitCamera>();
        var input = filmed.Add<CameraInputProvider>();
        var collider = filmed.Add<EcsCameraRigCollider>();
        collider.m_CollideAgainst = EngineConstants.Physics.Default | EngineConstants.Physics.Floor;
        (collider.m_CameraRadius, collider.m_MinimumDistanceFromTarget) = (0.25f, 0.4f);
        (collider.m_SmoothingTime, collider.m_Damping) = (0.25f, 0.6f);

        var camera = stage.Create("MainCamera");
        var cameras = camera.Add<CamerasList>();
        cameras.Set(camera.Add<CameraBrain>(), camera.Add<PexaStudioListener>(), rig);

        cameras.Brain.Enabled = false;

        var match = stage.Create("Match");
        match.Add<InputSettingsReceiver>().SetDependency(controls, input);
        match.Add<CustomizationSelectedSlotContainer>();
        UseMatchControls(controls);
    }

    static void UseMatchControls(PexaInputControls controls)
    {
        controls.Movement.Enable();
        controls.UI.Enable();
        controls.Inventory.Enable();
        controls.Combat.Enable();
        controls.Debug.Enable();
        controls.Spectator.Enable();
    }
}
