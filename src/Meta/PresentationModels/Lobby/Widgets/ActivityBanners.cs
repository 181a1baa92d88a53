using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

/// <summary>Keeps the lobby's banner up to date.</summary>
public sealed class ActivityBanners(
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    IPexaTimeDispatcher timeDispatcher,
    IMetaNavigator navigator,
    ActivityBannerPosition position
)
{
    /// <summary>Emits the banner on subscription, when the player's gachas change, and when one of them ends.
    /// Null while there is nothing to show.</summary>
    public IObservable<IActivityBannerWidgetPresentationModel?> Widget =>
        state.Observe(player => player.GachaData).Select(_ => ObserveBanner()).Switch();

    IObservable<IActivityBannerWidgetPresentationModel?> ObserveBanner()
    {
        var items = mediator.Dispatch(new LobbyQuery.GetActivityBannersInfo());
        var now = Observable.Return<IActivityBannerWidgetPresentationModel?>(
            items.Count == 0 ? null : new ActivityBannerWidgetPresentationModel(items, position, navigator, state)
        );
        if (items.Min(item => ActivityBannerWidgetPresentationModel.EndOf(item, state.State)) is not { } firstEnd)
            return now;

        // In its very last millisecond a gacha still counts as active.
        var ended = timeDispatcher.CallDelegateAtAsObservable(firstEnd.AddMilliseconds(1));
        return now.Concat(ended.SelectMany(_ => ObserveBanner()));
    }
}
