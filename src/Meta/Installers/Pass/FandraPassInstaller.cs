/*
 * Binds the pass dialogs, the season event popups and the update service for the menu, and
 * separately the services and model of the pass module.
 */
using Pexa.Meta.Presenters.Pass;

namespace Pexa.Meta.Installers;

[InstallIn(Contexts.Meta)]
public sealed class FandraPassInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<FandraPassDialogFactory>();
        Container.Single<FandraPassUpdateService>().Eager();
        Container.Single<SeasonEventPopupStatusProvider>();
        Container.Single<SeasonEventPopupProvider>();
        Container.Single<SeasonEventPopupTrigger>().Eager();
    }
}

[InstallModule(ModuleName.FandraPass)]
public sealed class FandraPassModuleInstaller : ModuleInstaller<FandraPassModulePresenter>
{
    public override void InstallBindings()
    {
        // The presenter type is only passed to the base class and isn't bound here, so this call
        // has to stay.
        base.InstallBindings();
        Container.Single<FandraPassServices>().AsSelf();
        Container.Single<FandraPassModuleModel>();
    }
}
