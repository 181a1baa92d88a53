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
        if (!IsAvailable || UserInterface.Of(Stage.Picture).Focus.TakesKey)
            return;
        if (Pressed is { IsInteractable: true } button)
        {
            button.Object.Get<Bounce>()?.Kick();
            button.Click();
        }
        Tooltip?.ShowTooltip();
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
