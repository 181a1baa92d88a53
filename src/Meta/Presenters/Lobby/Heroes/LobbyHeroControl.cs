namespace Pexa.Meta.Presenters.Lobby;

/// <summary>The stand of one hero, and in a team the plate above him.</summary>
public sealed class LobbyHeroControl : BaseControl<ILobbyHeroPresentationModel>
{
    public TeamPlayerStatusControl Status { get; set; } = null!;

    /// <summary>Where in the renderer's world a hero stands on this stand.</summary>
    public Vector3 HeroPosition { get; set; }
    public RectTransform Rect => Object.Get<RectTransform>()!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        Status.SetBindingAndSetActive(Model.TeamPlayerStatusModel);
}
