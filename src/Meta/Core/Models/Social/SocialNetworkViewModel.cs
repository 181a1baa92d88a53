/*
 * Describes a link to a social network and the places where such links appear.
 */
namespace Pexa.Meta.Models.Social;

public enum SocialPlacement
{
    LOBBY_SOCIALS,
    SETTINGS_SOCIALS,
}

public sealed record SocialNetworkViewModel(int SortingOrder, string Icon, string Url, string? AltUrl);
