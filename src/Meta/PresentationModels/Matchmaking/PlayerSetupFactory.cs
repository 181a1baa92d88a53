using Pexa.Common.Player;
using Pexa.Meta.Models.Profile;

namespace Pexa.Meta.PresentationModels;

/// <summary>The player with all his looks, for a match that has no server to know him.</summary>
public sealed class PlayerSetupFactory(
    IReadOnlyStateContainer<Player> state,
    IHeroRendererParamsFactory looks,
    IPlayerSocialProfile social
)
{
    public PlayerSetup GetPlayerSetup()
    {
        var player = state.State;
        var chosen = player.PlayerCustomization;
        return new()
        {
            PlayerInfo = new()
            {
                Name = new(player.DisplayNameText),
                Skin = looks.Create(player.Formations.ActiveHeroId).Skin,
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

    SocialProfile ProfileOf(Player player)
    {
        var profile = social.CurrentProfile;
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
