using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Lets a key click a button or open a tooltip. If several prompts on the screen have the same key, it belongs to the
/// newest.
/// </summary>
public sealed class PromptButton : PromptButtonBase
{
    BottomPanelHintInfo? _bottomPanelHint;

    public UiKeyCommand Command { get; set; }

    /// <summary>
    /// Button that the key clicks. If neither this nor <see cref="Tooltip"/> is set, it is the nearest button above.
    /// </summary>
    public Button? Target { get; set; }
    public PexaTooltipTrigger? Tooltip { get; set; }
    public bool WithRepeat { get; set; }
    public bool ShowWhenKeyboard { get; set; }
    public override string Key => Command.ToString();
    public override BottomPanelHintInfo? BottomPanelHintInfo => _bottomPanelHint;

    /// <summary>Whether this is one of the keys that also click the control with the focus frame.</summary>
    public bool GoesOn => Command is UiKeyCommand.Continue or UiKeyCommand.Confirm;

    Button? Pressed => Target ?? (Tooltip == null ? Object.FindAbove<Button>() : null);
    bool IsAvailable =>
        Object.IsActiveInStage
        && BlockerDataProvider.IsButtonClickAllowed(Pressed)
        && BlockerDataProvider.IsSceneObjectNotBlocked(Tooltip?.Object);

    public void SetAliasAndRegisterButton(UiKeyCommand newAlias, BottomPanelHintInfo? hintInfo = null)
    {
        _bottomPanelHint = hintInfo;
        UnregisterButton(false);
        Command = newAlias;
        TryRegisterButton();
    }

    public void HandleClickContext() => HandleInput(InputDeviceType.KeyboardMouse, null);

    public override void HandleInput(InputDeviceType deviceType, Vector2? axis)
    {
        if (!IsAvailable)
            return;
        if (Pressed is { IsInteractable: true } button)
        {
            button.Object.Get<Bounce>()?.Kick();
            button.Object.Get<ButtonBounceAnimator>()?.Kick();
            button.Click();
        }
        Tooltip?.ShowTooltip();
    }

    /// <summary>
    /// Hides the picture of a key for going on while a control has the focus frame. Then the key clicks that control,
    /// and its picture is shown there.
    /// </summary>
    protected override void OnFrame(in FrameTime time)
    {
        if (Picture == null || !GoesOn)
            return;
        var hasFrame = UserInterface.Of(Stage.Picture).Focus.Framed != null;
        Picture.Object.GetOrAdd<CanvasGroup>().Alpha = hasFrame ? 0 : 1;
    }

    protected override void CreateModel(InputDeviceType current)
    {
        UnregisterButton(hide: !IsAvailable);
        if (!IsAvailable)
            return;
        if (Picture == null)
        {
            Registered = PromptButtonsProvider.TryRegisterButton(this, WithRepeat);
            return;
        }
        Registered = PromptButtonsProvider.TryRegisterButton(this, out var model, WithRepeat);
        Picture.SetBindingAndSetActive(ShowWhenKeyboard || current != InputDeviceType.KeyboardMouse ? model : null);
    }
}
