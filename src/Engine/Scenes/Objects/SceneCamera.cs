using Engine.Hosting;
using Engine.Rendering;

namespace Engine.Scenes;

/// <summary>A camera that is part of a scene or view. It has the position and rotation of its object, and is used while
/// that is active.</summary>
public sealed class SceneCamera : SceneBehaviour
{
    RenderScene? shownIn;

    public Camera Camera { get; set; } = new();

    /// <summary>The names of the layers that the camera sees; empty for all visible ones.</summary>
    public string[] Layers { get; set; } = [];

    protected internal override void OnEnabled()
    {
        if (Layers.Length > 0)
            Camera.Layers = RenderLayers.Mask(Layers);
        Follow();
        shownIn = Stage.Picture;
        shownIn.Cameras.Add(Camera);
    }

    protected internal override void OnLateFrame(in FrameTime time) => Follow();

    protected internal override void OnDisabled() => shownIn?.Cameras.Remove(Camera);

    protected internal override void OnCopied() => Camera = Camera.Copy();

    void Follow()
    {
        Camera.Position = Object.World.Position;
        Camera.Rotation = Object.World.Rotation;
    }
}
