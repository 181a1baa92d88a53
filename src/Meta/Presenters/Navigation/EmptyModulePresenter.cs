/*
 * Gets the name of its module from outside instead of fixing it in the class, so it can serve
 * different modules. SetDependency must run before the module is opened, as the label, the icon
 * and the full-screen check all depend on that name.
 */
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters;

/// <summary>The page of a module that has no screen: its picture and its name.</summary>
public sealed class EmptyModulePresenter : ModulePresenter
{
    ModuleName _moduleName;
    MetaModuleVisualConfig _visualConfig = null!;
    IBackNavigator? _navigator;

    public ExtendedImage Icon { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;
    public Button Back { get; set; } = null!;

    public override ModuleName ModuleName => _moduleName;

    public void SetDependency(
        ModuleName moduleName,
        MetaModuleVisualConfig visualConfig,
        IBackNavigator? navigator = null
    )
    {
        _moduleName = moduleName;
        _visualConfig = visualConfig;
        _navigator = navigator;
    }

    protected override void OnModuleStart()
    {
        // A module without visual settings gives a null path.
        Icon.LoadSpriteByPath(_visualConfig.GetVisualSettings(ModuleName)?.IconPath);
        Title.SetBinding(ModuleNameLabel);
        // Full-screen modules cover the top bar and so need their own way back.
        Back.Object.Active = IsFullScreen;
        OnDestroyDisposables.Add(Back.Clicked.Subscribe(_ => _navigator?.OnBackButtonClick()));
    }
}
