namespace Pexa.Meta.Models.Payments;

/// <summary>A product of the store, in the form in which the rules list it.</summary>
/// <param name="ID">The number of the product in the rules.</param>
/// <param name="ProductID">The name of the product in the store.</param>
public sealed record InApp(
    int ID,
    string ProductID,
    IReadOnlyDictionary<string, string> LocalPrice,
    decimal CashPrice,
    InApp.InAppType Type
)
{
    public enum InAppType
    {
        Consumable = 1,
        Subscription,
    }

    public string? DefaultCashPrice => LocalPrice.GetValueOrDefault("default");
}

public sealed record InAppPriceInfo(decimal Price, string CurrencyCode)
{
    public const string UsdCurrencyCode = "USD";
}

/// <param name="Amount">The price in hundredths of the currency.</param>
public sealed record SteamOfferInfo(decimal Amount, string Description)
{
    public decimal Price => Amount / 100;
}

/// <summary>The payment system that a tester has chosen.</summary>
public enum CheatPaymentSystemType
{
    Default,
    UMoney,
}

public enum VerificationFailedReason
{
    NetworkIsNotEstablished,
    InvalidPurchase,
    InvalidConfig,
}
