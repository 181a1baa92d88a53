using Engine.Cameras;

namespace Pexa.Client.Camera;

/// <summary>Hides the heroes of the menus, which have a layer of their own, from the camera on this scene
/// object.</summary>
public sealed class DisableCharacterRendererFromCamera : SceneBehaviour
{
    protected override void OnStart()
    {
        var camera = Object.Get<CameraBrain>()?.OutputCamera ?? Object.Get<SceneCamera>()?.Camera;
        camera?.Layers &= ~(1u << MenuLayer.Index);
    }
}
