using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Payments;

public sealed record InitiatePurchaseEvent(InitiatePurchaseResult Result, string ProductId, string PurchaseSource);

public sealed record VerificationConfirmEvent(string ProductId);

public sealed record VerificationFailedEvent(string ProductId, VerificationFailedReason Reason);

/// <param name="IsSentToVerification">Whether an earlier purchase of the same product was still open and is being
/// verified now. Its result follows.</param>
public sealed record PurchaseFailedEvent(
    string ProductId,
    string Receipt,
    PurchaseFailureReason Reason,
    bool IsSentToVerification = false
)
{
    /// <summary>Leaves the receipt out, since it must not be logged.</summary>
    public override string ToString() => $"{ProductId}: {Reason}";
}

public sealed class PurchaseFailedException(PurchaseFailureReason nativeReason, bool verificationFailed)
    : Exception($"Purchase failed {nativeReason}")
{
    public PurchaseFailureReason NativeReason => nativeReason;
    public bool VerificationFailed => verificationFailed;
}
