using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

public interface IProfileModuleModel : IBaseFullscreenModuleModel
{
    /// <summary>It wears what is pointed at, or else what is chosen.</summary>
    IHeroStatisticCardModel HeroStatisticCard { get; }

    /// <summary>Subscribing opens the first section, so subscribe to <see cref="CurrentSectionModels"/> before.</summary>
    IObservable<ITabCollectionModel> TabsModel { get; }
    IObservable<RecycleCollectionPresentationModel> CurrentSectionModels { get; }

    /// <summary>A row for the view to bring into sight: that of the chosen item, when a section opens.</summary>
    IObservable<int> SelectElementWithGrid { get; }

    /// <summary>Before all else.</summary>
    void OnOpen();

    /// <summary>Asks whether to save, if anything was changed.</summary>
    void CloseModule();
    void RequestChangeName();
    void NavigateByGrid(GridNavDirection direction);
    void SelectHoveredItem();
}
