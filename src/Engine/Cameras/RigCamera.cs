using System.Numerics;
using Engine.Scenes;
using Engine.Transforms;

namespace Engine.Cameras;

/// <summary>Decides from where something is filmed. It draws nothing itself: a <see cref="CameraBrain"/> steps the
/// active rig camera, and moves the output camera to where that wants it.</summary>
public abstract class RigCamera : SceneBehaviour
{
    CameraState state;

    public SceneObject? Follow,
        LookAt;

    /// <summary>When true, the camera stays where it is, and only turns.</summary>
    public bool StandsStill;

    /// <summary>Set only while the followed object falls out of the level: the height of the last ground that was below
    /// it. The camera stays above that height.</summary>
    public float? LostGroundHeight;

    /// <summary>Of all running cameras, the one with the highest priority is active.</summary>
    public int Priority;

    public ref readonly CameraState State => ref state;

    /// <summary>False after a cut, and before anything is followed. Then nothing may be smoothed, since the last step
    /// doesn't count.</summary>
    public bool PreviousStateIsValid { get; protected set; }

    /// <summary>Seconds that the camera has been stepped.</summary>
    public double Time { get; private set; }

    /// <summary>Moves the camera to a position. A camera that moves by itself continues from there.</summary>
    public abstract void ForceCameraPosition(Vector3 position, Quaternion rotation);

    /// <summary>Returns to the usual view: from behind an object that faces in this direction.</summary>
    public abstract void ViewFromBehind(Quaternion facing);

    internal void Step(in CameraLens lens, float delta)
    {
        Time += delta;
        state = new CameraState
        {
            Lens = lens,
            RawPosition = state.RawPosition,
            RawOrientation = state.RawOrientation == default ? Quaternion.Identity : state.RawOrientation,
            OrientationCorrection = Quaternion.Identity,
            ShotQuality = 1,
        };
        for (var stage = CameraStage.Body; stage <= CameraStage.Noise; stage++)
        {
            Compose(stage, ref state, delta);
            for (var i = 0; i < Object.Behaviours.Count; i++)
                (Object.Behaviours[i] as CameraExtension)?.AfterStage(this, stage, ref state, delta);
        }
        PreviousStateIsValid = Follow != null;
    }

    protected abstract void Compose(CameraStage stage, ref CameraState state, float delta);
}

/// <summary>Corrects the result of a rig camera on the same object.</summary>
public abstract class CameraExtension : SceneBehaviour
{
    /// <summary>Called after each stage, even while the extension is switched off.</summary>
    protected internal abstract void AfterStage(
        RigCamera camera,
        CameraStage stage,
        ref CameraState state,
        float delta
    );
}

/// <summary>Supplies the player's steering to a rig camera on the same object.</summary>
public interface IAxisInputProvider
{
    /// <summary>Returns the degrees to turn in this step. Axis 0 is to the right, 1 is up, and 2 is free for other
    /// uses.</summary>
    float GetAxisValue(int axis, float delta);
}
