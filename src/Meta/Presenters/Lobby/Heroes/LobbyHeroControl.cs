namespace Pexa.Meta.Presenters.Lobby;

/// <summary>The spot of one hero in the lobby, and in a team the plate above the hero.</summary>
public sealed class LobbyHeroControl : BaseControl<ILobbyHeroPresentationModel>
{
    public TeamPlayerStatusControl Status { get; set; } = null!;

    /// <summary>Position of the hero in the renderer's world.</summary>
    public Vector3 HeroPosition { get; set; }
    public RectTransform Rect => Object.Get<RectTransform>()!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        Status.SetBindingAndSetActive(Model.TeamPlayerStatusModel);
}
