namespace Pexa.Meta.Models.Advertising;

public enum AdPlacementType
{
    Loot = 1,
    CdSkip,
    DoubleReward,
}

public enum AdvertisingType
{
    AppLovin,
}

/// <summary>A place where an ad can be watched, or currency paid instead. A limit of null is no limit.</summary>
/// <param name="RefreshSchedule">When the counts start again.</param>
/// <param name="Currencies">The price without an ad.</param>
public sealed record AdPlacementInfo(
    AdPlacementType AdPlacementType,
    ExtraRewardInfo? ExtraRewardInfo,
    int? DailyLimit,
    int? CurrencyLimit,
    Schedule? RefreshSchedule,
    IReadOnlyList<pexaDTO.Currency>? Currencies
)
{
    public bool IsAds(int entriesCounter) => DailyLimit == null || entriesCounter < DailyLimit;

    public bool IsCurrency(int entriesCounter) => CurrencyLimit == null || entriesCounter < CurrencyLimit;
}

/// <summary>The bonus for watching several ads.</summary>
public sealed record ExtraRewardInfo(RewardResult? Reward, int AdsNeeded);
