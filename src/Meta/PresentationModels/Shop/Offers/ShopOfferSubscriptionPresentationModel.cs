/*
 * Backs the card of a free offer whose reward is granted when its web page is opened. Texts and
 * image paths come from the offer, while the claimed flag is read from the player state on each
 * access, so the card holds no copy that could go stale. A click opens the page, dispatches the
 * command for the reward, consumes the offer's notification and then raises OnBuy.
 */
using Pexa.Meta.Models.FreeOffer;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

public enum SubscriptionRewardColor
{
    White,
    Black,
}

public interface IShopOfferSubscription : IShopElementBasePresentationModel
{
    IObservable<BadgeNotificationModel> BadgeNotificationModel { get; }
    string BigImagePath { get; }
    string IconPath { get; }
    SubscriptionRewardColor RewardColor { get; }
    ILabelModel BottomLabel { get; }
    ILabelModel HeaderLabel { get; }
    ILabelModel RewardLabel { get; }
    ICurrencyModel? Currency { get; }
    void OnClick();
    void OnScrolledToMiddle();
}

/// <summary>A free reward for opening a web page, which can be claimed once.</summary>
public sealed class ShopOfferSubscriptionPresentationModel(
    FreeOfferModel offer,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    IFreeOfferVisitedNotificator notificator,
    IToastPublisher toasts
) : HighlightableCardModel, IShopOfferSubscription
{
    readonly ReactiveEvent<Unit> _onBuy = new();

    public override PoolableComponentType Type => PoolableComponentType.ShopOfferSubscription;
    public ShopType ShopType => ShopType.FreeShop;
    public IObservable<Unit> OnBuy => _onBuy;
    public bool IsAlreadyClaimed => state.State.IsFreeOfferClaimed(offer.Id);
    public string BigImagePath => offer.VisualSettings.ImagePath;
    public string IconPath => offer.VisualSettings.IconPath;
    public SubscriptionRewardColor RewardColor => SubscriptionRewardColor.White;
    public ILabelModel BottomLabel { get; } = LabelModel.Alias(offer.VisualSettings.Alias);
    public ILabelModel HeaderLabel { get; } = LabelModel.Alias(offer.VisualSettings.Header);
    public ILabelModel RewardLabel { get; } = LabelModel.Alias(offer.VisualSettings.RewardAlias);
    /// <summary>
    /// Built on the first read from the first currency of the reward; further currencies are left
    /// out. A reward without currencies gives null.
    /// </summary>
    public ICurrencyModel? Currency =>
        field ??= offer.Reward.Currencies is [var first, ..]
            ? new CurrencyModel(first.Type, first.Amount, mediator)
            : null;

    public IObservable<BadgeNotificationModel> BadgeNotificationModel =>
        offer.ShowNotification
            ? notificator.GetItemModel(offer.Id)
            : Observable.Return(PresentationModels.BadgeNotificationModel.Inactive);

    /// <summary>
    /// A claimed offer ignores the click entirely, so its page doesn't open again either. OnBuy is
    /// raised last, after the command is dispatched and the notification consumed.
    /// </summary>
    public void OnClick()
    {
        if (IsAlreadyClaimed)
            return;
        toasts.OpenInBrowser(offer.Url);
        mediator.Dispatch(new FreeOfferCommand.GiveFreeReward(offer.Id));
        notificator.Consume(offer.Id);
        _onBuy.Raise();
    }

    /// <summary>
    /// Seeing the card is enough to consume its notification; the reward still needs a click.
    /// </summary>
    public void OnScrolledToMiddle() => notificator.Consume(offer.Id);
}
