/*
 * Gathers the action's value in each late frame and gives it out per axis when the rig asks. A
 * read empties its sum, so a second read before the next late frame returns 0.
 */
using Engine.Cameras;
using Engine.Input;

namespace Pexa.Client.UI.InputSystemControls;

/// <summary>Turns the camera rig by an input action. Its values are summed up until the rig reads them.</summary>
public sealed class CameraRigInputCustomProvider : SceneBehaviour, IAxisInputProvider
{
    const int NUM_AXES = 2;
    const float Speed = 7 * 0.5f;

    InputAction?[]? _m_cachedActions;
    float _x,
        _y;

    public InputAction? XYAxis;

    protected override void OnLateFrame(in FrameTime time)
    {
        var value = XYAxis?.Value ?? Vector2.Zero;
        _x = _x + value.X;
        _y = _y + value.Y;
    }

    public float GetAxisValue(int axis, float delta) => Input(axis);

    public float GetValue(int axis) => Input(axis);

    /// <summary>
    /// Axis 0 is X and 1 is Y. Other axes must be stopped here, or they would use up the Y sum.
    /// Example: X values of 0.5 and 1.5 sum to 2, and the read returns 2 * 3.5 = 7.
    /// </summary>
    public float Input(int axis) =>
        axis == 2 || ResolveForPlayer(axis, XYAxis) == null
            ? 0
            : (axis == 0 ? GetMouseInputX() : GetMouseInputY()) * Speed;

    public float GetMouseInputX() => Take(ref _x);

    public float GetMouseInputY() => Take(ref _y);

    public InputAction? ResolveForPlayer(int axis, InputAction? actionRef)
    {
        if (axis is < 0 or >= NUM_AXES || actionRef == null)
            return null;
        if (_m_cachedActions is not { Length: NUM_AXES })
            _m_cachedActions = new InputAction?[NUM_AXES];
        ref var action = ref _m_cachedActions[axis];
        if (action?.Id != actionRef.Id)
            action = actionRef;
        // Done at each read, so an action that was disabled in the meantime is enabled again.
        action.Enable();
        return action;
    }

    static float Take(ref float sum)
    {
        var value = sum;
        sum = 0;
        return value;
    }
}
