namespace Pexa.Meta.Models.Payments;

/// <summary>An offer of the shop that can be bought with money.</summary>
public interface IProduct
{
    int Id { get; }

    /// <summary>The store's id of the product.</summary>
    string? OfferInApp { get; }
}

public sealed record CommonProduct(int Id, string? OfferInApp) : IProduct;
