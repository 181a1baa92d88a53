using System.Reactive;

namespace Pexa.Meta.Platform.Payments;

/// <summary>Where a purchase was started.</summary>
public enum PurchaseSource
{
    Shop,
    PopUp,
    FandraPass,
}

/// <summary>How the store describes a product, in the player's language and currency.</summary>
public sealed record ProductMetadata(
    string localizedPriceString,
    string localizedTitle,
    string localizedDescription,
    string isoCurrencyCode,
    decimal localizedPrice
);

/// <summary>Sells products for money. The stream of a purchase gives a value once the server has confirmed it or the
/// store has deferred it. If the player cancels, it completes without a value. Otherwise it ends with an error that the
/// player has already seen.</summary>
public interface IInAppStore
{
    IObservable<Unit> Buy(string inAppId, PurchaseSource purchaseSource);
    IObservable<Unit> Buy(IProduct product, PurchaseSource purchaseSource);
    string GetLocalizedPrice(string inAppId);
    ProductMetadata? GetProductMetadata(string id);

    /// <summary>Whether this product is bought, and its payment still waits to be approved.</summary>
    bool IsAwaitingPayment(string inAppId);
}

public enum PurchaseRestoreStatus
{
    Done,
    Wait,
    Error,
}

public interface IPurchaseRestorer
{
    IObservable<PurchaseRestoreStatus> RestorePurchase();
}
