using Kestro.DataQueue;
using Kestro.Networking;
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Network;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

/// <summary>What all triggers of promotions work with.</summary>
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

/// <summary>Pops up the promotions that ask for it, each once on a device.</summary>
public abstract class PromoOfferPopupTrigger(PromoPopupServices services) : OfferPopupTrigger(services.Current)
{
    /// <summary>Narrows the choice to this offer.</summary>
    protected int? OfferId { get; set; }

    /// <summary>Shows the offer of <see cref="OfferId"/> even if it would not pop up by itself.</summary>
    protected bool ForceShow { get; set; }

    /// <summary>Whether offers that have popped up before come again.</summary>
    protected virtual bool Reusable => false;
    protected IReadOnlyStateContainer<Player> State => services.State;

    protected override OfferDialogData? CreateOfferData()
    {
        var listed = GetPromoOffersByTrigger();
        if (listed.Count == 0)
            return null;

        var data = new OfferDialogData(new([], keepPosition: false, services.Sizes));
        var cells = new CompositeDisposable();
        DataDisposable.Add(cells);
        Fill(data, listed, cells);

        // This listens before the mediator does, which takes all listeners away on closing.
        DataDisposable.Add(
            data.Action.Where(action => action == OfferDialogData.Actions.Close)
                .Subscribe(_ => services.ShowedOffers.AddShowedOffers(listed.Select(offer => offer.Id)))
        );
        DataDisposable.Add(data.OnClose.Subscribe(_ => Close(data)));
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
            listed = offers;
            Fill(data, listed, cells);
        }
    }

    static void Close(OfferDialogData data) => data.TriggerAction(OfferDialogData.Actions.Close);

    List<ShopOfferModel> GetPromoOffersByTrigger()
    {
        var held = services.Mediator.Dispatch(new ShopQuery.PromoOffers());
        var chosen = OfferId is { } id
            ? held.Where(offer => offer.Id == id).Take(1).Where(offer => ForceShow || ShouldShowPopUp(offer))
            : held.Where(ShouldShowPopUp).OrderBy(offer => offer.SortingOrder);
        return [.. chosen.SelectMany(WithItsGroup).DistinctBy(offer => offer.Id).Where(offer => !offer.IsHidden)];

        IEnumerable<ShopOfferModel> WithItsGroup(ShopOfferModel offer) =>
            offer.PromoOfferGroup is { } group ? held.Where(other => other.PromoOfferGroup == group) : [offer];
    }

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
        cells.Clear();
        var models = offers
            .Select(offer => services.Offers.CreateOffer(offer, PlaceOf(offer)))
            .OfType<IPoolablePresentationModel>();
        data.SetOffer(new([.. models], keepPosition: false, services.Sizes, contentCenter: true));

        var firstEnd = offers.Select(FinishTimeOf).Where(time => time > 0).DefaultIfEmpty().Min();
        if (firstEnd > 0)
            cells.Add(services.Timers.CallDelegateAtAsObservable(firstEnd).Subscribe(_ => Close(data)));

        OfferPlace PlaceOf(ShopOfferModel offer) =>
            new(
                ShopType.PromoShop,
                cells,
                OfferPlace.TimerOf(offer, FinishTimeOf(offer)),
                OnComplete: _ => data.Close(),
                HighlightEnabled: false
            );
    }

    long FinishTimeOf(ShopOfferModel offer) => State.State.GetPromoOfferExpirationTimeById(offer.Id)?.Value ?? 0;
}

/// <summary>Fires when the menus open after the given scene.</summary>
public abstract class SceneEntryPopupTrigger(
    PromoPopupServices services,
    ISceneHistoryHolder history,
    string previousScene
) : PromoOfferPopupTrigger(services)
{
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
    protected override IObservable<Unit> Trigger =>
        Enumerable.Range(0, State.State.HeroesLength).Select(LevelChanges).Merge();

    // The level with which a hero arrives is no change.
    IObservable<Unit> LevelChanges(int slot) =>
        State
            .Observe(player => player.Heroes(slot) is var hero && hero.IsEmpty() ? (int?)null : hero.Level)
            .Where(level => level != null)
            .DistinctUntilChanged()
            .Skip(1)
            .AsSignal();
}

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
