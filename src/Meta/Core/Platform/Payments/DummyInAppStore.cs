/*
 * Answers each store call with a fixed value and keeps no state: a purchase never emits, completes
 * or fails, so a caller that waits for its end waits forever, while a restore reports Done at
 * once.
 */
using System.Reactive;

namespace Pexa.Meta.Platform.Payments;

/// <summary>The store of a beta build, which sells nothing.</summary>
public sealed class DummyInAppStore : IInAppStore, IPurchaseRestorer
{
    public IObservable<Unit> Buy(string inAppId, PurchaseSource purchaseSource) => Observable.Never<Unit>();

    public IObservable<Unit> Buy(IProduct product, PurchaseSource purchaseSource) => Observable.Never<Unit>();

    public string GetLocalizedPrice(string inAppId) => "";

    public ProductMetadata? GetProductMetadata(string id) => new("", "", "", "", 0);

    public bool IsAwaitingPayment(string inAppId) => false;

    public IObservable<PurchaseRestoreStatus> RestorePurchase() => Observable.Return(PurchaseRestoreStatus.Done);
}
