using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Common;

/// <summary>The picture of a key, which follows the device in the player's hand and what is blocked. Without a key it
/// hides its object.</summary>
public abstract class PromptButtonBase : UIElementBase, IPromptButton
{
    readonly SerialDisposable _registerDisposable = new();

    public PromptButtonControl? Picture { get; set; }
    public abstract string Key { get; }
    public virtual BottomPanelHintInfo? BottomPanelHintInfo => null;
    protected IPromptButtonsProvider PromptButtonsProvider { get; private set; } = null!;
    protected IUIBlockerDataProvider BlockerDataProvider { get; private set; } = null!;
    protected bool Registered { get; set; }

    public void SetDependency(IPromptButtonsProvider promptButtonsProvider, IUIBlockerDataProvider blockerDataProvider)
    {
        PromptButtonsProvider = promptButtonsProvider;
        BlockerDataProvider = blockerDataProvider;
    }

    public abstract void HandleInput(InputDeviceType deviceType, Vector2? axis);

    public void UnregisterButton(bool hide)
    {
        if (hide)
            Picture?.Object.Active = false;
        if (Registered)
            PromptButtonsProvider.UnregisterButton(this);
        Registered = false;
    }

    protected abstract void CreateModel(InputDeviceType current);

    protected void TryRegisterButton()
    {
        var wasRunning = IsRunning;
        Object.Active = !Key.IsEmptyKeyCommand();
        // One that has only just been enabled has been here on its own.
        if (!wasRunning || !IsRunning)
            return;
        var device = PromptButtonsProvider.CurrentUIVisualType;
        _registerDisposable.Disposable = device
            .AsSignal()
            .Merge(BlockerDataProvider.CurrentItem.Skip(1).AsSignal().OnePerFrame())
            .Subscribe(_ => CreateModel(device.Value));
    }

    protected override void OnAwake() => Picture?.Object.Active = false;

    protected override void OnEnabled() => TryRegisterButton();

    protected override void OnDisabled()
    {
        base.OnDisabled();
        UnregisterButton(true);
        _registerDisposable.Disposable = null;
    }
}
