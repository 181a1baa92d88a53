namespace Pexa.Platform.Outside;

public enum ProductType
{
    Consumable,
    NonConsumable,
    Subscription,
}

public enum PurchaseFailureReason
{
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
}

/// <summary>Product that the store is asked to sell.</summary>
public sealed record ProductData(string productId, ProductType productType);

/// <param name="Receipt">Receipt of the purchase; like <paramref name="TransactionId"/>, null until the product is
/// bought.</param>
/// <param name="IsAvailable">Whether the product can be bought now. Some stores only show a product.</param>
public sealed record StoreProduct(
    string Id,
    ProductType Type,
    string PriceText,
    decimal Price,
    string Currency,
    string? Receipt = null,
    string? TransactionId = null,
    string? Title = null,
    bool IsAvailable = true
);

/// <summary>Store that sells for money. A build that has a store provides an implementation, whose callbacks run on the
/// main thread like those of all outside services.</summary>
public interface IStoreBilling
{
    IReadOnlyList<StoreProduct> Products { get; }

    /// <summary>Purchases that aren't confirmed yet. They are reported again at each start until <see cref="Confirm"/>
    /// is called.</summary>
    IObservable<StoreProduct> Purchased { get; }
    IObservable<(StoreProduct Product, PurchaseFailureReason Reason)> Failed { get; }

    /// <summary>Purchases whose payment is still pending. One is reported again when its product is bought once more
    /// meanwhile.</summary>
    IObservable<StoreProduct> Deferred { get; }

    /// <summary>Connects to the store. The stream reports once whether it can be used.</summary>
    IObservable<bool> Initialize(IEnumerable<ProductData> products);

    /// <summary>Requests further products. The stream reports once whether that worked.</summary>
    IObservable<bool> Fetch(IEnumerable<ProductData> products);
    void Buy(string productId);
    void Confirm(StoreProduct product);
    IObservable<bool> Restore();
}

/// <summary>Store whose receipts must be refreshed.</summary>
public interface IReceiptRefresher
{
    /// <summary>Refreshes the receipt. The stream reports once: the new payload, or null.</summary>
    IObservable<string?> RefreshReceipt();
}

/// <summary>Store that can replace one subscription by another. The result is reported like that of any
/// purchase.</summary>
public interface ISubscriptionUpdater
{
    void UpdateSubscription(StoreProduct oldProduct, StoreProduct newProduct);
}
