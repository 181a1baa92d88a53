using Engine.Rendering;

namespace Pexa.Meta.Models.Gacha;

public enum GachaSortingMode
{
    None,
    WeightForSlider,
    WeightForModule,
}

/// <summary>The rules of one banner.</summary>
/// <param name="TotalRollsCount">How many rolls it allows in all; below 1 there is no limit.</param>
public sealed record GachaModel(
    int TotalRollsCount,
    IReadOnlyList<GachaRollSettings> RollButtonSettings,
    int WeightForSlider,
    int WeightForModule,
    bool ShowNotify
);

/// <summary>One roll button.</summary>
/// <param name="Discount">In percent.</param>
/// <param name="WithAd">An ad pays for it, not the price.</param>
/// <param name="ButtonIndex">0 to 2; a roll request names the button by it.</param>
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
