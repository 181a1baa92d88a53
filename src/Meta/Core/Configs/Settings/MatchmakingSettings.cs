/*
 * Holds ping thresholds in milliseconds, whose defaults apply until a value is set; no order
 * between them is enforced.
 */
namespace Pexa.Meta.Configs.Settings;

public sealed class MatchmakingSettings
{
    public int MaxPingThresholdMs { get; set; } = 200;
    public int AveragePingStartMs { get; set; } = 150;
    public int PoorPingStartMs { get; set; } = 200;
    public int GoodPingRestoredMs { get; set; } = 100;

    /// <summary>Seconds between two measurements of the ping.</summary>
    public float PingUpdateInterval { get; set; } = 0.5f;
}
