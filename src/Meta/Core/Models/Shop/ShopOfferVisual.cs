using System.Numerics;
using Engine.Rendering;

namespace Pexa.Meta.Models.Shop;

public enum OfferLayout
{
    SMALL,
    VERTICAL,
    SQUARE,
    IMAGE,
    DEFAULT,
}

/// <summary>How the card of an offer looks.</summary>
/// <param name="Offset">Offset of the image; <paramref name="Resolution"/> is its size.</param>
/// <param name="StrikePrice">Whether an old price is shown, struck through.</param>
public sealed record ShopOfferVisual(
    string? Image,
    Gradient? BgGradient,
    Gradient? MainGradient,
    Color? RoundColor,
    Color? BgColor,
    string? Pattern,
    Color? TitleColor,
    Color? Frame,
    Vector2? Offset,
    Vector2? Resolution,
    bool? Timer,
    bool StrikePrice,
    bool Sale,
    OfferLayout Layout
);
