/*
 * Binds the gacha's ad reward service for the whole menu context, and the dialog data factory and
 * model only with the gacha module, after its base bindings.
 */
using Pexa.Meta.Presenters.Modules.Gacha;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Meta)]
public sealed class GachaInstaller : Installer
{
    public override void InstallBindings() => Container.Single<GachaAdsRewardService>();
}

[InstallModule(ModuleName.Gacha)]
sealed class GachaModuleInstaller : ModuleInstaller<GachaModulePresenter>
{
    public override void InstallBindings()
    {
        base.InstallBindings();
        Container.Single<GachaDetailsDialogDataFactory>();
        Container.Single<GachaModuleModel>();
    }
}
