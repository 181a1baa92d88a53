/*
 * Follows the navigator's current module from OnStart until the view is destroyed, handing its
 * visual data to one control and its alias to the word. SetDependency has to run before OnStart,
 * which reads the navigator.
 */
namespace Pexa.Meta.Presenters.Widgets;

/// <summary>Background of the open module, with the module's name on it in large, faint letters.</summary>
public sealed class BackdropWidget : UIElementBase
{
    IMetaNavigator _metaNavigator = null!;
    MetaModuleVisualConfig _visualConfig = null!;
    IModuleButtonCollectionModel _moduleButtons = null!;

    public ModuleVisualDataControl ModuleVisualDataControl { get; set; } = null!;
    public PexaTextWrapper Word { get; set; } = null!;

    public void SetDependency(
        IMetaNavigator navigator,
        MetaModuleVisualConfig visualConfig,
        IModuleButtonCollectionModel moduleButtons
    )
    {
        _metaNavigator = navigator;
        _visualConfig = visualConfig;
        _moduleButtons = moduleButtons;
    }

    protected override void OnStart() =>
        OnDestroyDisposables.Add(_metaNavigator.CurrentModule.OfType<IModule>().Subscribe(SetModule));

    void SetModule(IModule module)
    {
        ModuleVisualDataControl.SetBinding(module.VisualData);
        // A module with no entry among the buttons gets no word. With an entry but no visual
        // settings, the word is shown with the alias it already had.
        Word.Object.Active = _moduleButtons.Data.ContainsKey(module.ModuleName);
        if (Word.Object.Active && _visualConfig.GetVisualSettings(module.ModuleName) is { } settings)
            Word.SetAlias(settings.BackgroundModuleAlias);
    }
}
