/*
 * Routes a shop purchase to the in-app store or to the server. BuyOfferCommandHandler picks the
 * way and dispatches BuyShopOffer or BuyDailyOffer for offers that are not paid in the store.
 * Their handlers share BaseBuyCommandHandler: they check the currency, send the price with the
 * request and, once the response is there, spend that price and add the order to the player's
 * state. Each handler has one PriceOf for all three steps, so that check, request and spending
 * agree.
 */
using System.Reactive.Linq;
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Platform.Payments;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.Operations;

public static partial class ShopCommand
{
    /// <summary>Buys an offer. All purchases in the shop use this command. The player pays and gets an order; they get
    /// the loot when they accept the order.</summary>
    public sealed record BuyOffer(ShopOfferModel OfferModel, PurchaseSource PurchaseSource, ShopType ShopType)
        : IObservableCommand;

    /// <summary>
    /// BuyOffer dispatches this for offers outside the daily sections. The price is taken from the
    /// model, so the model must be the one the player was shown.
    /// </summary>
    public sealed record BuyShopOffer(ShopOfferModel OfferModel, ShopType ShopType) : IQueuedCommand;

    /// <summary>Buys an offer of a daily section, which can only be bought once.</summary>
    public sealed record BuyDailyOffer(OneTimeOffer Offer, ShopType ShopType) : IQueuedCommand;

    /// <summary>Whether the offers of a section are stored in the player's state and replaced each day.</summary>
    public static bool IsDaily(this ShopType section) => section is ShopType.DailyShop or ShopType.SkinUpgradesShop;
}

public sealed class BuyOfferCommandHandler(
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    Lazy<IInAppStore> store
) : CommandHandler<ShopCommand.BuyOffer, IObservable<Unit>>
{
    public override IObservable<Unit> Handle(ShopCommand.BuyOffer request)
    {
        var (offer, source, section) = request;
        // Tested before the section, so an in-app offer goes to the store even if it is in a daily
        // section. The store is lazy and is not needed for other purchases.
        if (offer.HasInApp)
            return store.Value.Buy(offer, source);
        if (!section.IsDaily())
            return mediator.Dispatch(new ShopCommand.BuyShopOffer(offer, section));
        // A daily purchase needs the offer stored in the player's state, not the model. If it is
        // no longer there, the error arrives through the stream, where subscribers handle other
        // failures too.
        return state.State.Shop.GetOneTimeOfferById(section, offer.Id) is { } dailyOffer
            ? mediator.Dispatch(new ShopCommand.BuyDailyOffer(dailyOffer, section))
            : Observable.Throw<Unit>(new InvalidOperationException("Daily offer not found"));
    }
}

public abstract class BaseBuyCommandHandler<TRequest>(
    PlayerState playerState,
    IARPCExecutor executor,
    IARPCErrorHandler errors
) : OnlineCommandHandler<TRequest, pexaDTO.ShopOfferBuyResult>(executor, errors)
    where TRequest : IQueuedCommand
{
    protected PlayerState PlayerState => playerState;
    protected override MSP.Request Request => MSP.Request.BUY_SHOP_OFFER;

    /// <summary>
    /// Call this inside PlayerState.Change with the player it passes in. The price is taken from
    /// the local state only here, when a response is handled, and not when the request is sent.
    /// </summary>
    protected static void HandleBuy(quibDTO.Order order, IEnumerable<pexaDTO.Currency> price, Player state)
    {
        state.SpendCurrency(price);
        state.AddNotRegularlyOrder(order);
    }
}

public sealed class BuyShopOfferCommandHandler(
    PlayerState playerState,
    IARPCExecutor executor,
    IARPCErrorHandler errors
) : BaseBuyCommandHandler<ShopCommand.BuyShopOffer>(playerState, executor, errors)
{
    protected override ValidationResult Validate(ShopCommand.BuyShopOffer command) =>
        Require.That(PlayerState.State.IsEnoughCurrency(PriceOf(command)), "Impossible to buy offer");

    /// <summary>
    /// SendShopBack is true if the player's state holds a promo offer with this id. The server is
    /// then asked to return the shop, which HandleResponse copies into the state.
    /// </summary>
    protected override IMessage GetRequestArgs(ShopCommand.BuyShopOffer command) =>
        new pexaDTO.BuyShopOfferRequest
        {
            OfferId = command.OfferModel.Id,
            ShopType = command.ShopType,
            Price = { PriceOf(command) },
            SendShopBack = PlayerState.State.TryGetPromoOfferById(command.OfferModel.Id, out _),
        };

    protected override void HandleResponse(pexaDTO.ShopOfferBuyResult response, ShopCommand.BuyShopOffer command) =>
        PlayerState.Change(player =>
        {
            // Spending and the new shop belong to one change. Shop can be null, and then the
            // current shop stays as it is.
            HandleBuy(response.Order, PriceOf(command), player);
            if (response.Shop != null)
                PlayerConverter.FillShop(player.Shop, response.Shop);
        });

    /// <summary>
    /// An offer without a price gives an empty array, so the request carries no price and no
    /// currency is spent.
    /// </summary>
    static pexaDTO.Currency[] PriceOf(ShopCommand.BuyShopOffer command) =>
        command.OfferModel.Price is { } price ? [price] : [];
}

public sealed class BuyDailyOfferCommandHandler(
    PlayerState playerState,
    IARPCExecutor executor,
    IARPCErrorHandler errors
) : BaseBuyCommandHandler<ShopCommand.BuyDailyOffer>(playerState, executor, errors)
{
    protected override ValidationResult Validate(ShopCommand.BuyDailyOffer command) =>
        Require.That(PlayerState.State.IsEnoughCurrency(PriceOf(command)), "Not Enough Currency");

    /// <summary>
    /// The section's refresh time is read when the request is built, so the section must still be
    /// in the player's state then.
    /// </summary>
    protected override IMessage GetRequestArgs(ShopCommand.BuyDailyOffer command) =>
        new pexaDTO.BuyShopOfferRequest
        {
            OfferId = command.Offer.Id,
            ShopType = command.ShopType,
            Price = { PriceOf(command) },
            NextRefreshTime = new()
            {
                Value = PlayerState.State.Shop.GetOffersSection(command.ShopType).NextRefreshTime.Value,
            },
        };

    protected override void HandleResponse(pexaDTO.ShopOfferBuyResult response, ShopCommand.BuyDailyOffer command) =>
        PlayerState.Change(player =>
        {
            HandleBuy(response.Order, PriceOf(command), player);
            // The offer is looked up again in the player being changed instead of marking the one
            // in the command. If the section no longer holds it, the order is still added and
            // nothing is marked.
            if (
                command.ShopType.IsDaily()
                && player.Shop.GetOneTimeOfferById(command.ShopType, command.Offer.Id) is { } offer
            )
                offer.Bought = true;
        });

    /// <summary>
    /// Needs the instance, because the price of a one-time offer is worked out through PlayerState.
    /// Select is lazy, so the conversion runs again each time the result is enumerated.
    /// </summary>
    IEnumerable<pexaDTO.Currency> PriceOf(ShopCommand.BuyDailyOffer command) =>
        PlayerState.PriceAsEnumerable(command.Offer).Select(DtoConverter.ToDto);
}
