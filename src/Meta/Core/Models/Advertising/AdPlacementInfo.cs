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

/// <summary>An opportunity to watch an ad for a reward, or to pay currencies instead. A limit of null means no
/// limit.</summary>
/// <param name="RefreshSchedule">When the counters are reset.</param>
/// <param name="Currencies">The price that is paid instead of watching an ad.</param>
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

/// <summary>An additional reward for watching several ads.</summary>
public sealed record ExtraRewardInfo(RewardResult? Reward, int AdsNeeded);
