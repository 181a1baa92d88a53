using Engine.Rendering;

namespace Pexa.Meta.Models.Gacha;

public enum GachaSortingMode
{
    None,
    WeightForSlider,
    WeightForModule,
}

/// <summary>The rules of one banner.</summary>
/// <param name="TotalRollsCount">Greatest number of rolls; below 1 there is no limit.</param>
public sealed record GachaModel(
    int TotalRollsCount,
    IReadOnlyList<GachaRollSettings> RollButtonSettings,
    int WeightForSlider,
    int WeightForModule,
    bool ShowNotify
);

/// <summary>A button that rolls the gacha.</summary>
/// <param name="Discount">The discount in percent.</param>
/// <param name="WithAd">Whether the player watches an ad instead of paying the price.</param>
/// <param name="ButtonIndex">Index from 0 to 2, by which a request names the button.</param>
public sealed record GachaRollSettings(
    IReadOnlyList<pexaDTO.Currency>? Price,
    int RollsCount,
    int? Discount,
    bool WithAd,
    int ButtonIndex
);

public sealed record GachaGuaranteedDropProgressModel(
    int RollsToGuaranteedReward,
    int CurrentRollsCount,
    Color GuaranteedRewardColor
);
