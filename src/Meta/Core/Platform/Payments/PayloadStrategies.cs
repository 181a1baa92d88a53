using Newtonsoft.Json.Linq;

namespace Pexa.Meta.Platform.Payments;

/// <summary>Creates the data about a purchase that the server gets. Most of it is the same for all stores; the proof of
/// the purchase differs.</summary>
public abstract class ProcessPayloadStrategy : IProcessPayloadStrategy
{
    public string Execute(ProductDataVerification p)
    {
        var payload = new JObject { ["pack_id"] = p.productid, ["transaction_id"] = p.transactionID };
        AddProof(payload, (string?)JObject.Parse(p.productReceipt ?? "{}")["Payload"]);
        payload["iso_currency_code"] = p.isoCurrencyCode;
        payload["localized_price"] = p.localizedPrice;
        return payload.ToString();
    }

    protected abstract void AddProof(JObject payload, string? proof);
}

/// <summary>Is used for stores that give no proof, such as the test store.</summary>
public sealed class EditorProcessPayloadStrategy : ProcessPayloadStrategy
{
    protected override void AddProof(JObject payload, string? proof) { }
}

public sealed class IOSProcessPayloadStrategy : ProcessPayloadStrategy
{
    protected override void AddProof(JObject payload, string? proof) =>
        payload["receipt"] = $"{{ \"receipt-data\"=\"{proof}\"; }}";
}

public sealed class PureAndroidProcessPayloadStrategy : ProcessPayloadStrategy
{
    protected override void AddProof(JObject payload, string? proof)
    {
        var signed = JObject.Parse(proof ?? "{}");
        payload["receipt"] = (string?)signed["json"];
        payload["signature"] = (string?)signed["signature"];
    }
}

/// <summary>Sends the store's receipt unchanged.</summary>
public sealed class NotPureAndroidProcessPayloadStrategy : IProcessPayloadStrategy
{
    public string Execute(ProductDataVerification p) => JObject.Parse(p.productReceipt ?? "{}").ToString();
}
