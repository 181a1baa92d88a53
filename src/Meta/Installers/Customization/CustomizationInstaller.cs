/*
 * Registers the models behind the customization screen and, apart from them, the window factories
 * for heroes. The first installer runs for the customization module and adds its bindings to those
 * of its base class. The second runs in the menu and match contexts, so its three factories can be
 * resolved without that module.
 */
using Pexa.Meta.Presenters.Modules.Customization;

namespace Pexa.Meta.Installers;

[InstallModule(ModuleName.Customization)]
public sealed class CustomizationModuleInstaller : ModuleInstaller<CustomizationModulePresenter>
{
    public override void InstallBindings()
    {
        // Keeps what ModuleInstaller binds for the presenter; the lines below only add to it.
        base.InstallBindings();
        Container.Single<CustomizeWindowDialogDataFactory>();
        Container.Single<CustomizationApplyModel>();
        Container.Single<CustomizationUpgradeModel>();
        Container.Single<OrtellsCustomizationSectionModel>().AndSelf();
        Container.Single<PickupsCustomizationSectionModel>().AndSelf();
        Container.Single<TauntsCustomizationSectionModel>().AndSelf();
        Container.Single<EmojiCustomizationSectionModel>().AndSelf();
        Container.Single<CustomizationModuleModel>();
    }
}

/// <summary>Binds the windows for new heroes and for heroes who level up. They are needed wherever rewards are
/// given.</summary>
[InstallIn(Contexts.Meta | Contexts.Core)]
public sealed class HeroWindowsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<CustomizationElementModelFactory>();
        Container.Single<UpgradeWindowDialogFactory>();
        Container.Single<NewCharacterWindowDialogFactory>();
    }
}
