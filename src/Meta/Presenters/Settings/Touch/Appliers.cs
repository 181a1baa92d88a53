namespace Pexa.Meta.Presenters.Settings;

/// <summary>
/// Applies the player's settings to one touch control each time it is shown: position, size and opacity.
/// </summary>
public sealed class ButtonSettingsApplier : SceneBehaviour
{
    IMobileGameSettings _settings = null!;

    public CoreUiControlType Key { get; set; }

    /// <summary>Rect that is scaled. To move the control, the rect of this object is used instead.</summary>
    public RectTransform Body { get; set; } = null!;

    /// <summary>Group whose opacity is set.</summary>
    public CanvasGroup Face { get; set; } = null!;
    public RectTransform PositionRectTransform => Object.GetOrAdd<RectTransform>();

    public void SetDependency(IMobileGameSettings settings) => _settings = settings;

    public void UpdateTransform(TransformTable transforms)
    {
        SetScale(transforms[Key].Scale);
        SetPosition(transforms[Key].Position);
    }

    public void UpdateOpacity(OpacityTable opacity) => Face.Alpha = opacity[Key];

    public void SetScale(float scale) => Body.Scale = new Vector3(scale, scale, 1);

    /// <summary>Moves the control. A position that was set on a wider screen is limited to this one.</summary>
    public void SetPosition(Vector2 position)
    {
        var rect = PositionRectTransform;
        var screen = rect.Parent!.Size;
        var corner = rect.AnchorMin * screen;
        rect.AnchoredPosition = Vector2.Clamp(position, -corner, screen - corner);
    }

    protected override void OnEnabled()
    {
        UpdateTransform(_settings.ControlsTransform);
        UpdateOpacity(_settings.ControlsOpacity);
    }
}

/// <summary>
/// Applies the setting that makes a button either a plain one, or one that can be dragged like a stick.
/// </summary>
public sealed class ButtonJoystickModeApplier : SceneBehaviour
{
    IMobileGameSettings _settings = null!;
    float _handleRangeCached;

    public Joystick? Joystick { get; set; }
    public SceneObject? Blocker { get; set; }

    public void SetDependency(IMobileGameSettings settings) => _settings = settings;

    public void ApplyMode(ButtonControlMode mode)
    {
        Blocker?.Active = mode == ButtonControlMode.Static;
        Joystick?.HandleRange = mode == ButtonControlMode.Static ? 0 : _handleRangeCached;
    }

    protected override void OnStart()
    {
        if (Joystick == null)
            return;
        _handleRangeCached = Joystick.HandleRange;
        _settings.ButtonControlModeObservable.Subscribe(ApplyMode).EndWith(this);
    }
}

/// <summary>
/// Applies the setting that either keeps the stick in its position, or lets it appear under the finger.
/// </summary>
public sealed class MoveJoystickModeApplier : SceneBehaviour
{
    IMobileGameSettings _settings = null!;

    public FloatingJoystick? FloatingJoystick { get; set; }

    public void SetDependency(IMobileGameSettings settings) => _settings = settings;

    public void ApplyMode(JoystickMode mode) => FloatingJoystick?.IsStatic = mode == JoystickMode.Static;

    protected override void OnStart()
    {
        if (FloatingJoystick != null)
            _settings.JoystickModeObservable.Subscribe(ApplyMode).EndWith(this);
    }
}
