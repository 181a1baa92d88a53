/*
 * Defines the contract of a payment system that works outside the store, the records that its
 * streams carry, and a manager that tells whether such a system is in use. Starting a purchase
 * returns nothing, so a caller has to subscribe to the streams to learn how it ends.
 */
using System.Diagnostics.CodeAnalysis;
using Pexa.Platform.Outside;
using MakePurchaseResponse = pexaDTO.MakePurchaseResponse;

namespace Pexa.Meta.Platform.Payments;

/// <param name="OfferId">The shop offer through which the product is bought; 0 if there is none.</param>
public readonly record struct PaymentPair(string ProductId, int OfferId)
{
    /// <summary>
    /// Covers null as well as empty text, because a default PaymentPair skips the constructor and
    /// leaves ProductId null despite its type.
    /// </summary>
    public bool HasProductId => !string.IsNullOrEmpty(ProductId);
}

public sealed record PurchaseFailureDescription(string ProductId, PurchaseFailureReason Reason, string Message);

public sealed record CompletedWebPurchase(string ProductId, MakePurchaseResponse Response, bool ForceShowDialog);

/// <summary>A payment system that uses a web page instead of the store.</summary>
public interface IWebhookBasedPaymentSystem
{
    IObservable<VerificationConfirmEvent> OnPurchaseConfirmed { get; }
    IObservable<CompletedWebPurchase> OnCompletePurchase { get; }
    IObservable<(ProductDataVerification Purchase, MakePurchaseResponse Response)> OnConfirmPurchase { get; }
    IObservable<VerificationFailedEvent> OnVerificationFailed { get; }
    IObservable<ProductDataVerification> OnConfirmPendingPurchase { get; }
    IObservable<PurchaseFailureDescription> OnPurchaseFailed { get; }
    bool ShouldBlockUIOnPurchaseInitiate { get; }
    PaymentSystemType PaymentSystemType { get; }

    void Initialize();
    void InitiatePurchase(string productId);
    void SendToVerification(ProductDataVerification verification);
    void OnPurchaseConfirmedNotification(VerificationConfirmEvent confirmation);
    bool TryGetLocalizedPrice(string inAppId, [NotNullWhen(true)] out string? text);
    /// <summary>
    /// Unlike the text of TryGetLocalizedPrice, priceInfo isn't promised to be non-null when the
    /// result is true, so check it too.
    /// </summary>
    bool TryGetPriceInfo(string inAppId, out InAppPriceInfo? priceInfo);
}

public interface IWebhookBasedPaymentManager
{
    bool IsUsedWebhookBasedPaymentSystem { get; }
}

public sealed class DummyWebhookBasedPaymentManager : IWebhookBasedPaymentManager
{
    public bool IsUsedWebhookBasedPaymentSystem => false;
    public bool IsSubscriptionAvailable => true;
}
