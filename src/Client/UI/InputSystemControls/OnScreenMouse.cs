using System.Globalization;
using System.Text.RegularExpressions;
using Engine.Input;
using Engine.UI;

namespace Pexa.Client.UI.InputSystemControls;

/// <summary>Touch area that turns the camera: sends to its control how far a finger was dragged in each
/// frame.</summary>
public sealed partial class OnScreenMouse : OnScreenControl, IPointerDown, IDrag, IEndDrag, IPointerUp
{
    const float AlmostZero = 1e-10f;

    bool _isTouching,
        _wantsSensitivity;
    Vector2 _delta,
        _position,
        _prevPosition;
    Vector2 _touchSensitivity = Vector2.One;
    PexaInputControls? _controls;

    public void SetDependency(PexaInputControls controls) => _controls = controls;

    public void OnPointerDown(PointerData pointer) => _isTouching = true;

    public void OnDrag(PointerData pointer)
    {
        _delta += pointer.Delta;
        _position = pointer.Position;
    }

    public void OnPointerUp(PointerData pointer) => Release();

    public void OnEndDrag(PointerData pointer) => Release();

    protected override void OnEnabled() => _wantsSensitivity = true;

    protected override void OnFrame(in FrameTime time)
    {
        if (!_isTouching)
            return;
        if (Vector2.DistanceSquared(_position, _prevPosition) < AlmostZero)
        {
            SendValueToControl(Vector2.Zero);
            return;
        }
        _delta *= _touchSensitivity;
        SendValueToControl(_delta);
        _delta = Vector2.Zero;
        _prevPosition = _position;
    }

    /// <summary>Reads the sensitivity after the area was enabled, since the settings may have changed.</summary>
    protected override void OnLateFrame(in FrameTime time)
    {
        if (!_wantsSensitivity)
            return;
        _wantsSensitivity = false;
        if (_controls != null)
            _touchSensitivity = GetTouchSensitivity(_controls.Mobile.FreeLook);
    }

    /// <summary>Releases the control. A hidden area isn't told when the finger is lifted, and would keep the control at
    /// zero.</summary>
    protected override void OnDisabled()
    {
        Release();
        _delta = Vector2.Zero;
    }

    void Release()
    {
        SendValueToControl(Vector2.Zero);
        _isTouching = false;
    }

    /// <summary>Reads the sensitivity from the processors of the action's first binding, such as
    /// "Scale(factor=3)".</summary>
    public static Vector2 GetTouchSensitivity(InputAction action)
    {
        var values = Parentheses().Match(action.Bindings[0].EffectiveProcessors).Groups[1].Value;
        return new Vector2(float.Parse(values.Split('=')[1], CultureInfo.InvariantCulture));
    }

    [GeneratedRegex(@"\((.*?)\)")]
    private static partial Regex Parentheses();
}
