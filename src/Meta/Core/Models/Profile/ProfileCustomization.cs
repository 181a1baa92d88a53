using Engine.Rendering;

namespace Pexa.Meta.Models.Profile;

/// <summary>Items of one kind.</summary>
public sealed record CustomizationArray(int Type, int[] Ids);

/// <summary>An avatar, frame or background as its tile in a list shows it.</summary>
public record ProfileCustomizationPreview(
    string? Image,
    Color? Color,
    Gradient? Gradient,
    LabelWithPlaceholderModel? Alias
);

/// <summary>An avatar, frame or background as the profile wears it.</summary>
public sealed record ProfileCustomization(
    string? AvatarFrame,
    string? Decor,
    string? Image,
    Color? Color,
    Gradient? Gradient,
    LabelWithPlaceholderModel? Alias
) : ProfileCustomizationPreview(Image, Color, Gradient, Alias);
