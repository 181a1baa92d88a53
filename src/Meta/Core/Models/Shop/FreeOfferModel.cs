namespace Pexa.Meta.Models.FreeOffer;

public static class FreeOfferConstants
{
    public const int RATE_US = 1;
}

public enum FreeOfferLayout
{
    Vertical,
    Square,
}

/// <summary>A reward for following a link.</summary>
/// <param name="IncludedRegions">Country codes; empty means everywhere.</param>
/// <param name="Platforms">Empty means all.</param>
/// <param name="Show">The shop lists it only when this is true.</param>
public sealed record FreeOfferModel(
    int Id,
    string Url,
    string[] IncludedRegions,
    string[] ExcludedRegions,
    int[] Platforms,
    pexaDTO.Loot Reward,
    int SortingOrder,
    FreeOfferVisualSettings VisualSettings,
    bool? Show,
    bool ShowNotification
);

public sealed record FreeOfferVisualSettings(
    string ImagePath,
    string IconPath,
    string Alias,
    FreeOfferLayout Layout,
    string Header,
    string RewardAlias
);
