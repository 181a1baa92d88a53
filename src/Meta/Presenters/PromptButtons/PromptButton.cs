using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Common;

/// <summary>Lets a key press a button, or open a tooltip. The newest on the screen has the key.</summary>
public sealed class PromptButton : PromptButtonBase
{
    BottomPanelHintInfo? _bottomPanelHint;

    public UiKeyCommand Command { get; set; }

    /// <summary>Without this and a tooltip, the nearest button above.</summary>
    public Button? Target { get; set; }
    public PexaTooltipTrigger? Tooltip { get; set; }
    public bool WithRepeat { get; set; }
    public bool ShowWhenKeyboard { get; set; }
    public override string Key => Command.ToString();
    public override BottomPanelHintInfo? BottomPanelHintInfo => _bottomPanelHint;

    /// <summary>It has one of the keys that also press what wears the frame.</summary>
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

    /// <summary>While a control wears the frame, the keys for going on press that one, and their picture hangs there.</summary>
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
