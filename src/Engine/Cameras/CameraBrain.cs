using Engine.Rendering;
using Engine.Scenes;

namespace Engine.Cameras;

/// <summary>Moves the output camera to where the active rig camera wants it. Whoever moves what is filmed calls
/// <see cref="Step"/> after that, once per frame.</summary>
public sealed class CameraBrain : SceneBehaviour
{
    float fieldOfView = 60;

    public Camera OutputCamera = new();
    public List<RigCamera> Cameras = [];
    public float Aspect = 16f / 9;

    /// <summary>Vertical angle of the output camera in degrees. The active rig camera may widen it for a
    /// while.</summary>
    public float FieldOfView
    {
        get => fieldOfView;
        set => OutputCamera.FieldOfView = fieldOfView = value;
    }

    /// <summary>The active rig camera: the running one with the highest priority.</summary>
    public RigCamera? Live
    {
        get
        {
            RigCamera? best = null;
            foreach (var camera in Cameras)
                if (camera.IsRunning && (best == null || camera.Priority > best.Priority))
                    best = camera;
            return best;
        }
    }

    public void Step(float delta)
    {
        if (Live is not { } live)
            return;
        var flat = OutputCamera.OrthographicSize;
        live.Step(
            new CameraLens
            {
                FieldOfView = fieldOfView,
                OrthographicSize = flat,
                Aspect = Aspect,
            },
            delta
        );
        ref readonly var state = ref live.State;
        OutputCamera.Position = state.CorrectedPosition;
        OutputCamera.Rotation = state.CorrectedOrientation;
        OutputCamera.FieldOfView = state.Lens.FieldOfView;
        Object.Local.Position = OutputCamera.Position;
        Object.Local.Rotation = OutputCamera.Rotation;
    }

    protected internal override void OnAwake() => Stage.Picture.Cameras.Add(OutputCamera);

    protected internal override void OnDestroyed() => Stage.Picture.Cameras.Remove(OutputCamera);
}
