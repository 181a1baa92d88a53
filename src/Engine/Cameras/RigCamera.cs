using System.Numerics;
using Engine.Scenes;
using Engine.Transforms;

namespace Engine.Cameras;

/// <summary>A way to film something. It draws nothing itself: a <see cref="CameraBrain"/> steps the live one and puts
/// the output camera where that one wants it.</summary>
public abstract class RigCamera : SceneBehaviour
{
    CameraState state;

    public SceneObject? Follow,
        LookAt;

    /// <summary>Stays where it is and only turns.</summary>
    public bool StandsStill;

    /// <summary>Set while whoever is followed flies where no ground is: the height of the last ground. The camera stays behind above
    /// it.</summary>
    public float? Brink;

    /// <summary>The camera with the highest one is live.</summary>
    public int Priority;

    public ref readonly CameraState State => ref state;

    /// <summary>False after a cut: nothing may be smoothed from the step before.</summary>
    public bool PreviousStateIsValid { get; protected set; }

    /// <summary>Time that the rig has run, in seconds.</summary>
    public double Time { get; private set; }

    /// <summary>Wants the camera at a place from here on; a camera that moves on its own starts from there.</summary>
    public abstract void ForceCameraPosition(Vector3 position, Quaternion rotation);

    /// <summary>Looks the way that something at this place looks, from behind it.</summary>
    public virtual void GoBehind(in LocalTransform place) =>
        ForceCameraPosition(place.Position - place.Forward + place.Up, Quaternion.Identity);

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
        PreviousStateIsValid = true;
    }

    protected abstract void Compose(CameraStage stage, ref CameraState state, float delta);
}

/// <summary>Corrects what a rig camera on the same object works out.</summary>
public abstract class CameraExtension : SceneBehaviour
{
    /// <summary>Called after each stage, also while the extension is switched off.</summary>
    protected internal abstract void AfterStage(
        RigCamera camera,
        CameraStage stage,
        ref CameraState state,
        float delta
    );
}

/// <summary>Turns a rig camera on the same object by hand.</summary>
public interface IAxisInputProvider
{
    /// <summary>Degrees to turn in this step: axis 0 to the right, 1 up, 2 is free.</summary>
    float GetAxisValue(int axis, float delta);
}
