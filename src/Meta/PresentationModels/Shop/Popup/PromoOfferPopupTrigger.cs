/*
 * Decides which promotions go into an offer popup and when. Subclasses supply the event; on it,
 * the base trigger calls CreateOfferData, which selects the offers, fills a popup with their cards
 * and ties its subscriptions to DataDisposable. While the popup is open, changes of the player's
 * promotions refill it, and it closes when no offer is left or the first one expires. Closing
 * records the ids of the displayed offers, which keeps them from qualifying again unless the
 * trigger is reusable.
 */
using Kestro.DataQueue;
using Kestro.Networking;
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Network;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

/// <summary>The services that all triggers of promotions need.</summary>
public sealed record PromoPopupServices(
    ICurrentDataProvider<OfferDialogData> Current,
    IMediator Mediator,
    IReadOnlyStateContainer<Player> State,
    IShowedOffersPopupHolder ShowedOffers,
    IPexaTimeDispatcher Timers,
    IShopOfferModelFactory Offers,
    IItemSizeProvider Sizes,
    IServerTimeProvider ServerTime
);

/// <summary>Shows the promotions that are configured to have a popup. Each is shown once on this device.</summary>
public abstract class PromoOfferPopupTrigger(PromoPopupServices services) : OfferPopupTrigger(services.Current)
{
    /// <summary>The only offer to show; null for all that qualify.</summary>
    protected int? OfferId { get; set; }

    /// <summary>Whether to show the offer of <see cref="OfferId"/> even if it wouldn't qualify for a popup.</summary>
    protected bool ForceShow { get; set; }

    /// <summary>Whether to show offers again that had a popup before.</summary>
    protected virtual bool Reusable => false;
    protected IReadOnlyStateContainer<Player> State => services.State;

    protected override OfferDialogData? CreateOfferData()
    {
        var shownOffers = GetPromoOffersByTrigger();
        // Without a qualifying offer there is no popup, and the base trigger raises nothing.
        if (shownOffers.Count == 0)
            return null;

        var data = new OfferDialogData(new([], keepPosition: false, services.Sizes));
        // Holds what belongs to the present cards, including the expiration timer. It is apart
        // from DataDisposable so that a refill can clear it while the popup's own subscriptions
        // live on, and is added there so that closing the popup disposes it too.
        var cells = new CompositeDisposable();
        DataDisposable.Add(cells);
        Fill(data, shownOffers, cells);

        // Subscribed here, before <see cref="OfferPopupMediator"/> sees the popup, since that disposes all
        // subscriptions when the popup closes.
        DataDisposable.Add(
            data.Action.Where(action => action == OfferDialogData.Actions.Close)
                .Subscribe(_ => services.ShowedOffers.AddShowedOffers(shownOffers.Select(offer => offer.Id)))
        );
        // When the dialog is closed from outside, this turns it into a Close action, so the ids
        // are recorded and the mediator empties its holder.
        DataDisposable.Add(data.OnClose.Subscribe(_ => Close(data)));
        // The first emission is skipped because the popup has just been filled from the present
        // state.
        DataDisposable.Add(State.Observe(player => player.Shop.Promos).Skip(1).Subscribe(_ => UpdatePromoOffers()));
        return data;

        void UpdatePromoOffers()
        {
            var offers = GetPromoOffersByTrigger();
            if (offers.Count == 0)
            {
                Close(data);
                return;
            }
            // The Close handler above captures this variable, so it records the offers of the
            // latest fill.
            shownOffers = offers;
            Fill(data, shownOffers, cells);
        }
    }

    static void Close(OfferDialogData data) => data.TriggerAction(OfferDialogData.Actions.Close);

    List<ShopOfferModel> GetPromoOffersByTrigger()
    {
        var promoOffers = services.Mediator.Dispatch(new ShopQuery.PromoOffers());
        // With an OfferId, at most one offer is picked, and ForceShow lets it bypass the checks.
        // Otherwise the qualifying offers are taken by ascending SortingOrder.
        var selected = OfferId is { } id
            ? promoOffers.Where(offer => offer.Id == id).Take(1).Where(offer => ForceShow || ShouldShowPopUp(offer))
            : promoOffers.Where(ShouldShowPopUp).OrderBy(offer => offer.SortingOrder);
        // One selected offer brings in its whole group, including members that don't qualify
        // themselves. Say A and B share a group and C has none: the selection C, A, B expands to
        // C, A, B, A, B, and DistinctBy reduces it to C, A, B. Hidden offers are removed last, so
        // a hidden one can still bring in its group.
        return [.. selected.SelectMany(IncludeGroup).DistinctBy(offer => offer.Id).Where(offer => !offer.IsHidden)];

        IEnumerable<ShopOfferModel> IncludeGroup(ShopOfferModel offer) =>
            offer.PromoOfferGroup is { } group ? promoOffers.Where(other => other.PromoOfferGroup == group) : [offer];
    }

    /// <summary>
    /// An offer qualifies if it has popup settings, is active at server time and wasn't shown
    /// before. Reusable waives only the last condition.
    /// </summary>
    bool ShouldShowPopUp(ShopOfferModel offer)
    {
        var isActive = State
            .State.Shop.Promos.GetActivePromoOffers(services.ServerTime)
            .Any(promo => promo.Id == offer.Id);
        var isNew = Reusable || !services.ShowedOffers.ShowedOffersIds.Contains(offer.Id);
        return offer.PopUpSettings != null && isActive && isNew;
    }

    void Fill(OfferDialogData data, List<ShopOfferModel> offers, CompositeDisposable cells)
    {
        // Disposes the previous cards' subscriptions and timer first; an old timer left running
        // could close the refilled popup.
        cells.Clear();
        var models = offers
            .Select(offer => services.Offers.CreateOffer(offer, ContextOf(offer)))
            .OfType<IPoolablePresentationModel>();
        data.SetOffer(new([.. models], keepPosition: false, services.Sizes, contentCenter: true));

        // Zero means no expiration and is filtered out: times 500, 0 and 300 give 300. If none
        // remains, the result is 0 and no timer starts. The whole popup closes at the earliest
        // time, even if other offers last longer.
        var firstExpiration = offers.Select(FinishTimeOf).Where(time => time > 0).DefaultIfEmpty().Min();
        if (firstExpiration > 0)
            cells.Add(services.Timers.CallDelegateAtAsObservable(firstExpiration).Subscribe(_ => Close(data)));

        // Cards live as long as the cells, but purchases are tied to DataDisposable, so a refill
        // during a purchase doesn't cut it off.
        OfferContext ContextOf(ShopOfferModel offer) =>
            new(
                ShopType.PromoShop,
                cells,
                OfferContext.TimerOf(offer, FinishTimeOf(offer)),
                OnComplete: _ => data.Close(),
                HighlightEnabled: false,
                Purchases: DataDisposable
            );
    }

    long FinishTimeOf(ShopOfferModel offer) => State.State.GetPromoOfferExpirationTimeById(offer.Id)?.Value ?? 0;
}

/// <summary>Fires when the menus open and the given scene came before them.</summary>
public abstract class SceneEntryPopupTrigger(
    PromoPopupServices services,
    ISceneHistoryHolder history,
    string previousScene
) : PromoOfferPopupTrigger(services)
{
    /// <summary>
    /// Emits at most once per subscription, with the scene history checked at that moment; later
    /// scene changes don't fire it.
    /// </summary>
    protected override IObservable<Unit> Trigger =>
        Observable
            .Return(Unit.Default)
            .Where(_ => history.PrevScene == previousScene && history.CurrentScene == MetaSceneLoader.SceneName);
}

public sealed class LoginPromoOfferPopupTrigger(PromoPopupServices services, ISceneHistoryHolder history)
    : SceneEntryPopupTrigger(services, history, EnterPointSceneLoader.SceneName);

public sealed class LobbyAfterBattlePopupTrigger(PromoPopupServices services, ISceneHistoryHolder history)
    : SceneEntryPopupTrigger(services, history, CoreSceneLoader.SceneName);

public sealed class HeroLvlUpPopupTrigger(PromoPopupServices services) : PromoOfferPopupTrigger(services)
{
    /// <summary>
    /// Watches each hero slot separately, with the number of slots taken when this is read. A slot
    /// going through empty, 1, 1, 2 fires once, at 2.
    /// </summary>
    protected override IObservable<Unit> Trigger =>
        Enumerable.Range(0, State.State.HeroesLength).Select(LevelChanges).Merge();

    /// <summary>The level of the hero in a slot; null if the slot is empty.</summary>
    static int? LevelIn(Player player, int slot)
    {
        var hero = player.Heroes(slot);
        return hero.IsEmpty() ? null : hero.Level;
    }

    // Fires when a hero levels up. The level that a new hero starts with is not a change.
    IObservable<Unit> LevelChanges(int slot) =>
        State
            .Observe(player => LevelIn(player, slot))
            .Where(level => level != null)
            .DistinctUntilChanged()
            .Skip(1)
            .AsSignal();
}

/// <summary>
/// Reacts to the observed style points themselves; no level is compared here.
/// </summary>
public sealed class RoadmapLvlUpPopupTrigger(PromoPopupServices services) : PromoOfferPopupTrigger(services)
{
    protected override IObservable<Unit> Trigger =>
        State.Observe(player => player.PlayerProgress.StylePoints).AsSignal();
}

public sealed class RewardObtainPopupTrigger(PromoPopupServices services, IRewardNavigator rewards)
    : PromoOfferPopupTrigger(services)
{
    protected override IObservable<Unit> Trigger => rewards.OnRewardClaim;
}
