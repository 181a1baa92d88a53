namespace Pexa.Meta.Presenters;

/// <summary>
/// Keeps the lobby's key for leaving the game alive while an arrow of the tutorial blocks the lobby. It must be on an
/// object that the block leaves open.
/// </summary>
public sealed class LeaveGameKey : UIElementBase
{
    IVirtualPromptButtonFactory _keys = null!;
    IMetaNavigator _navigator = null!;

    public void SetDependency(IVirtualPromptButtonFactory keys, IMetaNavigator navigator)
    {
        _keys = keys;
        _navigator = navigator;
    }

    /// <summary>Asks whether to leave the game when the key is pressed, while the holder is shown and not
    /// blocked.</summary>
    public static IDisposable Listen(IVirtualPromptButtonFactory keys, IMetaNavigator navigator, SceneObject holder) =>
        keys.Create(
                UiKeyCommand.Back,
                false,
                holder,
                new("exit", ShowBottomPanelHintType.Always),
                ClickSoundType.Common
            )
            .OnClick()
            .Subscribe(_ => navigator.TryExitGame());

    protected override void OnEnabled() => OnDisableDisposables.Add(Listen(_keys, _navigator, Object));
}
