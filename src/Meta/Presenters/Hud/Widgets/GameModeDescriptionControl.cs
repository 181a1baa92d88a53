/*
 * Two small labels that copy their model into the view once per binding. Neither subscribes to
 * anything, so a changed text or name shows only when the control is bound again.
 */
namespace Pexa.Meta.Presenters.Hud;

public sealed class GameModeDescriptionControl : BaseControl<IGameModeDescriptionPresentationModel>
{
    public LabelControl Title { get; set; } = null!;
    public LabelControl Description { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Title.SetBinding(Model.GameModeName);
        Description.SetBinding(Model.GameModeDescription);
    }
}

public sealed class PlayerNameLabelControl : BaseControl<PlayerNameLabelModel>
{
    public LabelControl PlayerName { get; set; } = null!;
    public SceneObject LocalPlayerMark { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Name and mark are set together, so a reused label keeps nothing of the player it showed
        // before.
        PlayerName.SetText(Model.Name);
        LocalPlayerMark.Active = Model.IsLocalPlayer;
    }
}
