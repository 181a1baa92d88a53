/*
 * Two installers set up the switching between modules, one for the menu context and one for a
 * match. Both take their modules from the same MenuTables, the first from Modules and the second
 * from MatchModules, and each binds its own switcher and currency model. The menu installer also
 * chooses the animator for screen transitions.
 */
using Pexa.Meta.Presenters;

namespace Pexa.Meta.Installers;

/// <summary>Binds the navigator of the menus and the models that depend on it. It opens the lobby after all features
/// have started.</summary>
[InstallIn(Contexts.Meta, InstallStep.Last)]
public sealed class NavigationInstaller(MenuTables tables, SceneObject scene) : Installer
{
    public override void InstallBindings()
    {
        Container.BindModules(tables.Modules);
        Container.Single<ModuleSwitcher>();
        Container.Single<NavigationPath>().AndSelf();
        BindTransition();

        Container.Single<MetaCurrencyCollectionModel>();
        Container.Single<ModuleButtonCollectionModel>();
        Container.Single<CustomMainMenuProvider>();
        Container.Single<LobbySettingsModel>();
        Container.Single<ButtonWithPriceFactory>();
        Container.Single<UsernameChangeDialogProvider>();
        Container.Single<MetaNavigator>();
    }

    void BindTransition()
    {
        // FindAll fills the list from the scene, and the first animator in it is bound while
        // further ones are ignored. An empty list leads to CutTransition, so a transition is bound
        // in either case.
        var wipes = new List<ITransitionScreenAnimator>();
        scene.FindAll(wipes);
        if (wipes is [var wipe, ..])
            Container.Given(wipe);
        else
            Container.Single<CutTransition>();
    }
}

[InstallIn(Contexts.Core, InstallStep.Services)]
public sealed class CoreNavigationInstaller(MenuTables tables) : Installer
{
    public override void InstallBindings()
    {
        Container.BindModules(tables.MatchModules);
        Container.Single<CoreModuleSwitcher>();
        Container.Single<CoreCurrencyCollectionModel>();
    }
}
