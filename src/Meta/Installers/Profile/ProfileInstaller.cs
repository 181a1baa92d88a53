using Engine.Injection;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Meta)]
public sealed class ProfileInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<PlayerStateProfileDataProvider>();
        Container.Single<HeroStatisticCardModelFactory>();
    }
}
