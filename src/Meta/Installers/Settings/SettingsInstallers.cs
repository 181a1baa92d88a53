/*
 * Registers the player's settings at three levels: the stores in the session, the settings screens
 * in the menus and in a match, and the code that reads saved values when either of those starts.
 * The two screens share a generic base installer and differ in their presenter, model and rows.
 * The stores outlast the screens, which only add presentation models on top of them.
 */
using Pexa.Meta.Presenters.Settings;

namespace Pexa.Meta.Installers;

/// <summary>Binds the stores of the player's settings. Each applies its settings when the session starts.</summary>
[InstallIn(Contexts.Session)]
public sealed class SettingsInstaller : Installer
{
    /// <summary>
    /// The settings classes are eager, because they must apply their values even if no screen ever
    /// asks for them. The storages and the safe zone provider are not, and are there for whoever
    /// needs them.
    /// </summary>
    public override void InstallBindings()
    {
        Container.Single<MainGameSettings>().Eager();
        Container.Single<AudioGameSettings>().AndSelf().Eager();
        Container.Single<InputActionsVariableStorage>();
        Container.Single<MobileInputActionsStorage>();
        Container.Single<MobileSettingsVariableStorage>();
        Container.Single<MobileGameSettings>().Eager();
        Container.Single<GamepadInputActionsStorage>();
        Container.Single<GamepadInputActionsSettings>().Eager();
        Container.Single<KeyboardMouseInputActionsStorage>();
        Container.Single<KeyboardMouseInputActionsSettings>().Eager();
        Container.Single<UIElementSafeZoneProvider>();
    }
}

/// <summary>Binds what the settings screens of the menus and of a match have in common.</summary>
public abstract class BaseSettingsModuleInstaller<TPresenter> : ModuleInstaller<TPresenter>
    where TPresenter : class, IModule
{
    /// <summary>
    /// An override has to call this first, as both subclasses do; otherwise its screen lacks the
    /// module's own bindings, the section aggregator and the shared services.
    /// </summary>
    public override void InstallBindings()
    {
        base.InstallBindings();
        Container.Single<SettingsSectionsAggregator>().AsSelf();
        Container.Single<SettingsModuleServices>().AsSelf();
    }
}

[InstallModule(ModuleName.Settings)]
public sealed class MetaSettingsModuleInstaller : BaseSettingsModuleInstaller<MetaSettingsModulePresenter>
{
    public override void InstallBindings()
    {
        base.InstallBindings();
        Container.Single<MetaSettingsModuleModel>();

        Container.Single<MainGameSettingsPresentationModel>();
        Container.Single<PushSettingsRows>();
        Container.Single<QuorlIdSettingsRows>();
        Container.Single<PlatformLoginSettingsRows>();
        Container.Single<EraseProfileButtonModel>();
        Container.Single<VideoGameSettingsPresentationModel>();
        Container.Single<AudioGameSettingsPresentationModel>();
        Container.Single<MetaSettingsKeyboardPresentationModel>();
        Container.Single<MetaSettingsGamepadPresentationModel>();
        Container.Single<MetaSettingMobilePresentationModel>();
    }
}

/// <summary>
/// Uses the same module name as the menu screen but is tied to the match context, so the name
/// Settings leads to another presenter during a match. It has no rows for pushes, logins or erasing
/// the profile.
/// </summary>
[InstallModule(ModuleName.Settings, Contexts.Core)]
public sealed class CoreSettingsModuleInstaller : BaseSettingsModuleInstaller<CoreSettingsModulePresenter>
{
    public override void InstallBindings()
    {
        base.InstallBindings();
        Container.Single<CoreSettingsModuleModel>().AndSelf();

        Container.Single<CoreSettingsKeyboardPresentationModel>();
        Container.Single<CoreSettingsGamepadPresentationModel>();
        Container.Single<CoreSettingMobilePresentationModel>();
    }
}

/// <summary>
/// The two contexts are combined as flags, so this one installer serves both, and the reader is
/// created anew for the menus and for a match.
/// </summary>
[InstallIn(Contexts.Meta | Contexts.Core)]
sealed class SavedSettingsInstaller : Installer
{
    public override void InstallBindings() => Container.Single<SavedSettingsReader>().Eager();
}

/// <summary>Reads the settings when the menus or a match start. Another device may have changed those of the account, which
/// come with the login.</summary>
sealed class SavedSettingsReader(ISavedSettings[] stores) : IInitializable
{
    /// <summary>
    /// Goes through the stores in the order in which they were injected. An empty array does
    /// nothing, and an exception from one store keeps the later ones from being read.
    /// </summary>
    public void Initialize()
    {
        foreach (var store in stores)
            store.Initialize();
    }
}

[InstallIn(Contexts.Core)]
public sealed class CoreSettingsInstaller : Installer
{
    public override void InstallBindings() => Container.Single<CoreSettingsPreloader>().Eager();
}
