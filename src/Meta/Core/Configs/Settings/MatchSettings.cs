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

/// <summary>How long the client waits for the result of a match. All timeouts are in seconds.</summary>
public sealed class PvpResultSettings
{
    public int RetryRestartConnectionCount { get; set; } = 2;
    public float WaitingForPvpCompletionTimeout { get; set; } = 5;
    public float ConnectionEstablishingTimeout { get; set; } = 10;
    public float QuestUpdateTimeout { get; set; } = 3;
}

/// <summary>The environment and the fleets in which matches are hosted.</summary>
public sealed class EnvironmentSettings
{
    public const string FileName = "EnvironmentSettings.json";

    public string EnvironmentName { get; set; } = "";
    public string EnvironmentId { get; set; } = "";
    public List<string> Fleets { get; set; } = [];
}
