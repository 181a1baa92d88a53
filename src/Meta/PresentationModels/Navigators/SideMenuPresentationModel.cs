/*
 * Hands the side menu its buttons as one collection built at construction, and forwards steps up
 * and down to the navigator without reporting whether the module changed.
 */
namespace Pexa.Meta.PresentationModels;

public interface ISideMenuPresentationModel
{
    CommonCollectionModel ModulesCollection { get; }
    void GoToModuleUp();
    void GoToModuleDown();
}

public sealed class SideMenuPresentationModel(IEnumerable<IModuleButtonModel> buttons, IMetaNavigator navigator)
    : ISideMenuPresentationModel
{
    public CommonCollectionModel ModulesCollection { get; } = new(buttons);

    public void GoToModuleUp() => navigator.TrySwitchModuleUp();

    public void GoToModuleDown() => navigator.TrySwitchModuleDown();
}
