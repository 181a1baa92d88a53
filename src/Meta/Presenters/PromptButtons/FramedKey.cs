namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Shows the picture of the key for going on at the control with the focus frame, since that is what the key clicks.
/// Meanwhile the buttons that have this key hide its picture.
/// </summary>
public sealed class FramedKey : PromptButtonBase
{
    /// <summary>
    /// Position of the picture, from the lower left corner of the control. Buttons show their own keys there as well.
    /// </summary>
    static readonly Vector2 Corner = new(10, 8);

    const float Gap = 4;

    readonly SerialDisposable _showing = new();
    readonly List<PromptButton> _others = [];
    float _otherKeyWidth;
    IPromptButtonPresentationModel? _model;
    SceneObject? _framed;

    public override string Key => nameof(UiKeyCommand.Continue);

    public override void HandleInput(InputDeviceType deviceType, Vector2? axis) { }

    protected override void CreateModel(InputDeviceType current)
    {
        _model = null;
        _framed = null;
        Picture!.SetBindingAndSetActive(null);
        _showing.Disposable = PromptButtonsProvider
            .GetDecorativeModel(this, current, black: true)
            .Subscribe(model => _model = model);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _showing.Disposable = null;
    }

    protected override void OnLateFrame(in FrameTime time)
    {
        var framed = UserInterface.Of(Stage.Picture).Focus.Framed;
        if (framed != _framed)
        {
            _framed = framed;
            _otherKeyWidth = framed == null ? 0 : WidthOfOtherKey(framed);
            Picture!.SetBindingAndSetActive(framed == null ? null : _model);
        }
        if (framed?.Get<RectTransform>() is { Canvas: { } canvas } rect)
            MovePictureTo(
                canvas.Root.ToScreen(
                    Vector2.Transform(rect.Rect.Min + Corner + new Vector2(_otherKeyWidth, 0), rect.Matrix)
                )
            );
    }

    /// <summary>
    /// Returns the room that another key's picture takes up in that corner, since some buttons have a key of their
    /// own.
    /// </summary>
    float WidthOfOtherKey(SceneObject framed)
    {
        _others.Clear();
        framed.FindAll(_others);
        var other = _others.Find(prompt => prompt.Picture is { IsRunning: true } && !prompt.GoesOn);
        return other?.Picture!.Object.Get<RectTransform>()!.Size.X + Gap ?? 0;
    }

    void MovePictureTo(Vector2 screen)
    {
        var picture = Picture!.Object.Get<RectTransform>()!;
        if (picture.Parent!.ScreenToLocal(screen, out var local))
            picture.LocalPosition = local;
    }
}
