/*
 * Sends a CLIENT_BUY_EVENT to the logger when a purchase is initiated, processed or failed.
 * Initialize subscribes to three streams of PaymentManager; each handler builds a JSON object
 * through Step, adds its own fields if it has any, and passes it to Report.
 */
using System.Reactive.Disposables;
using Engine.Injection;
using Newtonsoft.Json.Linq;
using Pexa.Meta.Platform.Analytics;

namespace Pexa.Meta.Platform.Payments;

/// <summary>Reports each step of a purchase to the server.</summary>
public sealed class PaymentAnalytics(PaymentManager payments, IInAppLinker linker, IEventLogger logger)
    : IInitializable,
        IDisposable
{
    readonly CompositeDisposable _subscriptions = [];

    public void Initialize()
    {
        _subscriptions.Add(payments.PurchaseInitiate.Subscribe(OnInitiated));
        _subscriptions.Add(payments.PurchaseProcess.Subscribe(product => Report(Step("process", product.Id))));
        _subscriptions.Add(payments.PurchaseFailed.Subscribe(OnFailed));
    }

    public void Dispose() => _subscriptions.Dispose();

    void OnInitiated(InitiatePurchaseEvent purchase)
    {
        var step = Step("init", purchase.ProductId);
        // Success means only that the purchase could begin, not that it was paid.
        step["result"] = purchase.Result switch
        {
            InitiatePurchaseResult.Success => "true",
            InitiatePurchaseResult.ProductNull => "false product",
            InitiatePurchaseResult.ControllerNull => "false controller",
            InitiatePurchaseResult.NoInternetConnection => "false internet",
            _ => "",
        };
        step["source"] = purchase.PurchaseSource;
        Report(step);
    }

    /// <summary>
    /// Also runs for failures that are sent to verification, which InAppStore leaves out.
    /// </summary>
    void OnFailed(PurchaseFailedEvent failure)
    {
        var step = Step("fail", failure.ProductId);
        step["result"] = failure.Reason.ToString();
        // Writes "True" or "False", in contrast to the lower-case "true" of the init step.
        step["has_reciept"] = string.IsNullOrEmpty(failure.Receipt) ? bool.FalseString : bool.TrueString;
        Report(step);
    }

    JObject Step(string reason, string? productId)
    {
        // Looked up at the time of the report. With offer 42 linked, s_id is "42"; without a link
        // or a product id it is "0".
        var offerId = productId == null ? null : linker.GetOfferId(productId);
        return new()
        {
            ["reason"] = reason,
            ["product"] = productId ?? "null",
            ["s_id"] = $"{offerId ?? 0}",
        };
    }

    void Report(JObject step) => logger.AddLoggerEvent("CLIENT_BUY_EVENT", step);
}
