using System.Security.Cryptography;
using System.Text;
using Kestro.Libs.Platform;
using Newtonsoft.Json.Linq;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Payments;

/// <summary>Converts a purchase to the text that the server verifies.</summary>
public interface IProcessPayloadStrategy
{
    string Execute(ProductDataVerification p);
}

/// <summary>A purchase that the store has completed and the server still has to verify.</summary>
public sealed class ProductDataVerification(
    string? transactionId,
    string productId,
    string? receipt,
    string? isoCurrencyCode,
    decimal localizedPrice,
    ProductType productType
)
{
    public readonly string? transactionID = transactionId;
    public readonly string productid = productId;
    public readonly string? isoCurrencyCode = isoCurrencyCode;
    public readonly decimal localizedPrice = localizedPrice;
    public readonly ProductType productType = productType;

    public ProductDataVerification(StoreProduct product)
        : this(product.TransactionId, product.Id, product.Receipt, product.Currency, product.Price, product.Type) { }

    /// <summary>The receipt as JSON, as the store has issued it.</summary>
    public string? productReceipt { get; private set; } = receipt;

    /// <summary>Whether the player is told when the purchase is verified. It is false if the purchase had been verified
    /// before.</summary>
    public bool ShowExtraDialogIfVerificationComplete { get; set; }

    /// <summary>Returns a key that is unique to this purchase.</summary>
    public string? GetUniquePurchaseToken() =>
        PlatformExt.Running == HostPlatform.Android ? HashOfPurchaseToken() : transactionID;

    public void UpdateReceipt(string? receipt) => productReceipt = receipt;

    /// <summary>Compares the purchases without their prices. If only the prices differ, an error is logged.</summary>
    public override bool Equals(object? obj)
    {
        if (obj is not ProductDataVerification other || Identity != other.Identity)
            return false;
        if (isoCurrencyCode != other.isoCurrencyCode || localizedPrice != other.localizedPrice)
            Log.Error("Main data true, but metadata not equals");
        return true;
    }

    public override int GetHashCode() => Identity.GetHashCode();

    (string?, string, string?) Identity => (transactionID, productid, productReceipt);

    string? HashOfPurchaseToken()
    {
        if (productReceipt == null)
            return null;
        var token = Member(Member(Member(productReceipt, "Payload"), "json"), "purchaseToken");
        if (token.Length > 0)
            return Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(token)));
        Log.Error("Input string for MD5 is null or empty");
        return "";
    }

    static string Member(string json, string name) => (string?)JObject.Parse(json)[name] ?? "";
}
