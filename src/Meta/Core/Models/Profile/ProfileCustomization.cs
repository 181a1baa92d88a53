using Engine.Rendering;

namespace Pexa.Meta.Models.Profile;

/// <summary>The ids of items of one kind.</summary>
public sealed record CustomizationArray(int Type, int[] Ids);

/// <summary>An avatar, frame or background in the form in which a list shows it.</summary>
public record ProfileCustomizationPreview(
    string? Image,
    Color? Color,
    Gradient? Gradient,
    LabelWithPlaceholderModel? Alias
);

/// <summary>An avatar, frame or background in the form in which the profile shows it.</summary>
public sealed record ProfileCustomization(
    string? AvatarFrame,
    string? Decor,
    string? Image,
    Color? Color,
    Gradient? Gradient,
    LabelWithPlaceholderModel? Alias
) : ProfileCustomizationPreview(Image, Color, Gradient, Alias);
