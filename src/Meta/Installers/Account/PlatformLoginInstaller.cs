using Kestro.GamingService;
using Kestro.Networking.Proto;
using Kestro.Utils;
using Pexa.Meta.Platform.Accounts;
using Pexa.Platform.Outside;
using Quorl;

namespace Pexa.Meta.Installers;

/// <summary>Binds the platform's own login service. A desktop has none, so it gets the stand-in.</summary>
[InstallIn(Contexts.Session, InstallStep.Services)]
sealed class PlatformLoginInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<TestPlatformLogin>();
        Container.Single(MakeService).AsInterfaces();
    }

    static SecondaryGameService MakeService(Container services)
    {
        var data = new PexaGamingServiceDataHolder(services.Get<PlayerPrefsBase>(), "gpg");
        var login = new GooglePlayGS(data, services.Get<IApplicationEventsHolder>(), services.Get<IPlatformLogin>());
        return new SecondaryGameService(login, AuthType.GooglePlayV2, services.Get<GamingSettingsInfo>());
    }
}
