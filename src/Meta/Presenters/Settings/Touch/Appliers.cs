namespace Pexa.Meta.Presenters.Settings;

/// <summary>Puts one touch control where the player wants it, as large and as faint, each time that it is shown.</summary>
public sealed class ButtonSettingsApplier : SceneBehaviour
{
    IMobileGameSettings _settings = null!;

    public CoreUiControlType Key { get; set; }

    /// <summary>What is scaled, and what is faded. Its own object is what is moved.</summary>
    public RectTransform Body { get; set; } = null!;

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

    /// <summary>One that was placed on a wider screen stays within reach.</summary>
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

/// <summary>Lets a held button be dragged, or makes it a plain one.</summary>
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

/// <summary>Pins the stick on its object, or lets it come to the finger.</summary>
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
