using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

public interface IProfileModuleModel : IBaseFullscreenModuleModel
{
    /// <summary>The player's card. It previews the item under the pointer, or else the selected one.</summary>
    IHeroStatisticCardModel HeroStatisticCard { get; }

    /// <summary>
    /// The tabs of the sections. Subscribing opens the first section, so subscribe to
    /// <see cref="CurrentSectionModels"/> first.
    /// </summary>
    IObservable<ITabCollectionModel> TabsModel { get; }
    IObservable<RecycleCollectionPresentationModel> CurrentSectionModels { get; }

    /// <summary>
    /// The index of a row that the view should scroll to: the row of the selected item, when a section opens.
    /// </summary>
    IObservable<int> SelectElementWithGrid { get; }

    /// <summary>Reads what the player wears. Call it before any other member.</summary>
    void OnOpen();

    /// <summary>Closes the screen. If anything was changed, it asks whether to save first.</summary>
    void CloseModule();
    void RequestChangeName();
    void NavigateByGrid(GridNavDirection direction);
    void SelectHoveredItem();
}
