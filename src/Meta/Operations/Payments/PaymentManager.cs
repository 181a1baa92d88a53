/*
 * Takes a purchase from the request to the player's orders, on top of PaymentManagerBase.
 * Initialize wires the sources: the store starts when the engine services are ready, receipts come
 * with the player, and a restored connection triggers CheckVerification. InitiatePurchase links
 * the offer and asks the store; SendToVerification passes a purchase to the server, whose answer
 * leads to ConfirmPurchase or OnVerificationFailed. The endings are raised as events for listeners
 * such as InAppStore. A flag for the running transaction and two sets of product ids record
 * whether a buyer still waits.
 */
using System.Reactive.Disposables;
using Engine.Injection;
using Engine.Reactive;
using Kestro.Networking;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Models.Payments;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Analytics;
using Pexa.Platform.Outside;
using MakePurchaseResponse = pexaDTO.MakePurchaseResponse;

namespace Pexa.Meta.Platform.Payments;

/// <summary>
/// Bundles the dependencies, so a subclass can pass them on as one argument. Tracker is optional;
/// without it, purchases aren't tracked.
/// </summary>
public sealed record PaymentServices(
    IStoreBilling Store,
    IMediator Mediator,
    INetworkConnectionState Connection,
    PexaNetworkChainObserver Chain,
    IReadonlyWorldContainer World,
    IInAppLinker Linker,
    IEventTracker? Tracker = null
);

/// <summary>Sells the products that the rules list. It lets the server verify each purchase, adds the resulting orders
/// to the player, and reports the result.</summary>
public class PaymentManager(PaymentServices services) : PaymentManagerBase(services.Store), IInitializable
{
    readonly ReactiveEvent<StoreProduct> _process = new();
    readonly ReactiveEvent<InitiatePurchaseEvent> _initiate = new();
    readonly ReactiveEvent<VerificationConfirmEvent> _confirmed = new();
    readonly ReactiveEvent<PurchaseFailedEvent> _failed = new();
    readonly ReactiveEvent<Unit> _deferred = new();
    readonly ReactiveEvent<VerificationFailedEvent> _verificationFailed = new();
    readonly ReactiveProperty<bool> _initialized = new();

    // Products whose purchase could not be verified. The buyer has already been told of an error and no longer waits.
    readonly HashSet<string> _failedVerification = [];
    /// <summary>
    /// Products whose payment the store has deferred. An id leaves when the purchase completes,
    /// fails without being sent to verification, or is found invalid.
    /// </summary>
    readonly HashSet<string> _awaitingPayment = [];
    /// <summary>
    /// Set by a successful start and cleared when a purchase completes, fails or is deferred.
    /// CompletePurchase reads it to tell whether the buyer still waits.
    /// </summary>
    bool _transactionInProgress;

    public IReadOnlyReactiveProperty<bool> Initialized => _initialized;
    public IObservable<StoreProduct> PurchaseProcess => _process;
    public IObservable<InitiatePurchaseEvent> PurchaseInitiate => _initiate;
    public IObservable<VerificationConfirmEvent> PurchaseConfirmed => _confirmed;
    public IObservable<PurchaseFailedEvent> PurchaseFailed => _failed;
    public IObservable<Unit> DeferredPurchase => _deferred;
    public IObservable<VerificationFailedEvent> VerificationFailed => _verificationFailed;
    /// <summary>
    /// InAppStore reads this at the start of each purchase, so an override may change its answer
    /// while the game runs.
    /// </summary>
    public virtual bool ShouldBlockUIOnPurchaseInitiation => true;
    public virtual PaymentSystemType PaymentSystemType => PaymentSystemType.Default;

    protected IMediator Mediator => services.Mediator;

    public void Initialize()
    {
        Log.Info("[PaymentSystem] start initialize payment system");
        Subscriptions.Add(services.Chain.OnEngineServicesInitialized.Subscribe(_ => InitializeStore()));
        Subscriptions.Add(services.Chain.PlayerReceived.Subscribe(SetReceipts));
        // Records each deferred product at once, while the debounced subscription below can merge
        // a burst into one notice.
        Subscriptions.Add(services.Store.Deferred.Subscribe(product => _awaitingPayment.Add(product.Id)));
        Subscriptions.Add(services.Store.Deferred.DebounceFrames().Subscribe(OnDeferredPurchase));
        services.Connection.OnNetworkEstablished += CheckVerification;
        // Ties the event handler to Subscriptions, so it is removed together with them.
        Subscriptions.Add(Disposable.Create(() => services.Connection.OnNetworkEstablished -= CheckVerification));
    }

    public InitiatePurchaseResult InitiatePurchase(string productId, string purchaseSource, int? shopOfferId)
    {
        // Linked before the store is asked, because SendToVerification gets the offer from the
        // linker and has no other source for it.
        if (shopOfferId is { } offer)
            services.Linker.Link(productId, offer);
        var result = InitiatePurchase(productId);
        // A refused purchase mustn't leave its offer linked, or a later purchase of the same
        // product could be sent to the server with it.
        if (result == InitiatePurchaseResult.Success)
            _transactionInProgress = true;
        else if (shopOfferId != null)
            services.Linker.Unlink(productId);
        // Raised for refusals too; listeners tell them apart by the result.
        _initiate.Raise(new(result, productId, purchaseSource));
        return result;
    }

    /// <summary>Returns the price as a text of the store. If the store doesn't know the product, the price of the rules
    /// is used; if they don't either, the result is empty.</summary>
    public virtual string GetLocalizedPrice(string inAppId)
    {
        if (GetProductMetadata(inAppId) is { localizedPriceString: { Length: > 0 } text })
            return text;
        var inApp = Mediator.FindInApp(inAppId);
        // The text for the current world comes first, then DefaultCashPrice. If the rules have
        // "4.99" as the default and nothing for this world, the result is "4.99".
        return inApp?.LocalPrice.GetValueOrDefault(services.World.World) ?? inApp?.DefaultCashPrice ?? "";
    }

    /// <summary>
    /// Prefers the store's price and currency, and falls back to the cash price of the rules, which
    /// counts as US dollars. Returns null, after logging an error, if neither has the product.
    /// </summary>
    public virtual InAppPriceInfo? GetPriceInfo(string inAppId)
    {
        if (GetProductMetadata(inAppId) is { isoCurrencyCode.Length: > 0 } metadata)
            return new(metadata.GetLocalizedPrice(), metadata.isoCurrencyCode);
        if (Mediator.FindInApp(inAppId) is { } inApp)
            return new(inApp.CashPrice, InAppPriceInfo.UsdCurrencyCode);
        Log.Error($"PaymentManager: GetPriceInfo. Failed to get InApp data for {inAppId}.");
        return null;
    }

    /// <summary>Whether the store has deferred a purchase of this product in this session, and it hasn't ended
    /// yet.</summary>
    public bool IsAwaitingPayment(string inAppId) => _awaitingPayment.Contains(inAppId);

    public void FetchAdditionalProducts() => FetchAdditionalProducts(GetProducts());

    public override void Dispose()
    {
        base.Dispose();
        // Completing the streams tells their subscribers that no more results will come.
        _confirmed.Complete();
        _failed.Complete();
        _verificationFailed.Complete();
        _deferred.Complete();
        _initialized.Dispose();
    }

    /// <summary>
    /// The list comes from the rules, so a product must be added there before the store is asked
    /// for it.
    /// </summary>
    protected override IEnumerable<ProductData> GetProducts() =>
        Mediator
            .Dispatch(new PaymentsQuery.GetInApp())
            .Select(inApp => new ProductData(inApp.ProductID, TypeOf(inApp)));

    protected override StoreProduct? GetOldSubscription() => null;

    protected override void OnInitialized()
    {
        Log.Info("[PaymentSystem] Payment system initialized True");
        base.OnInitialized();
        // Set after the base class has done its part, so whoever waits for this value runs after
        // that work.
        _initialized.Value = true;
    }

    protected override void ProcessPurchase(StoreProduct product)
    {
        // Raised before the base class handles the product, so listeners hear of it ahead of any
        // result.
        _process.Raise(product);
        base.ProcessPurchase(product);
    }

    /// <summary>Whether a verified purchase needs no further verification. A running subscription does, because it may
    /// have been renewed.</summary>
    protected override bool AdditionalIsVerified(ProductDataVerification p) =>
        p.productType != ProductType.Subscription
        || Mediator.Dispatch(new PaymentsQuery.GetActiveSubscription()) == null;

    protected override void SendToVerification(ProductDataVerification p)
    {
        // Both checks leave the purchase open, since the server hasn't judged it. The request
        // needs the numeric id of the rules, so a product that they don't list can't be sent.
        if (!services.Connection.IsNetworkEstablished())
            Postpone(p, VerificationFailedReason.NetworkIsNotEstablished);
        else if (Mediator.FindInApp(p.productid) is not { } inApp)
            Postpone(p, VerificationFailedReason.InvalidConfig);
        else
        {
            // One callback closes the purchase and grants the orders; the other reports why it
            // failed. The offer id is null if none is linked.
            var command = new PaymentsCommand.MakePurchase(
                inApp.ID,
                services.Linker.GetOfferId(p.productid),
                p,
                response => ConfirmPurchase(p, response),
                reason => OnVerificationFailed(p, reason)
            );
            Subscriptions.Add(Mediator.Dispatch(command).Subscribe());
        }
    }

    protected override void ProcessFailedRefreshReceipt(ProductDataVerification p)
    {
        base.ProcessFailedRefreshReceipt(p);
        Log.Error("PaymentManager: Failed to refresh app receipt, sending to verification anyway.");
        // A failed refresh doesn't end the purchase; the server still gets to decide.
        SendToVerification(p);
    }

    protected override void OnPostPurchaseFailed(
        StoreProduct product,
        PurchaseFailureReason reason,
        bool purchaseSendToVerification
    )
    {
        _transactionInProgress = false;
        // A purchase that goes on to verification hasn't ended, so its product stays listed as
        // awaiting payment.
        if (!purchaseSendToVerification)
            _awaitingPayment.Remove(product.Id);
        SetPurchaseFailed(new(product.Id, product.Receipt ?? "", reason, purchaseSendToVerification));
    }

    protected void ConfirmPurchase(ProductDataVerification verification, MakePurchaseResponse response)
    {
        // The purchase is closed in the store first, then the response is applied. No dialog is
        // forced, so the flag of the running transaction decides whether the buyer counts as
        // waiting.
        ConfirmPendingPurchase(verification);
        CompletePurchase(verification.productid, response, forceShowDialog: false);
    }

    protected void CompletePurchase(string productId, MakePurchaseResponse response, bool forceShowDialog)
    {
        // Computed before the flag is cleared below. A direct purchase finds the flag set and
        // gives true. A product that has failed verification gives false, even with
        // forceShowDialog. A deferred purchase that is paid later gives false if no other purchase
        // has set the flag since.
        var isAwaited = !_failedVerification.Contains(productId) && (forceShowDialog || _transactionInProgress);
        Mediator.Dispatch(new PaymentsCommand.CompleteInAppTransaction(response, isAwaited));
        Track(productId);
        _transactionInProgress = false;
        _awaitingPayment.Remove(productId);
        // Raised last, so subscribers find the orders already in the player's state.
        SetPurchaseConfirmed(new(productId));
    }

    protected virtual void SetPurchaseConfirmed(VerificationConfirmEvent confirmation)
    {
        Log.Info($"PaymentManager: SetPurchaseConfirmed product id = {confirmation.ProductId}");
        _confirmed.Raise(confirmation);
    }

    protected void SetPurchaseFailed(PurchaseFailedEvent failure) => _failed.Raise(failure);

    protected void SetVerificationFailed(VerificationFailedEvent failure)
    {
        Log.Info($"PaymentManager: SetVerificationFailed product id = {failure.ProductId}");
        // Marked before the event is raised. If the purchase is verified later, CompletePurchase
        // then knows that nobody waits for it.
        _failedVerification.Add(failure.ProductId);
        _transactionInProgress = false;
        _verificationFailed.Raise(failure);
    }

    /// <summary>
    /// Types other than Subscription are all sold as consumables.
    /// </summary>
    static ProductType TypeOf(InApp inApp) =>
        inApp.Type == InApp.InAppType.Subscription ? ProductType.Subscription : ProductType.Consumable;

    /// <summary>Reports that a purchase can't be verified now. It stays open in the store, and is verified when the
    /// game connects again.</summary>
    void Postpone(ProductDataVerification p, VerificationFailedReason reason)
    {
        Log.Error(reason.ToString());
        SetVerificationFailed(new(p.productid, reason));
    }

    void OnVerificationFailed(ProductDataVerification p, VerificationFailedReason reason)
    {
        // The purchase is closed, because otherwise the store would report it again at every start.
        if (reason == VerificationFailedReason.InvalidPurchase)
        {
            ConfirmPendingPurchase(p);
            _awaitingPayment.Remove(p.productid);
        }
        SetVerificationFailed(new(p.productid, reason));
    }

    /// <summary>
    /// Does nothing without a tracker or if the product isn't found. The product's own price and
    /// currency serve when GetPriceInfo returns null.
    /// </summary>
    void Track(string productId)
    {
        if (services.Tracker is { } tracker && FindProduct(productId) is { } product)
            tracker.TrackPurchase(
                product,
                GetPriceInfo(productId) ?? new(product.Price, product.Currency),
                PaymentSystemType
            );
    }

    /// <summary>
    /// A player without purchase data leaves the verified transactions as they are.
    /// </summary>
    void SetReceipts(pexaDTO.ExtendedPlayer player)
    {
        if (player.PrimaryPlayer?.Purchases is { } purchases)
            SetVerifiedTransaction(new(purchases.Receipts));
    }

    void OnDeferredPurchase(StoreProduct product)
    {
        Log.Info($"PaymentManager: OnDeferredPurchase ID = {product.Id}");
        // The buyer stops waiting here, because the payment may arrive much later. The flag would
        // otherwise make that late purchase look like one in progress.
        _transactionInProgress = false;
        _deferred.Raise(Unit.Default);
    }
}
