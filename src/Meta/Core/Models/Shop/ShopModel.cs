namespace Pexa.Meta.Models.Shop;

/// <summary>One section of the shop, in the form in which the rules generate it.</summary>
public sealed class ShopModel(IEnumerable<ShopOfferModel> offers, long seed)
{
    public IReadOnlyList<ShopOfferModel> Offers { get; } = [.. offers];

    /// <summary>The random seed to store for the next offers.</summary>
    public long Seed { get; } = seed;
}

/// <summary>The text that is shown above a section.</summary>
public sealed record ShopVisual(LabelWithPlaceholderModel? LabelModel);
