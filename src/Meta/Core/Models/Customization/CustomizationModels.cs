namespace Pexa.Meta.Models.Customization;

/// <param name="ImagePath">The path of the item's image; empty if the rules give none.</param>
/// <param name="IsDefault">Whether every player owns the item from the start.</param>
public record BaseCustomizationModel(int Id, string ImagePath, string Alias, int Rarity, bool IsDefault);

public sealed record EmojiModel(int Id, string ImagePath, string Alias, int Rarity, bool IsDefault, string? Animation)
    : BaseCustomizationModel(Id, ImagePath, Alias, Rarity, IsDefault)
{
    public bool HasAnimation => !string.IsNullOrEmpty(Animation);
}

/// <summary>A skin for the pickups of one class.</summary>
public sealed record PickupModel(
    int Id,
    string ImagePath,
    string Alias,
    int Rarity,
    bool IsDefault,
    string ClassType,
    int PickupType
) : BaseCustomizationModel(Id, ImagePath, Alias, Rarity, IsDefault);

public sealed record TauntModel(int Id, string ImagePath, string Alias, int Rarity, bool IsDefault)
    : BaseCustomizationModel(Id, ImagePath, Alias, Rarity, IsDefault);
