using System.Diagnostics.CodeAnalysis;

namespace Pexa.Meta.Configs.Settings;

public enum PaymentSystemType
{
    Default,
    IOSAppStore,
    GooglePlay,
    UMoney,
    Steam,
}

public enum WebhookPaymentSystem
{
    UMoney,
}

public enum UMoneyOpenUrlMethod
{
    WebView,
    Browser,
}

public sealed class PluginSettings
{
    public WebhookPaymentSettings WebhookPaymentSettings { get; set; } = new();

    /// <summary>The secret key of the attribution service. It must not be logged.</summary>
    public string AttributionKey { get; set; } = "";
}

/// <summary>Settings for payments on a web page instead of in the store.</summary>
public sealed class WebhookPaymentSettings
{
    public bool UseWebhook { get; set; }
    public WebhookPaymentSystem PaymentSystem { get; set; }
    public string[] Country { get; set; } = [];
    public string[] CurrencyCode { get; set; } = [];
    public UMoneyWebhookPaymentSystemSettings UMoneySettings { get; set; } = new();
}

public sealed class UMoneyWebhookPaymentSystemSettings
{
    public UMoneyOpenUrlMethod OpenUrlMethod { get; set; }
    public string[] OpenUrlSchemes { get; set; } = [];
}

/// <summary>The share of a price that is reported as revenue, by the name of the payment system.</summary>
public sealed class AppsflyerRevenueMultiplier(Dictionary<string, string>? multipliers)
{
    public bool TryGetMultiplier(PaymentSystemType paymentSystemType, [NotNullWhen(true)] out string? multiplier)
    {
        multiplier = multipliers?.GetValueOrDefault(paymentSystemType.ToString());
        if (multiplier != null)
        {
            Log.Info(
                $"[AppsflyerRevenueMultiplier] Multiplier {multiplier} is used for payment system {paymentSystemType}."
            );
            return true;
        }
        multiplier = multipliers?.GetValueOrDefault(nameof(PaymentSystemType.Default));
        if (multiplier != null)
            Log.Error(
                $"[AppsflyerRevenueMultiplier] DefaultMultiplier {multiplier} is used while multiplier value is not found for payment system {paymentSystemType}."
            );
        return multiplier != null;
    }
}

/// <summary>Tags that tell the support how much a player has spent, in rising order.</summary>
public sealed class SpTagParams
{
    public string UnknownTag { get; set; } = "";
    public List<SpTagParam> Tags { get; set; } = [];
}

public sealed record SpTagParam(string Tag, float SP);
