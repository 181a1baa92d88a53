using Engine.Input;
using Engine.Scenes;

namespace Engine.Cameras;

/// <summary>Lets a two-dimensional action turn the rig camera on the same object. What tells a movement, as a mouse
/// does, turns by that; a stick turns for as long as it is held.</summary>
public sealed class CameraInputProvider : SceneBehaviour, IAxisInputProvider
{
    /// <summary>Degrees a second for each unit of a stick.</summary>
    public float StickSpeed = 28;

    /// <summary>Degrees for each unit that a finger is moved on the screen.</summary>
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
