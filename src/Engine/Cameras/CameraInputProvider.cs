using Engine.Input;
using Engine.Scenes;

namespace Engine.Cameras;

/// <summary>Lets a two-dimensional input action turn the rig camera on the same object. A mouse turns it by the
/// distance that it was moved; a stick turns it for as long as it is held.</summary>
public sealed class CameraInputProvider : SceneBehaviour, IAxisInputProvider
{
    /// <summary>Degrees per second when a stick is pushed fully.</summary>
    public float StickSpeed = 28;

    /// <summary>Degrees for each unit that a finger moves on the screen.</summary>
    public float DragAngle = 0.1f;

    public InputAction? XYAxis;

    public float GetAxisValue(int axis, float delta)
    {
        if (XYAxis == null || axis > 1)
            return 0;
        var value = XYAxis.Read(out var source);
        return (axis == 0 ? value.X : value.Y)
            * source switch
            {
                null => 0,
                { IsMovement: true } => 1,
                { IsOnScreen: true } => DragAngle,
                _ => StickSpeed * delta,
            };
    }
}
