/*
 * Carries a purchase from the store's report to its confirmation. A purchase that is already
 * verified or has no receipt is confirmed in the store at once; any other joins a waiting list,
 * has its receipt renewed if required, and goes to the subclass's SendToVerification.
 * ConfirmPendingPurchase then takes it off the list, books its key and closes it in the store.
 * Until that happens, CheckVerification can send it again.
 */
using Newtonsoft.Json.Linq;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Payments;

public abstract partial class PaymentManagerBase
{
    readonly List<ProductDataVerification> _productsToVerification = [];

    // The products of the purchases that the server has confirmed, by the key of the purchase.
    Dictionary<string, string> _verifiedTransaction = [];

    /// <summary>Whether the receipt is renewed before each verification, if the store supports it.</summary>
    public bool AlwaysRequestIosReceipt { get; set; }
    public int CountVerifiedTransaction => _verifiedTransaction.Count;

    /// <summary>Sends the purchase to the server, and calls <see cref="ConfirmPendingPurchase"/> when the server has
    /// decided.</summary>
    protected abstract void SendToVerification(ProductDataVerification p);

    /// <summary>
    /// Can only veto: it is asked after the purchase was found among the booked ones, and false
    /// sends that purchase to the server again.
    /// </summary>
    protected virtual bool AdditionalIsVerified(ProductDataVerification p) => true;

    protected virtual void ProcessFailedRefreshReceipt(ProductDataVerification p) =>
        Log.Info("PaymentManager: IOS refresh app receipt fail!");

    protected virtual void OnPostPurchaseFailed(
        StoreProduct product,
        PurchaseFailureReason reason,
        bool purchaseSendToVerification
    ) { }

    protected virtual void ProcessPurchase(StoreProduct product) => CloseOrSendToVerification(product);

    protected virtual void OnPurchaseFailed(StoreProduct product, PurchaseFailureReason reason)
    {
        var report =
            $"PaymentManager: OnPurchaseFailed. Reason: {reason}\nProduct:\n    ID: {product.Id}\n"
            + $"    ProductType: {product.Type}";
        if (reason == PurchaseFailureReason.UserCancelled)
            Log.Warning(report);
        else
            Log.Error(report);
        if (reason == PurchaseFailureReason.PurchasingUnavailable)
            Log.Info("PaymentManager: IAP may be disabled in device settings.");

        // The store refuses a purchase if the last one of the same product is still open. In that case, the open
        // purchase is completed.
        var isStillOpen =
            reason == PurchaseFailureReason.DuplicateTransaction && product.Type != ProductType.NonConsumable;
        // The last argument is true only if the open purchase really went to the server. A
        // duplicate without a receipt, for example, is confirmed in the store and gives false.
        OnPostPurchaseFailed(product, reason, isStillOpen && CloseOrSendToVerification(product));
    }

    /// <summary>
    /// Replaces the bookings and keeps the given dictionary itself, so later confirmations add
    /// their keys to the caller's instance.
    /// </summary>
    protected void SetVerifiedTransaction(Dictionary<string, string> verified) => _verifiedTransaction = verified;

    /// <summary>Checks all purchases that are waiting for the server.</summary>
    protected void CheckVerification()
    {
        // Loops over a copy, because ConfirmPendingPurchase removes entries from the list, which
        // would break a direct enumeration.
        foreach (var purchase in _productsToVerification.ToArray())
        {
            if (IsVerified(purchase))
            {
                Log.Warning($"PaymentManager: CheckVerification {purchase.productid} is already verified, confirm");
                ConfirmPendingPurchase(purchase);
            }
            else
                FixReceiptAndSendToVerification(purchase);
        }
    }

    /// <summary>Completes the purchase in the store, so that the store doesn't report it again.</summary>
    protected void ConfirmPendingPurchase(ProductDataVerification data)
    {
        var key = data.GetUniquePurchaseToken();
        Log.Info($"PaymentManager: ConfirmPendingPurchase {data.productid}");
        _productsToVerification.RemoveAll(p => p.productid == data.productid && p.GetUniquePurchaseToken() == key);
        if (key != null)
            _verifiedTransaction.TryAdd(key, data.productid);
        // The store's product may not carry the transaction of this purchase, so a copy with the
        // right ID is confirmed.
        if (FindProduct(data.productid) is { } product)
            store.Confirm(product with { TransactionId = data.transactionID });
        else
            Log.Warning($"PaymentManager: ConfirmPendingPurchase product {data.productid} not found");
    }

    /// <returns>Whether the purchase was sent to the server.</returns>
    bool CloseOrSendToVerification(StoreProduct product)
    {
        var purchase = new ProductDataVerification(product);
        var name = $"PaymentManager:{product.Id}";
        if (IsVerified(purchase))
            return Close($"{name} is veryficated, complete");
        purchase.ShowExtraDialogIfVerificationComplete = true;
        if (string.IsNullOrEmpty(product.Receipt))
            return Close($"{name} has no receipt(maybe expired subscription), complete");

        // A transaction that is reported twice is listed once, but it is still sent again below.
        if (!_productsToVerification.Exists(p => p.transactionID == purchase.transactionID))
            _productsToVerification.Add(purchase);
        Log.Info($"{name} Sending to Verification, Pending");
        FixReceiptAndSendToVerification(purchase);
        return true;

        bool Close(string reason)
        {
            Log.Info(reason);
            store.Confirm(product);
            return false;
        }
    }

    /// <summary>
    /// Either key will do, but it must be booked for the same product: a key booked for "a" doesn't
    /// verify a purchase of "b".
    /// </summary>
    bool IsVerified(ProductDataVerification p)
    {
        return (IsBookedAs(p.transactionID) || IsBookedAs(p.GetUniquePurchaseToken())) && AdditionalIsVerified(p);

        bool IsBookedAs(string? key) => key != null && _verifiedTransaction.GetValueOrDefault(key) == p.productid;
    }

    void FixReceiptAndSendToVerification(ProductDataVerification p)
    {
        if (!AlwaysRequestIosReceipt || store is not IReceiptRefresher refresher)
        {
            SendToVerification(p);
            return;
        }
        Log.Info("PaymentManager: receipt is not valid");
        // Disposing Subscriptions also cancels a refresh that is still running, and the purchase
        // is then not sent.
        Subscriptions.Add(refresher.RefreshReceipt().Subscribe(payload => OnReceiptRefreshed(p, payload)));
    }

    void OnReceiptRefreshed(ProductDataVerification p, string? payload)
    {
        // Without a new payload nothing is sent. The purchase stays on the waiting list, so the
        // next CheckVerification tries again.
        if (payload == null)
        {
            ProcessFailedRefreshReceipt(p);
            return;
        }
        Log.Info("PaymentManager: update receipt: ");
        // The receipt isn't null here, since CloseOrSendToVerification lists only purchases that
        // have one. Only its Payload is replaced; the other members stay as the store issued them.
        var receipt = JObject.Parse(p.productReceipt!);
        receipt["Payload"] = payload;
        p.UpdateReceipt(receipt.ToString());
        SendToVerification(p);
    }
}
