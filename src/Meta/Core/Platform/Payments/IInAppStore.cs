using System.Reactive;

namespace Pexa.Meta.Platform.Payments;

/// <summary>Where a purchase was started.</summary>
public enum PurchaseSource
{
    Shop,
    PopUp,
    FandraPass,
}

/// <summary>What the store says of a product, in the player's language and currency.</summary>
public sealed record ProductMetadata(
    string localizedPriceString,
    string localizedTitle,
    string localizedDescription,
    string isoCurrencyCode,
    decimal localizedPrice
);

/// <summary>Sells for money. A purchase is one stream: it gives a value once the server has booked it or the store
/// has deferred it, ends without one when the player cancels, and else ends in an error, which the player has been
/// shown.</summary>
public interface IInAppStore
{
    IObservable<Unit> Buy(string inAppId, PurchaseSource purchaseSource);
    IObservable<Unit> Buy(IProduct product, PurchaseSource purchaseSource);
    string GetLocalizedPrice(string inAppId);
    ProductMetadata? GetProductMetadata(string id);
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
