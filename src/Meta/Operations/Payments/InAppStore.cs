/*
 * Turns the event streams of PaymentManager into one stream per purchase or restore, and starts
 * the work only when a caller subscribes. Buy refuses to begin while a UI block is held or the
 * network is down; otherwise Start listens for the first outcome of the product and then asks the
 * manager to begin. An outcome pairs what the subscriber receives with an optional message key,
 * and Report delivers both. The held UI blocks are shared state: they lock the menus and also mark
 * a transaction as running.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Kestro.Libs.Platform;
using Kestro.Networking;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Models.Payments;
using Pexa.Platform;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Payments;

/// <summary>Offers each purchase as a stream, blocks the menus until it has ended, and shows its errors. A purchase
/// continues even if its subscriber unsubscribes.</summary>
public sealed class InAppStore(
    PaymentManager payments,
    IErrorNotifier<string> notifier,
    IUIBlockerDataQueue blocks,
    INetworkConnectionState connection,
    InAppStore.AliasConfig? aliases = null
) : IInAppStore, IPurchaseRestorer, IDisposable
{
    readonly AliasConfig _aliases = aliases ?? new();
    /// <summary>
    /// Blocks that are still held. A count above zero makes Buy refuse, so a running restore keeps
    /// purchases out too.
    /// </summary>
    readonly CompositeDisposable _blocks = [];
    /// <summary>
    /// Subscriptions to the notices, held until Dispose ends them.
    /// </summary>
    readonly CompositeDisposable _notices = [];

    /// <summary>The keys of the error messages.</summary>
    public sealed record AliasConfig(
        string PurchaseInitError = "purchase_init_error",
        string PurchaseCommonError = "purchase_common_error",
        string PurchaseVerificationError = "purchase_verification_error",
        string PurchaseServerConnectionError = "purchase_server_connection_error",
        string ConnectionServerError = "connect_server_error",
        string DeferredPurchase = "deferred_purchase",
        string DiskFull = "start_trouble_disk_full"
    );

    /// <summary>The result of a purchase: what its subscriber gets, and the key of the text that the player
    /// sees.</summary>
    sealed record Outcome(IObservable<Unit> Result, string? Alias = null)
    {
        /// <summary>
        /// Gives one value and completes. OutcomesOf reuses it for a deferred payment, with a
        /// message key added.
        /// </summary>
        public static readonly Outcome Bought = new(Observable.Return(Unit.Default));
        /// <summary>
        /// Completes without a value, so a caller can tell a cancelled purchase from a finished
        /// one, and has no key, so no text is shown.
        /// </summary>
        public static readonly Outcome Cancelled = new(Observable.Empty<Unit>());

        public static Outcome Failed(Exception error, string alias) => new(Observable.Throw<Unit>(error), alias);
    }

    public IObservable<Unit> Buy(string inAppId, PurchaseSource purchaseSource) => Buy(inAppId, purchaseSource, null);

    /// <summary>
    /// The shop product's id goes along as the offer id, which PaymentManager links to the store
    /// product before the purchase starts. The overload with only an in-app id links nothing.
    /// </summary>
    public IObservable<Unit> Buy(IProduct product, PurchaseSource purchaseSource) =>
        Buy(product.OfferInApp ?? "", purchaseSource, product.Id);

    public string GetLocalizedPrice(string inAppId) => payments.GetLocalizedPrice(inAppId);

    public ProductMetadata? GetProductMetadata(string id) => payments.GetProductMetadata(id);

    public bool IsAwaitingPayment(string inAppId) => payments.IsAwaitingPayment(inAppId);

    public IObservable<PurchaseRestoreStatus> RestorePurchase()
    {
        if (PlatformExt.Running != HostPlatform.IPhonePlayer)
            return Observable.Throw<PurchaseRestoreStatus>(new NotSupportedException("Unsupported platform"));
        return Observable.Create<PurchaseRestoreStatus>(observer =>
        {
            // Held until the store calls back, so Buy refuses new purchases meanwhile.
            var block = Block("RestorePurchase");
            payments.RestoreIosPurchase(isRestored =>
            {
                // Released before the observer is told, so a subscriber that reacts by buying
                // isn't refused because of this block.
                block.Dispose();
                observer.OnNext(StatusOf(isRestored));
                observer.OnCompleted();
            });
            // Unsubscribing doesn't cancel the restore; the callback still releases the block.
            return Disposable.Empty;
        });
    }

    public void Dispose()
    {
        _blocks.Dispose();
        _notices.Dispose();
    }

    static PurchaseRestoreStatus StatusOf(bool? isRestored) =>
        isRestored switch
        {
            true => PurchaseRestoreStatus.Done,
            false => PurchaseRestoreStatus.Error,
            null => PurchaseRestoreStatus.Wait,
        };

    Outcome OutcomeOf(PurchaseFailedEvent failure) =>
        failure.Reason == PurchaseFailureReason.UserCancelled
            ? Outcome.Cancelled
            : Outcome.Failed(
                new PurchaseFailedException(failure.Reason, verificationFailed: false),
                _aliases.PurchaseCommonError
            );

    /// <summary>
    /// Only InvalidPurchase is shown as a verification error. Other reasons, such as InvalidConfig,
    /// get the text about the server connection. The flag verificationFailed lets the subscriber
    /// tell these failures from those of the store.
    /// </summary>
    Outcome OutcomeOf(VerificationFailedEvent failure) =>
        Outcome.Failed(
            new PurchaseFailedException(PurchaseFailureReason.Unknown, verificationFailed: true),
            failure.Reason == VerificationFailedReason.InvalidPurchase
                ? _aliases.PurchaseVerificationError
                : _aliases.PurchaseServerConnectionError
        );

    IObservable<Unit> Buy(string inAppId, PurchaseSource source, int? shopOfferId) =>
        Observable.Create<Unit>(observer =>
        {
            // This error goes straight to the observer without a notice, whereas a missing
            // connection passes through Report and shows its text.
            if (_blocks.Count > 0)
                observer.OnError(new InvalidOperationException("Transaction in progress"));
            else if (!connection.IsNetworkEstablished())
                Report(
                    Outcome.Failed(
                        new InvalidOperationException("ConnectionServerError"),
                        _aliases.ConnectionServerError
                    ),
                    observer
                );
            else
                Start(inAppId, source, shopOfferId, observer);
            return Disposable.Empty;
        });

    void Start(string inAppId, PurchaseSource source, int? shopOfferId, IObserver<Unit> observer)
    {
        // If the payment system wants no block, an empty disposable takes its place, so End can
        // dispose it in either case.
        var block = payments.ShouldBlockUIOnPurchaseInitiation ? Block("In app purchase") : Disposable.Empty;
        // Subscribed before the purchase is initiated, because an outcome raised during that call
        // would otherwise be missed. Take(1) lets only the first outcome end the purchase.
        var subscription = OutcomesOf(inAppId).Take(1).Subscribe(End);
        if (TryInitiate(inAppId, source, shopOfferId) is not { } failure)
            return;
        // The listener is dropped so that a later event for the same product can't report to this
        // observer again.
        subscription.Dispose();
        End(failure);

        void End(Outcome outcome)
        {
            // The block goes first, so the subscriber can start another purchase from its
            // callback.
            block.Dispose();
            Report(outcome, observer);
        }
    }

    /// <summary>Asks the store to sell the product. Returns null if it does, and else why the purchase has ended.</summary>
    Outcome? TryInitiate(string inAppId, PurchaseSource source, int? shopOfferId)
    {
        try
        {
            return payments.InitiatePurchase(inAppId, source.ToString(), shopOfferId) == InitiatePurchaseResult.Success
                ? null
                : Outcome.Failed(
                    new InvalidOperationException("unable to initiate purchase"),
                    _aliases.PurchaseInitError
                );
        }
        catch (Exception error)
        {
            // The exception becomes an outcome instead of escaping, so Start can still release the
            // block.
            Log.Error($"The purchase of {inAppId} can't begin: {error.Message}");
            return Outcome.Failed(error, SaveSpace.IsDiskFull(error) ? _aliases.DiskFull : _aliases.PurchaseInitError);
        }
    }

    /// <summary>
    /// Failures already sent to verification are skipped, since the verification events decide
    /// them. The deferred event carries no product id and so isn't filtered; it gives the
    /// subscriber the value of Bought and the player the deferred text.
    /// </summary>
    IObservable<Outcome> OutcomesOf(string inAppId) =>
        Observable.Merge(
            payments.PurchaseConfirmed.Where(e => e.ProductId == inAppId).Select(_ => Outcome.Bought),
            payments.PurchaseFailed.Where(e => e.ProductId == inAppId && !e.IsSentToVerification).Select(OutcomeOf),
            payments.VerificationFailed.Where(e => e.ProductId == inAppId).Select(OutcomeOf),
            payments.DeferredPurchase.Select(_ => Outcome.Bought with { Alias = _aliases.DeferredPurchase })
        );

    void Report(Outcome outcome, IObserver<Unit> observer)
    {
        if (outcome.Alias != null)
            _notices.Add(notifier.CreateNotify(outcome.Alias).Subscribe());
        outcome.Result.Subscribe(observer);
    }

    IDisposable Block(string reason)
    {
        var block = blocks.BlockWhileWaiting(reason);
        _blocks.Add(block);
        // Remove also disposes the block, which is what unlocks the UI. Disposable.Create runs its
        // action once, so disposing the handle again has no effect.
        return Disposable.Create(() => _blocks.Remove(block));
    }
}
