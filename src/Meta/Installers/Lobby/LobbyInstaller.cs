namespace Pexa.Meta.Installers;

/// <summary>Binds services of the lobby that also run while another screen is open.</summary>
[InstallIn(Contexts.Meta)]
public sealed class LobbyInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<TeamDialogsFactory>();
        Container.Single<TeamUpdateService>().Eager();
        Container.Single<ArcadeModeInfoProvider>();
        Container.Single<PlayerSetupFactory>().AsSelf();
        Container.Single<LeaveFeedbackService>();
        Container.Single<QuestsWidgetModel>();
    }
}
