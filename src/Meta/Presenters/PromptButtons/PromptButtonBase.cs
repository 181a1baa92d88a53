using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Base of prompts, which show the picture of a key. The picture depends on the device that the player uses and on
/// what is blocked. Without a key the prompt hides its object.
/// </summary>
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
        // If the object has only just become active, OnEnabled has called this method already.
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
