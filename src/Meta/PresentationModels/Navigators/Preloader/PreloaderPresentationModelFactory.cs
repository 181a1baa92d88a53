/*
 * Creates the loading screens' models, adding the user's info to the basic one and looking up map
 * data by id for the level one.
 */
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
        LevelSelectState state,
        int players
    )
    {
        // The pool is turned into a list here, so its maps are queried once and not again while
        // their pictures spin.
        return new SelectLevelPreloaderPresentationModel(DataOf(map), [.. mapPool.Select(DataOf)], state);

        // The map's own limit is that of a first round. Later rounds have fewer players.
        MapData DataOf(string id)
        {
            var data = mediator.Dispatch(new MainMenuQuery.GetMapData(id));
            // The copies made by "with" leave the queried data unchanged. A map with a limit of 32
            // shows 8 in a round of 8 players.
            return data with { Info = data.Info with { MaxPlayers = players } };
        }
    }
}
