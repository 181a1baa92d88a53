/*
 * Describes a banner by the activity it belongs to and its optional gradient and images.
 */
namespace Pexa.Meta.Models.Lobby;

public enum ActivityBannerType
{
    Gacha = 1,
}

public sealed record ActivityBannerItemModel(
    int Id,
    string Name,
    ActivityBannerType ActivityType,
    Gradient? BgGradient,
    string? BgImage,
    string? TransparentImage,
    string? FrontImage
);
