namespace Pexa.Meta.Models.Shop;

/// <summary>One section of the shop as the rules generate it.</summary>
public sealed class ShopModel(IEnumerable<ShopOfferModel> offers, long seed)
{
    public IReadOnlyList<ShopOfferModel> Offers { get; } = [.. offers];

    /// <summary>The next seed to store.</summary>
    public long Seed { get; } = seed;
}

/// <summary>The line of information above a section.</summary>
public sealed record ShopVisual(LabelWithPlaceholderModel? LabelModel);
