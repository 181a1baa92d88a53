using Engine.Rendering;
using Engine.Scenes;

namespace Engine.Cameras;

/// <summary>Puts the output camera where the live rig camera wants it. It does nothing on its own: whoever moves what
/// is filmed calls <see cref="Step"/> once a frame, after that.</summary>
public sealed class CameraBrain : SceneBehaviour
{
    float fieldOfView = 60;

    public Camera OutputCamera = new();
    public List<RigCamera> Cameras = [];
    public float Aspect = 16f / 9;

    /// <summary>Of the output camera. The live rig camera may widen it for a while.</summary>
    public float FieldOfView
    {
        get => fieldOfView;
        set => OutputCamera.FieldOfView = fieldOfView = value;
    }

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
