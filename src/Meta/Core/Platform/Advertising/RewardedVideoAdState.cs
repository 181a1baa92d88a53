namespace Pexa.Meta.Platform.Advertising;

public enum ERewardedVideoAdState
{
    Init,
    Opened,
    Failed,
    Closed,
    Rewarded,
    Clicked,
    ImpressionDataReady,
}

public enum AdMediationNetworkName
{
    Unknown,
    AppLovin,
}

/// <summary>A stage in the life of a video. Each carries only what it is about.</summary>
public readonly record struct RewardedVideoAdState(
    ERewardedVideoAdState State,
    string AdNetwork = "",
    AdvertisingPlacement Placement = default,
    AdvertisingError AdvertisingError = default,
    DateTime AdvertisingOpenTime = default
);

public readonly record struct AdvertisingPlacement(string PlacementName, string RewardName, int RewardAmount);

public readonly record struct AdvertisingError(int ErrorCode, string ErrorDescription);

/// <param name="MonetizationNetwork">Who has served the ad.</param>
public readonly record struct AdvertisingInfo(string MonetizationNetwork);

/// <summary>What one showing has earned.</summary>
public readonly record struct AdImpressionData(
    AdMediationNetworkName AdMediationNetworkName,
    string MonetizationNetwork,
    double Revenue,
    string RevenueCurrency,
    string AdUnitName,
    string AdUnit,
    string Placement,
    string Country,
    string? EncryptedCPM = null
);
