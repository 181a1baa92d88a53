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

/// <summary>A state of a video. Only the values that belong to <see cref="State"/> are set.</summary>
public readonly record struct RewardedVideoAdState(
    ERewardedVideoAdState State,
    string AdNetwork = "",
    AdvertisingPlacement Placement = default,
    AdvertisingError AdvertisingError = default,
    DateTime AdvertisingOpenTime = default
);

public readonly record struct AdvertisingPlacement(string PlacementName, string RewardName, int RewardAmount);

public readonly record struct AdvertisingError(int ErrorCode, string ErrorDescription);

/// <param name="MonetizationNetwork">The network that has provided the ad.</param>
public readonly record struct AdvertisingInfo(string MonetizationNetwork);

/// <summary>The revenue of a single view of an ad.</summary>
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
