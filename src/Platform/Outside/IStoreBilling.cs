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

/// <summary>What a store is asked to sell.</summary>
public sealed record ProductData(string productId, ProductType productType);

/// <param name="Receipt">With the transaction, once it is bought.</param>
/// <param name="IsAvailable">The store sells it now; some only show a product.</param>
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

/// <summary>A store that takes the player's money. Like all outside services it answers on the main thread, and a build
/// that has one brings it.</summary>
public interface IStoreBilling
{
    IReadOnlyList<StoreProduct> Products { get; }

    /// <summary>Told again at each start until it is confirmed.</summary>
    IObservable<StoreProduct> Purchased { get; }
    IObservable<(StoreProduct Product, PurchaseFailureReason Reason)> Failed { get; }

    /// <summary>Not paid yet.</summary>
    IObservable<StoreProduct> Deferred { get; }

    /// <summary>Tells once whether the store can be used.</summary>
    IObservable<bool> Initialize(IEnumerable<ProductData> products);

    /// <summary>Adds to the products. Tells once whether that worked.</summary>
    IObservable<bool> Fetch(IEnumerable<ProductData> products);
    void Buy(string productId);
    void Confirm(StoreProduct product);
    IObservable<bool> Restore();
}

/// <summary>A store whose receipts go stale.</summary>
public interface IReceiptRefresher
{
    /// <summary>Tells once: the new payload, or null.</summary>
    IObservable<string?> RefreshReceipt();
}

/// <summary>A store in which one subscription takes the place of another. The outcome comes as that of any
/// purchase.</summary>
public interface ISubscriptionUpdater
{
    void UpdateSubscription(StoreProduct oldProduct, StoreProduct newProduct);
}
