/*
 * Builds a button for each module of the main menu and ties it to the navigator in both
 * directions. Clicks become ChangeModule calls, and the navigator's current or pending module
 * decides which button is selected. The buttons are created when Data is first read, and they live
 * with their click subscriptions until Dispose.
 */
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.PresentationModels;

public interface IModuleButtonCollectionModel
{
    /// <summary>The buttons by module, in the order of the menu.</summary>
    IReadOnlyDictionary<ModuleName, IModuleButtonModel> Data { get; }
}

/// <summary>
/// The buttons of the side menu. The selected button is that of the open module, or of the module that is about to
/// open. If that module has no button, the selection doesn't change.
/// </summary>
public sealed class ModuleButtonCollectionModel(
    IMetaNavigator navigator,
    IMediator mediator,
    MetaModuleVisualConfig visualConfig,
    ICustomizationModuleNotificatorAggregator customization,
    IFandraPassAggregator pass,
    IShopNotificatorAggregator shop,
    IGachaModuleNotificatorAggregator gacha,
    IStoryModuleNotificatorAggregator story
) : IModuleButtonCollectionModel, IInitializable, IDisposable
{
    readonly CompositeDisposable _disposable = [];

    /// <summary>
    /// The result is cached, so the view and SelectModule work on the same button objects. A module
    /// listed twice would make ToDictionary throw.
    /// </summary>
    public IReadOnlyDictionary<ModuleName, IModuleButtonModel> Data =>
        field ??= mediator
            .Dispatch(new MainMenuQuery.GetMainMenuModules())
            .ToDictionary(module => module, CreateButton);

    public void Initialize()
    {
        // A pending module wins over the open one: with the lobby open and the shop pending, the
        // shop's button is selected. Once the pending value is null again, the selection follows
        // the open module.
        var target = navigator.CurrentModule.CombineLatest(
            navigator.QuickSwitchModule,
            (current, pending) => pending ?? current?.ModuleName
        );
        _disposable.Add(target.Subscribe(SelectModule));
    }

    public void Dispose() => _disposable.Dispose();

    IModuleButtonModel CreateButton(ModuleName module)
    {
        var visuals = visualConfig.GetVisualSettings(module)!;
        var button = new ModuleButtonModel(module, visuals.IconPath, visuals.IconState, BadgeOf(module));
        // A click changes no button by itself. The selection moves only when the navigator reports
        // a new module.
        _disposable.Add(button.ClickObservable.Subscribe(name => navigator.ChangeModule(name)));
        _disposable.Add(button);
        return button;
    }

    INotificatorUnitAggregator? BadgeOf(ModuleName module) =>
        module switch
        {
            ModuleName.Customization => customization,
            ModuleName.FandraPass => pass,
            ModuleName.Shop => shop,
            ModuleName.Gacha => gacha,
            ModuleName.Story => story,
            _ => null,
        };

    void SelectModule(ModuleName? module)
    {
        // The module is null until the navigator has opened its first one.
        if (module is not { } name || !Data.TryGetValue(name, out var selected))
            return;
        // The other buttons are reset before the new one is selected, so that two are never
        // selected at once.
        foreach (var button in Data.Values.Where(button => button != selected))
            button.SetState(ModuleButtonModel.VisualState.Active);
        selected.SetState(ModuleButtonModel.VisualState.Selected);
    }
}
