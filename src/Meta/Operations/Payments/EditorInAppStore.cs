/*
 * Sends purchases straight to the server and leaves prices, metadata and pending payments to
 * PaymentManager. Both public Buy methods end in the private one, which looks up the product,
 * sends the request and applies the answer through PaymentsCommand.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Pexa.Meta.Models.Payments;
using Pexa.Meta.Operations;
using MakePurchaseResponse = pexaDTO.MakePurchaseResponse;
using RequestErrorCode = pexaDTO.RequestErrorCode;

namespace Pexa.Meta.Platform.Payments;

/// <summary>Buys products without a store and without a receipt. Only a server for testers accepts that.</summary>
public sealed class EditorInAppStore(PaymentManager payments, IARPCExecutor executor, IMediator mediator)
    : IInAppStore,
        IPurchaseRestorer
{
    /// <summary>
    /// The named argument selects the private overload. Without a shop offer, PromoId stays null.
    /// </summary>
    public IObservable<Unit> Buy(string inAppId, PurchaseSource purchaseSource) => Buy(inAppId, shopOfferId: null);

    public IObservable<Unit> Buy(IProduct product, PurchaseSource purchaseSource) =>
        Buy(product.OfferInApp ?? "", product.Id);

    public string GetLocalizedPrice(string inAppId) => payments.GetLocalizedPrice(inAppId);

    public ProductMetadata? GetProductMetadata(string id) => payments.GetProductMetadata(id);

    public bool IsAwaitingPayment(string inAppId) => payments.IsAwaitingPayment(inAppId);

    /// <summary>
    /// Nothing is looked up here: the result is Done at once.
    /// </summary>
    public IObservable<PurchaseRestoreStatus> RestorePurchase() => Observable.Return(PurchaseRestoreStatus.Done);

    /// <summary>
    /// Nothing is sent until someone subscribes, and each subscription sends a purchase of its own,
    /// so a caller should subscribe once per purchase.
    /// </summary>
    IObservable<Unit> Buy(string inAppId, int? shopOfferId) =>
        Observable.Create<Unit>(observer =>
        {
            if (mediator.FindInApp(inAppId) is { } inApp)
                Send(new() { PurchaseId = inApp.ID, PromoId = shopOfferId }, observer);
            else
                observer.OnError(new InvalidOperationException($"inAppData for {inAppId} not found"));

            // The answer is applied even if nobody waits for it any more, because the server has already booked the
            // purchase.
            return Disposable.Empty;
        });

    void Send(pexaDTO.MakePurchaseRequest purchase, IObserver<Unit> observer)
    {
        var request = executor.Execute<MakePurchaseResponse>(MSP.Request.MAKE_PURCHASE, purchase);
        // A failed request reaches the buyer as the same general error, whatever code the server
        // gave.
        request.OverrideErrorHandler(result =>
        {
            result.HandleErrors(RequestErrorCode.PurchaseIsNotValid, RequestErrorCode.PurchaseLootIsNotValid);
            if (!result.Success)
                observer.OnError(new InvalidOperationException("Verification failed"));
        });
        // The transaction is completed inside Select, so the buyer is notified only after the
        // command has been dispatched.
        request
            .Select(response =>
                mediator.Dispatch(new PaymentsCommand.CompleteInAppTransaction(response, RegularlyComplete: true))
            )
            .Subscribe(observer);
    }
}
