/*
 * Keeps a timer for each daily shop section while the network connection is up. When a section's
 * NextRefreshTime is reached, it dispatches ShopRefresh, whose response writes the new offers to
 * the player's state. A new time in that state sets the next timer, so the cycle keeps itself
 * going, and Update tells listeners about each refresh.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Reactive;
using Kestro.Networking;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.Operations;

public interface IDailyShopRefreshService
{
    /// <summary>Fires after each refresh, when the new offers are in the player's state.</summary>
    IObservable<Unit> Update { get; }
}

/// <summary>Loads new offers when the server's clock reaches the refresh time of a daily section.</summary>
public sealed class DailyShopRefreshService(
    IPexaTimeDispatcher timers,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    INetworkConnectionStateObserver connection,
    IDarkPocketState darkPocket
) : OnlineNetworkService(connection, darkPocket, disposeInDarkPocket: true), IDailyShopRefreshService
{
    readonly ReactiveEvent<Unit> _update = new();

    public IObservable<Unit> Update => _update;

    protected override void OnNetworkEstablished(CompositeDisposable disposable)
    {
        var sections = state.State.Shop.OffersList.Select(section => (ShopType)section.ShopType);
        // Switch drops the timer for the old time once a new one arrives: if the time moves from
        // 1000 to 5000 before it fires, only 5000 counts. A null time waits without a timer.
        foreach (var type in sections.Where(ShopCommand.IsDaily))
            disposable.Add(
                state
                    .Observe(player => RefreshTime(player, type))
                    .Select(time =>
                        time is { } due ? timers.CallDelegateAtAsObservable(due) : Observable.Never<object?>()
                    )
                    .Switch()
                    .Subscribe(_ => mediator.Dispatch(new ShopCommand.ShopRefresh(type)).Subscribe(_update.Raise))
            );
    }

    static long? RefreshTime(Player player, ShopType type) =>
        player.Shop.GetOffersSection(type) is { Exists: true } section ? section.NextRefreshTime.Value : null;
}
