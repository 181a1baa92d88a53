namespace Pexa.Meta.Presenters.Common;

/// <summary>Asks whether to leave the game, above the box that the player can't get past.</summary>
public sealed class LeaveGameButtonPresenter : UIElementBase
{
    IApplicationDialogProvider? _dialogs;

    public Button Button { get; set; } = null!;

    public void SetDependency(IApplicationDialogProvider? dialogs = null) => _dialogs = dialogs;

    protected override void OnEnabled()
    {
        if (_dialogs == null)
            Object.Active = false;
        else
            OnDisableDisposables.Add(
                Button.Clicked.Subscribe(_ => _dialogs.ShowExitGamePopup(DialogsQueuePriority.Outside))
            );
    }
}
