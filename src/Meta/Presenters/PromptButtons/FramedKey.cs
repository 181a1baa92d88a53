namespace Pexa.Meta.Presenters.Common;

/// <summary>Hangs the picture of the key for going on onto the control that wears the frame, since that is what the key presses. Meanwhile
/// the buttons with this key hide theirs.</summary>
public sealed class FramedKey : PromptButtonBase
{
    /// <summary>From the lower left corner of the control, as other keys have it.</summary>
    static readonly Vector2 Corner = new(10, 8);

    const float Gap = 4;

    readonly SerialDisposable _showing = new();
    readonly List<PromptButton> _others = [];
    float _aside;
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
            _aside = framed == null ? 0 : WidthOfOtherKey(framed);
            Picture!.SetBindingAndSetActive(framed == null ? null : _model);
        }
        if (framed?.Get<RectTransform>() is { Canvas: { } canvas } rect)
            Place(
                canvas.Root.ToScreen(Vector2.Transform(rect.Rect.Min + Corner + new Vector2(_aside, 0), rect.Matrix))
            );
    }

    /// <summary>Some buttons have a key of their own in that corner.</summary>
    float WidthOfOtherKey(SceneObject framed)
    {
        _others.Clear();
        framed.FindAll(_others);
        var other = _others.Find(prompt => prompt.Picture is { IsRunning: true } && !prompt.GoesOn);
        return other?.Picture!.Object.Get<RectTransform>()!.Size.X + Gap ?? 0;
    }

    void Place(Vector2 screen)
    {
        var picture = Picture!.Object.Get<RectTransform>()!;
        if (picture.Parent!.ScreenToLocal(screen, out var local))
            picture.LocalPosition = local;
    }
}
