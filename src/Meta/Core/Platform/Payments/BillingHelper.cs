using Newtonsoft.Json.Linq;

namespace Pexa.Meta.Platform.Payments;

public sealed record PurchaseHistoryRecord(string ProductId, string PurchaseToken, long PurchaseTime);

/// <summary>The billing plug-in of a phone. Each call has one result, with a response code. It may come on any
/// thread.</summary>
public interface IBillingPlugin
{
    bool IsConnected { get; }
    void Init();
    void Connect(Action<int, bool> onResult);
    void QueryPurchaseHistoryAsync(string skuType, Action<int, string?> onResult);
}

/// <summary>Reads the history of the player's purchases. Without a plug-in, as on a desktop, callbacks aren't
/// called.</summary>
public sealed class BillingHelper(IBillingPlugin? plugin)
{
    const string SUBS = "subs";
    const string INAPP = "inapp";

    bool _isInitialized;

    public bool IsSupportedPlatform => plugin != null;
    public bool IsConnected => Api()?.IsConnected == true;

    public void Connect(Action<int, bool> callback) =>
        Api()?.Connect((code, isConnected) => callback.InvokeSafe(code, isConnected));

    /// <summary>Reads all purchases. Subscriptions are listed first.</summary>
    public void QueryPurchaseHistoryAndroid(Action<List<PurchaseHistoryRecord>> callback) =>
        Query(SUBS, subscriptions => Query(INAPP, products => callback.InvokeSafe([.. subscriptions, .. products])));

    /// <summary>Parses a purchase, which is given as an object or as a text that contains one.</summary>
    static PurchaseHistoryRecord Parse(JProperty member)
    {
        var purchase = JObject.Parse(member.Value.ToString());
        return new(
            (string?)purchase["productId"] ?? "",
            (string?)purchase["purchaseToken"] ?? "",
            ((string?)purchase["purchaseTime"] ?? "").AsLong()
        );
    }

    void Query(string skuType, Action<PurchaseHistoryRecord[]> callback) =>
        Api()
            ?.QueryPurchaseHistoryAsync(
                skuType,
                (_, json) =>
                    callback(string.IsNullOrEmpty(json) ? [] : [.. JObject.Parse(json).Properties().Select(Parse)])
            );

    IBillingPlugin? Api()
    {
        if (_isInitialized)
            return plugin;
        _isInitialized = true;
        plugin?.Init();
        return plugin;
    }
}
