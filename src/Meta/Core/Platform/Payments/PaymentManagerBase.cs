using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Payments;

public enum InitiatePurchaseResult
{
    Success,
    ProductNull,
    ControllerNull,
    NoInternetConnection,
}

/// <summary>Stands between a store and the game. A purchase stays open in the store until the server has verified it,
/// so none is lost to a crash.</summary>
public abstract partial class PaymentManagerBase(IStoreBilling store) : IDisposable
{
    readonly SerialDisposable _storeEvents = new();
    ProductData[]? _productsToFetch;
    bool _initializeInProgress;
    bool _isReady;

    protected CompositeDisposable Subscriptions { get; } = [];

    /// <summary>In the store's order.</summary>
    public List<ProductMetadata> GetProductsMetadata() =>
        IsReadyFor(nameof(GetProductsMetadata)) ? [.. store.Products.Select(product => product.GetMetadata())] : [];

    public ProductMetadata? GetProductMetadata(string id) =>
        IsReadyFor(nameof(GetProductMetadata)) ? FindProduct(id)?.GetMetadata() : null;

    /// <summary>Only starts it: the store tells the outcome later.</summary>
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

    /// <param name="res">Gets null when the store isn't there to be asked. What is restored comes as a
    /// purchase.</param>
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

    /// <summary>Always empty: the server keeps the history. <see cref="BillingHelper"/> asks a store that has its
    /// own.</summary>
    public static void QueryPurchaseHistory(Action<List<PurchaseHistoryRecord>> callback) => callback.InvokeSafe([]);

    public virtual void Dispose()
    {
        _storeEvents.Dispose();
        Subscriptions.Dispose();
    }

    protected abstract IEnumerable<ProductData> GetProducts();

    /// <summary>The one that a new subscription replaces.</summary>
    protected abstract StoreProduct? GetOldSubscription();

    protected StoreProduct? FindProduct(string id) => store.Products.FirstOrDefault(product => product.Id == id);

    /// <summary>May be called again after a failure.</summary>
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

    /// <summary>Before the store is ready, only the last request is kept.</summary>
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
