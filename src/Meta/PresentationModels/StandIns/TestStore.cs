/*
 * Sells products through a dialog and tracks each sale as a transaction that is written to disk
 * before the purchase is reported. Fetch fills the product list, which Buy and Restore depend on.
 * Buy opens the sheet, and Settle turns the answer into a Purchased, Deferred or Failed event.
 * Confirm deletes the transaction; until then Restore reports it again, and the product cannot be
 * bought a second time.
 */
using Pexa.Meta.Operations;
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Replaces the store, and takes no money. Like a real store it keeps each receipt until the game confirms it, and
/// reports unconfirmed ones again at every start.
/// </summary>
public sealed class TestStore(IDialogDataQueue dialogs, IMediator mediator, StandInSettings settings)
    : IStoreBilling,
        IDisposable
{
    const string FileName = "receipts";

    readonly ReactiveEvent<StoreProduct> _purchased = new();
    readonly ReactiveEvent<(StoreProduct, PurchaseFailureReason)> _failed = new();
    readonly ReactiveEvent<StoreProduct> _deferred = new();
    readonly CompositeDisposable _subscriptions = [];
    readonly List<StoreProduct> _products = [];

    // The ids of unconfirmed transactions, by product. A product has at most one. A deferred purchase counts as paid
    // from the next start on.
    readonly Dictionary<string, string> _transactions =
        StandInFile.Read<Dictionary<string, string>>(FileName, isNeeded: true) ?? [];
    /// <summary>
    /// Products whose deferred payment is still pending. This set is only in memory, while their
    /// transactions are on disk, which is why a restart turns them into paid ones.
    /// </summary>
    readonly HashSet<string> _unpaid = [];

    public IReadOnlyList<StoreProduct> Products => _products;
    public IObservable<StoreProduct> Purchased => _purchased;
    public IObservable<(StoreProduct Product, PurchaseFailureReason Reason)> Failed => _failed;
    public IObservable<StoreProduct> Deferred => _deferred;

    /// <summary>
    /// Restore runs second because it looks through the products that Fetch adds. Its own result is
    /// dropped, so subscribers get only the one from Fetch.
    /// </summary>
    public IObservable<bool> Initialize(IEnumerable<ProductData> products) =>
        Fetch(products).Concat(Restore().IgnoreElements());

    public IObservable<bool> Fetch(IEnumerable<ProductData> products) =>
        UnlessDown(() =>
        {
            var inApps = mediator.Dispatch(new PaymentsQuery.GetInApp()).ToDictionary(inApp => inApp.ProductID);
            // Products that the game's payment data lacks are skipped, and those already listed
            // keep their first entry.
            foreach (var (id, type) in products)
                if (inApps.TryGetValue(id, out var inApp) && !_products.Exists(existing => existing.Id == id))
                    _products.Add(new(id, type, inApp.DefaultCashPrice ?? "", inApp.CashPrice, settings.StoreCurrency));
        });

    public IObservable<bool> Restore() =>
        UnlessDown(() =>
        {
            // Looping over the products and not the transactions lets a listener call Confirm
            // during the event without changing the collection being enumerated.
            foreach (var product in _products.Where(IsOpen).Where(product => !_unpaid.Contains(product.Id)))
                _purchased.Raise(WithReceipt(product));
        });

    public void Buy(string productId)
    {
        var product = _products.First(existing => existing.Id == productId);
        if (settings.StoreIsDown)
            Refuse(product, PurchaseFailureReason.PurchasingUnavailable);
        else if (_unpaid.Contains(productId))
            _deferred.Raise(WithReceipt(product));
        else if (IsOpen(product))
            Refuse(WithReceipt(product), PurchaseFailureReason.DuplicateTransaction);
        else
            _subscriptions.Add(
                new TestStoreSheetData(product).Ask(dialogs).Subscribe(answer => Settle(product, answer))
            );
    }

    public void Confirm(StoreProduct product)
    {
        // A product with an outdated transaction id leaves the current transaction alone. If both
        // ids are null, Remove finds nothing and the file is not written.
        if (_transactions.GetValueOrDefault(product.Id) == product.TransactionId && _transactions.Remove(product.Id))
            StandInFile.TryWrite(FileName, _transactions);
    }

    public void Dispose() => _subscriptions.Dispose();

    IObservable<bool> UnlessDown(Action work) =>
        Streams
            .NextFrame()
            .Select(_ =>
            {
                // The setting is read when the frame comes, not when the method is called. If the
                // store is down, the work is skipped and the result is false.
                if (!settings.StoreIsDown)
                    work();
                return !settings.StoreIsDown;
            });

    void Settle(StoreProduct product, TestStoreAnswer answer)
    {
        switch (answer)
        {
            // The guard does more than test: for Pay and Defer it opens the transaction. Only when
            // that succeeds do the cases below run, and WithReceipt needs the transaction to
            // exist.
            case TestStoreAnswer.Pay or TestStoreAnswer.Defer when !TryOpenTransaction(product):
                Refuse(product, PurchaseFailureReason.PurchasingUnavailable);
                break;
            case TestStoreAnswer.Pay:
                _purchased.Raise(WithReceipt(product));
                break;
            case TestStoreAnswer.Defer:
                Defer(WithReceipt(product));
                break;
            case TestStoreAnswer.Decline:
                Refuse(product, PurchaseFailureReason.PaymentDeclined);
                break;
            default:
                Refuse(product, PurchaseFailureReason.UserCancelled);
                break;
        }
    }

    void Defer(StoreProduct bought)
    {
        _unpaid.Add(bought.Id);
        _deferred.Raise(bought);
        var paid = Streams.After(settings.DeferredPaymentSeconds, unscaled: true).Select(_ => bought);
        // The product leaves the unpaid set before Purchased fires, so listeners already see it as
        // paid. If the store is disposed earlier, the event is lost, but the transaction on disk
        // is reported by Restore after the next start.
        _subscriptions.Add(paid.Do(_ => _unpaid.Remove(bought.Id)).Subscribe(_purchased.Raise));
    }

    /// <summary>
    /// Waits a frame, so Failed never fires while Buy is still running.
    /// </summary>
    void Refuse(StoreProduct product, PurchaseFailureReason reason) =>
        _subscriptions.Add(Streams.NextFrame().Subscribe(_ => _failed.Raise((product, reason))));

    bool IsOpen(StoreProduct product) => _transactions.ContainsKey(product.Id);

    /// <summary>Without a receipt on the disk nothing is sold, since a crash would lose what was paid.</summary>
    bool TryOpenTransaction(StoreProduct product)
    {
        _transactions[product.Id] = Guid.NewGuid().ToString("N");
        // If the write fails, Remove takes the new entry out and returns true, so the negation
        // makes the result false and memory holds no sale that the disk lacks.
        return StandInFile.TryWrite(FileName, _transactions) || !_transactions.Remove(product.Id);
    }

    StoreProduct WithReceipt(StoreProduct product) =>
        product with
        {
            TransactionId = _transactions[product.Id],
            Receipt = """{"Store":"test"}""",
        };
}
