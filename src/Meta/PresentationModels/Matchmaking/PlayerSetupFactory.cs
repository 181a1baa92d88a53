/*
 * Builds the PlayerSetup from the player's state, the hero renderer parameters and the social
 * profile. GetPlayerSetup copies the name, the active hero's skin, the pickup skins and the wheel
 * slots, and ProfileOf fills in the social part. Nothing is cached, so a later call picks up
 * whatever has changed since.
 */
using Pexa.Common.Player;
using Pexa.Meta.Models.Profile;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Describes the player (name, skins, profile) for a match without a meta server that could look them up.
/// </summary>
public sealed class PlayerSetupFactory(
    IReadOnlyStateContainer<Player> state,
    IHeroRendererParamsFactory heroRenderers,
    IPlayerSocialProfile social
)
{
    public PlayerSetup GetPlayerSetup()
    {
        // Read once, so that name, skins, wheel slots and taunts come from the same state object.
        var player = state.State;
        var chosen = player.PlayerCustomization;
        return new()
        {
            PlayerInfo = new()
            {
                Name = new(player.DisplayNameText),
                Skin = heroRenderers.Create(player.Formations.ActiveHeroId).Skin,
                SocialProfile = ProfileOf(player),
            },
            PickupSkins =
            [
                .. chosen.PickupsList.Select(toy => new PickupSkin { PickupId = toy.Pickup, SkinId = toy.Skin }),
            ],
            WheelSlots =
            [
                .. chosen.WheelList.Select(slot => new WheelSlot { CustomizationType = (byte)slot.Type, Id = slot.Id }),
            ],
        };
    }

    /// <summary>
    /// Looks and match counts come from the social profile, but taunts and style points from the
    /// player's state.
    /// </summary>
    SocialProfile ProfileOf(Player player)
    {
        var profile = social.CurrentProfile;
        // A profile without statistics gets an empty object, so the four counts fall back to their
        // defaults.
        var statistic = profile.Statistic ?? new();
        return new()
        {
            AvatarId = profile.AvatarId,
            BackgroundId = profile.BackgroundId,
            FrameId = profile.FrameId,
            OrtellPath = profile.OrtellPathLevel,
            Matches = statistic.Matches,
            Kills = statistic.Kills,
            Knockouts = statistic.Knockouts,
            Victories = statistic.Victories,
            VictoryTaunt = player.PlayerCustomization.VictoryTaunt,
            DefeatTaunt = player.PlayerCustomization.DefeatTaunt,
            StylePoints = player.PlayerProgress.StylePoints,
        };
    }
}
