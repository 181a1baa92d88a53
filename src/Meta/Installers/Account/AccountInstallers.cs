using Kestro.GamingService;
using Pexa.Meta.Platform.Accounts;

namespace Pexa.Meta.Installers;

/// <summary>Binds the player's account at the maker of the game, and the choice between several players.</summary>
[InstallIn(Contexts.Session, InstallStep.Services)]
sealed class QuorlIdInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<QuorlIdEventsProvider>();
        Container.Single<QuorlIdRefreshTokenStorage>();
        Container.Single<QuorlIdGameService>().As<GamingService, IQuorlIdGameService>();
        Container.Single<SystemBrowser>();
        Container.Single<WebViewQuorlIdLoginStrategy>();
        Container.Single<QuorlIdProvider>();
        Container.Single<UseCurrentOrChoosePlayerProvider>();
    }
}

[InstallIn(Contexts.Meta)]
sealed class LinkedAccountsInstaller : Installer
{
    public override void InstallBindings() => Container.Single<AccountProvider>();
}
