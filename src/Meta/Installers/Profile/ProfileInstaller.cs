/*
 * Binds the profile's data provider and hero card factory for the whole menu, and the profile
 * model in the installer of its module, next to what the base class binds.
 */
using Pexa.Meta.Presenters.Profile;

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

[InstallModule(ModuleName.Profile)]
public sealed class ProfileModuleInstaller : ModuleInstaller<ProfileModulePresenter>
{
    public override void InstallBindings()
    {
        base.InstallBindings();
        Container.Single<ProfileModuleModel>();
    }
}
