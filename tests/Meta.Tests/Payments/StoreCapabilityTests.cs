/*
 * Drives PaymentManagerBase with two nested fakes and checks what it asks of a store and what it
 * sends for verification. Manager opens up the protected steps and collects outgoing verifications
 * in Sent, while Store notes requests in Calls and answers at once, so no test has to wait.
 * Manager.Start initializes the store, and several tests depend on what is called before it and
 * what after.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Engine.Hosting;
using Newtonsoft.Json.Linq;
using Pexa.Meta.Platform.Payments;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Tests.Payments;

/// <summary>Tests what the test store can't do, with a store that can.</summary>
public sealed class StoreCapabilityTests : IDisposable
{
    static readonly StoreProduct Silver = new("silver", ProductType.Subscription, "$1", 1, "USD");
    static readonly StoreProduct Gold = Silver with { Id = "gold" };
    static readonly StoreProduct SoldOut = Silver with { Id = "sold out", IsAvailable = false };

    readonly Store _store = new();
    readonly Manager _manager;

    public StoreCapabilityTests()
    {
        Log.Quiet = true;
        _manager = new(_store);
    }

    public void Dispose() => _manager.Dispose();

    [Fact]
    public void Of_the_products_wanted_before_the_start_only_the_last_are_fetched()
    {
        _manager.Fetch("first");
        _manager.Fetch("second");
        // Before the start nothing may reach the store. The later request then replaces the
        // earlier one instead of queuing behind it.
        Assert.Empty(_store.Calls);

        _manager.Start();
        Assert.Equal(["fetch second"], _store.Calls);
    }

    [Fact]
    public void A_new_subscription_takes_the_place_of_the_old_one()
    {
        _manager.Start();
        Assert.Equal(InitiatePurchaseResult.Success, _manager.InitiatePurchase(Gold.Id));
        // The manager finds Silver as the old subscription, and the store can update
        // subscriptions, so the purchase goes to UpdateSubscription and no "buy gold" is noted.
        Assert.Equal(["change silver to gold"], _store.Calls);
    }

    [Fact]
    public void What_the_store_only_shows_can_not_be_bought()
    {
        _manager.Start();
        // SoldOut is among the store's products, but as it isn't available it is treated like a
        // product that doesn't exist.
        Assert.Equal(InitiatePurchaseResult.ProductNull, _manager.InitiatePurchase(SoldOut.Id));
        Assert.Empty(_store.Calls);
    }

    [Theory]
    [InlineData(false, "stale")]
    [InlineData(true, "fresh")]
    public void What_is_restored_goes_to_the_server_with_a_receipt_renewed_on_request(bool renews, string payload)
    {
        var answers = new List<bool?>();
        _manager.AlwaysRequestIosReceipt = renews;
        // Asked before the start, the manager answers null and restores nothing. Only the call
        // after the start answers true and sends something, which Assert.Single relies on.
        _manager.RestoreIosPurchase(answers.Add);
        _manager.Start();
        _manager.RestoreIosPurchase(answers.Add);

        Assert.Equal([null, true], answers);
        Assert.Equal(payload, (string?)JObject.Parse(Assert.Single(_manager.Sent).productReceipt!)["Payload"]);
    }

    sealed class Manager(IStoreBilling store) : PaymentManagerBase(store)
    {
        public List<ProductDataVerification> Sent { get; } = [];

        public void Start() => InitializeStore();

        public void Fetch(string id) => FetchAdditionalProducts([new(id, ProductType.Consumable)]);

        protected override IEnumerable<ProductData> GetProducts() => [];

        protected override StoreProduct GetOldSubscription() => Silver;

        protected override void SendToVerification(ProductDataVerification p) => Sent.Add(p);
    }

    /// <summary>
    /// The two extra interfaces matter: through them the manager can renew a receipt and exchange a
    /// subscription.
    /// </summary>
    sealed class Store : IStoreBilling, IReceiptRefresher, ISubscriptionUpdater
    {
        readonly Subject<StoreProduct> _purchased = new();

        public List<string> Calls { get; } = [];
        public IReadOnlyList<StoreProduct> Products => [Silver, Gold, SoldOut];
        public IObservable<StoreProduct> Purchased => _purchased;
        public IObservable<StoreProduct> Deferred => Observable.Never<StoreProduct>();
        public IObservable<(StoreProduct Product, PurchaseFailureReason Reason)> Failed =>
            Observable.Never<(StoreProduct, PurchaseFailureReason)>();

        public IObservable<bool> Initialize(IEnumerable<ProductData> products) => Observable.Return(true);

        public IObservable<bool> Fetch(IEnumerable<ProductData> products)
        {
            // Single throws if a fetch asks for several products, so merged requests would fail
            // the test too.
            Calls.Add($"fetch {products.Single().productId}");
            return Observable.Return(true);
        }

        public IObservable<bool> Restore()
        {
            // The purchase is emitted before Restore returns, so the manager receives it ahead of
            // the result. Its receipt says "stale", and RefreshReceipt offers "fresh" in its
            // place.
            _purchased.OnNext(Silver with { TransactionId = "1", Receipt = """{"Payload":"stale"}""" });
            return Observable.Return(true);
        }

        public IObservable<string?> RefreshReceipt() => Observable.Return("fresh");

        public void Buy(string productId) => Calls.Add($"buy {productId}");

        public void Confirm(StoreProduct product) => Calls.Add($"confirm {product.Id}");

        public void UpdateSubscription(StoreProduct oldProduct, StoreProduct newProduct) =>
            Calls.Add($"change {oldProduct.Id} to {newProduct.Id}");
    }
}
