namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows the picture of a key that is used in matches, but doesn't react to the key.</summary>
public sealed class DecorativePromptButton : PromptButtonBase
{
    readonly SerialDisposable _disposable = new();
    IInputDeviceDetector _detector = null!;

    public NonFunctionalUiKeyCommand Command { get; set; }
    public bool Black { get; set; }

    /// <summary>Device whose key is shown; if null, the device that the player is using.</summary>
    public InputDeviceType? OverrideDevice { get; set; }
    public bool ShowWhenKeyboard { get; set; } = true;
    public override string Key => Command.ToString();

    public void SetDependency(IInputDeviceDetector detector) => _detector = detector;

    public override void HandleInput(InputDeviceType deviceType, Vector2? axis) { }

    protected override void CreateModel(InputDeviceType current)
    {
        _disposable.Disposable = null;
        if (current == InputDeviceType.KeyboardMouse && !ShowWhenKeyboard)
            Picture?.SetBindingAndSetActive(null);
        else
            _disposable.Disposable = PromptButtonsProvider
                .GetDecorativeModel(this, OverrideDevice ?? _detector.CurrentDeviceType.Value, Black)
                .Subscribe(model => Picture?.SetBindingAndSetActive(model));
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _disposable.Disposable = null;
    }
}
