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

/// <summary>An offer that gives a reward for opening a link.</summary>
/// <param name="IncludedRegions">Codes of the countries in which the offer is shown; empty for all countries.</param>
/// <param name="Platforms">The platforms on which the offer is shown; empty for all.</param>
/// <param name="Show">Whether the shop lists the offer. Null counts as false.</param>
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
