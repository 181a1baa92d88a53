namespace Pexa.Meta.Installers;

/// <summary>Binds the dialogs that concern the whole game: errors, terms, updates and restarts.</summary>
[InstallIn(Contexts.Session, InstallStep.Services)]
public sealed class AppDialogsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<SimpleErrorNotifier>();
        Container.Single<DialogNetworkErrorNotifier>();
        Container.Single<BanErrorNotifier>();
        Container.Single<GameRestartScheduler>();
        Container.Single<PrivacyPolicy>();
        Container.Single<ApplicationDialogProvider>();
        Container.Single<CheckOnApplicationNewVersionModel>();
    }
}
