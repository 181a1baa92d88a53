namespace Pexa.Meta.Presenters.Settings;

// Editing without a pointer: the tab keys select a control, and the key for going on picks it up and puts it down.
// The direction keys move a control that is held; otherwise they work the sliders.
public sealed partial class CustomizeFightButtonsControl
{
    /// <summary>Distance in points that a held control moves with each repeat of a key.</summary>
    const float KeyStep = 16;

    IVirtualPromptButtonFactory _prompts = null!;
    DraggableUIElementControl? _held;

    public Button Previous { get; set; } = null!;
    public Button Next { get; set; } = null!;

    [Inject]
    public void SetPrompts(IVirtualPromptButtonFactory prompts) => _prompts = prompts;

    void BindKeys(CompositeDisposable bindings)
    {
        _held = null;
        var move = new BottomPanelHintInfo("touch_editor_move", ShowBottomPanelHintType.OnlyGamepad);
        var grab = _prompts.Create(UiKeyCommand.Continue, repeatOnHold: false, Object, move, ClickSoundType.Common);
        var stick = _prompts.Create(UiKeyCommand.LeftStickAxis, repeatOnHold: true, Object);
        bindings.Add(grab.OnClick().Subscribe(_ => GrabOrDrop()));
        bindings.Add(stick.OnClick().Subscribe(Steer));
        bindings.Add(Previous.Clicked.Subscribe(_ => StepSelection(-1)));
        bindings.Add(Next.Clicked.Subscribe(_ => StepSelection(1)));
    }

    void StepSelection(int step)
    {
        var index = Array.IndexOf(EditControls, _selected) + step + EditControls.Length;
        SelectUIElement(EditControls[index % EditControls.Length]);
    }

    void GrabOrDrop()
    {
        if (_held != null)
        {
            Drop();
            return;
        }
        Highlight(null);
        _held = _selected.DragHandler;
        _held.PickUp();
    }

    void Drop()
    {
        _held?.PutDown();
        _held = null;
    }

    void Steer(Vector2 direction)
    {
        if (_held != null)
            _held.MoveBy(direction * KeyStep);
        else if (MathF.Abs(direction.Y) > MathF.Abs(direction.X))
            Highlight(direction.Y > 0 ? _size : _opacity);
    }

    void Highlight(SliderControlModel? slider)
    {
        _size.HighlightModel.Deselect();
        _opacity.HighlightModel.Deselect();
        slider?.HighlightModel.Select();
    }
}
