using Kestro.Localization;
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters;

/// <summary>The page of a module that has no screen: its name, and the way back.</summary>
public sealed class EmptyModulePresenter : SceneBehaviour, IModule
{
    ILocalizationProvider _localization = null!;
    IBackNavigator? _navigator;

    public Label Title { get; set; } = null!;
    public Button Back { get; set; } = null!;
    public ModuleName ModuleName { get; private set; }
    public bool IsFullScreen => ModuleContainers.IsFullScreen(ModuleName);
    public ILabelModel ModuleNameLabel => LabelModel.Alias(ModuleName.ToString());

    public void SetDependency(
        ModuleName moduleName,
        ILocalizationProvider localization,
        IBackNavigator? navigator = null
    )
    {
        ModuleName = moduleName;
        _localization = localization;
        _navigator = navigator;
    }

    public void Hide() => Object.Active = false;

    public void OnOpen()
    {
        Object.Active = true;
        Title.Text = ModuleNameLabel.Resolve(_localization);
        Back.Object.Active = ModuleName != ModuleName.Lobby;
        Back.Clicked.Subscribe(_ => _navigator?.OnBackButtonClick()).EndWith(this);
    }

    public void Close() => Object.Destroy();
}
