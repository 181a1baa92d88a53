namespace Pexa.Meta.Configs.Settings;

public sealed class FeatureIncludeConfig
{
    public bool EnableExitGamePopup { get; set; } = true;
    public bool ForceBlockExitGamePopupMobile { get; set; } = true;
    public bool ForceBlockExitGamePopupPc { get; set; }
    public bool EnableMetaTutorial { get; set; } = true;
}

/// <param name="NonCachedFunctionsList">Names of the rules whose results are never cached.</param>
public sealed record JsEngineSettings(string[]? NonCachedFunctionsList);

/// <summary>Which events are reported to the service that attributes installs.</summary>
public sealed record LoggerConfig(bool EnablePurchaseTracking, bool EnableAdRevenueTracking);

public sealed class OfflineStateSettings
{
    /// <summary>Whether each batch of offline requests contains the player's state that the client expects after
    /// it.</summary>
    public bool CompareOfflineStateAfterCommandExecution { get; set; } = true;
}

/// <summary>The paths of the lists of servers and of languages in a build.</summary>
public sealed record ResourcePathConfig(string localServerSettings, string localizationSettings);

/// <summary>How long, and at which interval, the client waits for a ticket of the PC store.</summary>
public sealed record SteamSettings(int TicketNetworkStateTimeoutSeconds, int TicketNetworkStateCheckTokenIntervalMs);
