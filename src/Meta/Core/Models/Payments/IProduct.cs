namespace Pexa.Meta.Models.Payments;

/// <summary>A shop offer that is bought with money.</summary>
public interface IProduct
{
    int Id { get; }

    /// <summary>The id of the product in the store.</summary>
    string? OfferInApp { get; }
}

public sealed record CommonProduct(int Id, string? OfferInApp) : IProduct;
