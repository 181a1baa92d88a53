using Engine.Cameras;

namespace Pexa.Client.Camera;

/// <summary>Keeps the menus' heroes, who have a layer of their own, out of the picture of the camera on this object.</summary>
public sealed class DisableCharacterRendererFromCamera : SceneBehaviour
{
    protected override void OnStart()
    {
        var camera = Object.Get<CameraBrain>()?.OutputCamera ?? Object.Get<SceneCamera>()?.Camera;
        camera?.Layers &= ~(1u << MenuLayer.Index);
    }
}
