namespace Pexa.Meta.Configs.Settings;

/// <param name="appLovin">Settings by server, then by platform.</param>
public sealed class AdvertisingSettings(
    Dictionary<string, Dictionary<string, AdvertisingSettings.AppLovinSettings>>? appLovin
)
{
    public const string DEFAULT_SERVER = "default";

    public float WaitForRewardTimeInSeconds { get; set; } = 5;
    public float WaitForRewardedEventAfterTimeoutTimeInSeconds { get; set; } = 5;

    public sealed record AppLovinSettings(string SdkKey, string RewardedAdUnit);

    public AppLovinSettings? GetAppLovinSettings(string server, string platform) =>
        GetSettings(appLovin ?? [], server, platform);

    /// <summary>Returns the settings of a server for a platform. If the server has a table of its own, the default
    /// table isn't used, even for platforms that are missing.</summary>
    public static T? GetSettings<T>(Dictionary<string, Dictionary<string, T>> settings, string server, string platform)
    {
        if (settings.TryGetValue(DEFAULT_SERVER, out var common))
            return settings.GetValueOrDefault(server, common).GetValueOrDefault(platform);
        Log.Error("Default server settings not found, add them in config/ads.json");
        return default;
    }
}

public sealed class AdsConsentSettings
{
    public bool UseGoogleAdGDPRProd { get; set; } = true;
    public bool UseGoogleAdGDPRDev { get; set; }
    public string[] TestDevices { get; set; } = [];
    public string DebugGeography { get; set; } = "";
    public bool UseGoogleAdGDPR => UseGoogleAdGDPRProd;
}
