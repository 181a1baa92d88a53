namespace Pexa.Meta.Network;

/// <summary>The result of checking a request against the player's state.</summary>
public sealed record ValidationResult(bool Success, string? ErrorMsg = null)
{
    public ValidationResult(string errorMsg)
        : this(false, errorMsg) { }

    public static ValidationResult Valid { get; } = new(true);

    public static ValidationResult Invalid(string message) => new(message);
}
