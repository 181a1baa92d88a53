using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Payments;

public enum InitiatePurchaseResult
{
    Success,
    ProductNull,
    ControllerNull,
    NoInternetConnection,
}

/// <summary>Connects a store with the game. A purchase stays open in the store until the server has verified it, so
/// that none is lost if the game crashes.</summary>
public abstract partial class PaymentManagerBase(IStoreBilling store) : IDisposable
{
    readonly SerialDisposable _storeEvents = new();
    ProductData[]? _productsToFetch;
    bool _initializeInProgress;
    bool _isReady;

    protected CompositeDisposable Subscriptions { get; } = [];

    /// <summary>Returns the products in the order of the store.</summary>
    public List<ProductMetadata> GetProductsMetadata() =>
        IsReadyFor(nameof(GetProductsMetadata)) ? [.. store.Products.Select(product => product.GetMetadata())] : [];

    public ProductMetadata? GetProductMetadata(string id) =>
        IsReadyFor(nameof(GetProductMetadata)) ? FindProduct(id)?.GetMetadata() : null;

    /// <summary>Starts a purchase. The store reports the result later.</summary>
    public virtual InitiatePurchaseResult InitiatePurchase(string id)
    {
        Log.Info($"PaymentManager: InitiatePurchase {id}");
        if (!IsReadyFor(nameof(InitiatePurchase)))
            return InitiatePurchaseResult.ControllerNull;
        if (FindProduct(id) is not { IsAvailable: true } product)
        {
            Log.Warning("PaymentManager: InitiatePurchase. Product not found or is not available for purchase");
            return InitiatePurchaseResult.ProductNull;
        }
        var replaced = product.Type == ProductType.Subscription ? GetOldSubscription() : null;
        if (replaced != null && store is ISubscriptionUpdater updater)
        {
            Log.Info($"PaymentManager: UpdateSubscription new {id} old {replaced.Id} ");
            updater.UpdateSubscription(replaced, product);
        }
        else
            store.Buy(id);
        return InitiatePurchaseResult.Success;
    }

    /// <param name="res">Is called with whether the request succeeded, or with null if the store isn't ready. The
    /// restored purchases themselves are reported like new ones.</param>
    public virtual void RestoreIosPurchase(Action<bool?> res)
    {
        if (!_isReady)
        {
            Log.Error("PaymentManager: RestoreIosPurchase _extensions == null, you try to restore before initialize?");
            res.InvokeSafe(null);
            return;
        }
        Subscriptions.Add(store.Restore().Subscribe(OnAnswer));

        void OnAnswer(bool isRestored)
        {
            if (isRestored)
                Log.Info("PaymentManager: RestoreIosPurchase success");
            else
                Log.Error("PaymentManager: RestoreIosPurchase failed");
            res.InvokeSafe(isRestored);
        }
    }

    /// <summary>Always gives an empty history, because the server keeps it. If a store has a history of its own, use
    /// <see cref="BillingHelper"/>.</summary>
    public static void QueryPurchaseHistory(Action<List<PurchaseHistoryRecord>> callback) => callback.InvokeSafe([]);

    public virtual void Dispose()
    {
        _storeEvents.Dispose();
        Subscriptions.Dispose();
    }

    protected abstract IEnumerable<ProductData> GetProducts();

    /// <summary>Returns the subscription that a new subscription replaces.</summary>
    protected abstract StoreProduct? GetOldSubscription();

    protected StoreProduct? FindProduct(string id) => store.Products.FirstOrDefault(product => product.Id == id);

    /// <summary>Starts the store. After a failure it may be called again.</summary>
    protected void InitializeStore()
    {
        if (_isReady || _initializeInProgress)
            return;
        _initializeInProgress = true;
        _storeEvents.Disposable = new CompositeDisposable(
            store.Purchased.Subscribe(ProcessPurchase),
            store.Failed.Subscribe(failure => OnPurchaseFailed(failure.Product, failure.Reason)),
            store.Initialize(GetProducts()).Subscribe(OnStoreAnswer)
        );
    }

    protected virtual void OnInitialized()
    {
        if (_productsToFetch is { } waiting)
        {
            Log.Info("PaymentManager: OnInitialized delay fetch");
            _productsToFetch = null;
            FetchAdditionalProducts(waiting);
        }
        foreach (var product in store.Products)
            if (product.Type == ProductType.Subscription && string.IsNullOrEmpty(product.Receipt))
                Log.Info($"PaymentManager:{product.Id} no receipt");
    }

    /// <summary>Asks the store for further products. While the store isn't ready, only the last request is
    /// kept.</summary>
    protected void FetchAdditionalProducts(IEnumerable<ProductData> products)
    {
        Log.Info("PaymentManager: FetchAdditionalProducts");
        if (_isReady)
        {
            Subscriptions.Add(store.Fetch(products).Subscribe(OnFetched));
            return;
        }
        Log.Info("PaymentManager: FetchAdditionalProducts _controller == null - delay fetch");
        _productsToFetch = [.. products];
    }

    static void OnFetched(bool isFetched) =>
        Log.Info(isFetched ? "PaymentManager: OnFetchSuccess" : "PaymentManager: OnFetchFail");

    void OnStoreAnswer(bool isReady)
    {
        _initializeInProgress = false;
        _isReady = isReady;
        if (isReady)
            OnInitialized();
        else
            Log.Error("PaymentManager: OnInitializeFailed PurchasingUnavailable");
    }

    bool IsReadyFor(string operation)
    {
        if (!_isReady)
            Log.Warning($"PaymentManager: {operation} Iapp not initialized");
        return _isReady;
    }
}
