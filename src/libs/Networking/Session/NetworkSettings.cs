namespace Kestro.Networking;

/// <summary>Settings of pings: the milliseconds between an answer and the next ping, and how many pings may fail in a
/// row.</summary>
public sealed class PingInfo
{
    public float Delay { get; set; }
    public int FailAttempts { get; set; }
}

/// <summary>Additional time-out for a batch of requests: milliseconds for each started group of requests.</summary>
public sealed class OfflineRequestTimeoutInfo
{
    public int ExtraTimeout { get; set; } = 250;
    public float PerRequests { get; set; } = 5;
}

/// <summary>Settings for the increasing delays between attempts to connect, in milliseconds.</summary>
public sealed class TimeoutParamsInfo
{
    public float Start { get; set; }
    public float Min { get; set; } = 5000;
    public float Max { get; set; } = 5000;
    public float Multiplier { get; set; } = 1;
}

public sealed class NetworkSettings
{
    public IConfigVersion? Version { get; set; }
    public Config? NetworkConfig { get; set; }
    public IgnoredIdContainer? IgnoredIdContainer { get; set; }

    public IConfigVersion getCurrentVersion()
    {
        if (Version is { Full.Length: > 0 } version)
            return version;
        Log.Error("Version wasn't found in file");
        return new ConfigVersion("0.0.0.0.0-unknown", null);
    }

    /// <summary>Content of "network-settings/network-settings.json". All times are in milliseconds.</summary>
    public sealed class Config
    {
        public string[]? Balancers { get; set; }
        public float DefaultRequestTimeout { get; set; }
        public float JoinZoneTimeout { get; set; }
        public float ConnectTimeout { get; set; } = 5000;
        public float ConfigDownloadingStateViewPause { get; set; } = 1000;
        public float LoginTimeout { get; set; } = 5000;
        public float DefaultHttpRequestTimeout { get; set; } = 60000;
        public float TestingPingTimeout { get; set; } = 10000;
        public float PvpSyncTimeout { get; set; } = 20000;
        public long EventRefreshBattlesDelay { get; set; } = 10000;
        public int PvpMaxReconnectionAttempts { get; set; } = 5;
        public PingInfo? Ping { get; set; }
        public OfflineRequestTimeoutInfo? OfflineRequestTimeout { get; set; }
        public Dictionary<string, float>? Timeouts { get; set; }
        public Dictionary<string, bool>? RequestUIEnabled { get; set; }
        public Dictionary<string, float>? HttpRequestTimeout { get; set; }
        public Dictionary<string, string>? OfflinePlayLimitConditions { get; set; }
        public TimeoutParamsInfo? TimeoutParams { get; set; }

        /// <summary>Returns the time-out of a command in seconds.</summary>
        public float GetTimeoutForCmd(string cmd) =>
            (Timeouts?.TryGetValue(cmd, out var own) == true ? own : DefaultRequestTimeout) / 1000;

        public bool IsRequestUIEnabled(string cmd) =>
            RequestUIEnabled?.TryGetValue(cmd, out var enabled) != true || enabled;

        /// <summary>Returns the time-out of an HTTP request in whole seconds.</summary>
        public int GetHttpRequestTimeout(string type) =>
            (int)(
                (HttpRequestTimeout?.TryGetValue(type, out var own) == true ? own : DefaultHttpRequestTimeout) / 1000
            );
    }

    /// <summary>Content of "server.json": the versions whose offline requests the server still accepts.</summary>
    public sealed class Server
    {
        public List<string> validVersions { get; set; } = [];
    }
}

/// <summary>Parses a list of ids, one in each line.</summary>
public sealed class IgnoredIdContainer(string? text)
{
    public string[] Ids { get; } =
        string.IsNullOrEmpty(text) ? [] : text.Split(["\r\n", "\r", "\n"], StringSplitOptions.None);
}
