using Pexa.Meta.Models.MainMenu;

namespace Pexa.Meta.PresentationModels;

public sealed class PreloaderPresentationModelFactory(
    IUserInfoPresentationModelFactory userInfoFactory,
    IMediator mediator
) : IPreloaderPresentationModelFactory
{
    public IBasicPreloaderPresentationModel CreateBasicPreloader(ILabelModel? label, bool shouldShowProgress) =>
        new BasicBasicPreloaderPresentationModel(userInfoFactory.Create(), label, shouldShowProgress);

    public ISelectLevelPreloaderPresentationModel CreateSelectLevelPreloader(
        string map,
        IEnumerable<string> mapPool,
        LevelSelectState state
    ) => new SelectLevelPreloaderPresentationModel(DataOf(map), [.. mapPool.Select(DataOf)], state);

    MapData DataOf(string map) => mediator.Dispatch(new MainMenuQuery.GetMapData(map));
}
