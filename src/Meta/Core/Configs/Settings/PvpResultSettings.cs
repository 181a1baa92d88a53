namespace Pexa.Meta.Configs.Settings;

/// <summary>How long the client waits for the result of a match. All timeouts are in seconds.</summary>
public sealed class PvpResultSettings
{
    public int RetryRestartConnectionCount { get; set; } = 2;
    public float WaitingForPvpCompletionTimeout { get; set; } = 5;
    public float ConnectionEstablishingTimeout { get; set; } = 10;
    public float QuestUpdateTimeout { get; set; } = 3;
}
