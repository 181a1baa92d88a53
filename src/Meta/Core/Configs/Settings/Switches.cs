namespace Pexa.Meta.Configs.Settings;

public sealed class FeatureIncludeConfig
{
    public bool EnableExitGamePopup { get; set; } = true;
    public bool ForceBlockExitGamePopupMobile { get; set; } = true;
    public bool ForceBlockExitGamePopupPc { get; set; }
    public bool EnableMetaTutorial { get; set; } = true;
}

/// <param name="NonCachedFunctionsList">Rules whose results are never kept.</param>
public sealed record JsEngineSettings(string[]? NonCachedFunctionsList);

/// <summary>What is reported to the service that attributes installs.</summary>
public sealed record LoggerConfig(bool EnablePurchaseTracking, bool EnableAdRevenueTracking);

public sealed class OfflineStateSettings
{
    /// <summary>Each batch carries the state that the client expects after it.</summary>
    public bool CompareOfflineStateAfterCommandExecution { get; set; } = true;
}

/// <summary>Where a build keeps its list of servers and its list of languages.</summary>
public sealed record ResourcePathConfig(string localServerSettings, string localizationSettings);

/// <summary>How long, and how often, the PC store is asked for a ticket.</summary>
public sealed record SteamSettings(int TicketNetworkStateTimeoutSeconds, int TicketNetworkStateCheckTokenIntervalMs);
