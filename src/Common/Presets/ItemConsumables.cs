/*
 * Describes limits on an item's use, with flags that tell which of them apply. Each property tests
 * one flag, so a Mode of 6 (2 + 4) has both charges and a timer.
 */
namespace Pexa.Presets;

[Flags]
public enum ItemConsumableMode
{
    None = 0,
    HasCharges = 2,
    HasTimer = 4,
    ExpireSuccessHit = 8,
}

/// <summary>How an item is used up: by charges, by time, or by both.</summary>
public struct ItemConsumables
{
    public int Charges;
    public int UsingExpireCharges;
    public float ExpiringTime;
    public float UsingExpireTimer;
    public bool SpendChargeOnlyOnSuccessfulHit;
    public ItemConsumableMode Mode;

    public readonly bool HasCharges => (Mode & ItemConsumableMode.HasCharges) != 0;
    public readonly bool HasTimer => (Mode & ItemConsumableMode.HasTimer) != 0;
    public readonly bool ExpireSuccessHit => (Mode & ItemConsumableMode.ExpireSuccessHit) != 0;
}
