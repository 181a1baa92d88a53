/*
 * Fills the container of the lobby screen with its presenter and models.
 */
using Pexa.Meta.Models.Social;
using Pexa.Meta.Presenters.Lobby;

namespace Pexa.Meta.Installers;

/// <summary>
/// ModuleFactory finds the class by this attribute, whose context defaults to Meta.
/// </summary>
[InstallModule(ModuleName.Lobby)]
public sealed class LobbyModuleInstaller : ModuleInstaller<LobbyModulePresenter>
{
    public override void InstallBindings()
    {
        // Binds LobbyModulePresenter; without this call the screen has no presenter.
        base.InstallBindings();
        Container.Single<ModeButtonPresentationModel>();
        Container.Single<PlayGamePresentationModel>();
        Container.Single<JoinCodeWindowProvider>();
        Container.Single<LobbyHeroModelFactory>();
        Container.Single<ActivityBanners>().AsSelf();
        Container.Single<SocialPanelModel>().With(SocialPlacement.LOBBY_SOCIALS);
        // Eager models start without being requested.
        Container.Single<LobbyPatchNoteModel>().Eager();
        Container.Single<LobbyDiscordModel>().Eager();
    }
}
