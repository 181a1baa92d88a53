/*
 * Turns the look that Matches reads from a stored player into the setup that a match server needs
 * for its invitation. Matchmaker calls ToSetup for each searching player once the match's content
 * is loaded, because the hero must be checked against that content. The hero, pickup skins and
 * wheel are converted there, and ProfileOf adds the social part.
 */
using Pexa.Common.Match;
using Pexa.Common.Player;
using Dto = Pexa.Server.Dto;

namespace Pexa.Servers;

static class PlayerLooks
{
    /// <summary>Converts a player of the meta game to a player of a match. A hero who isn't in the match's content is
    /// replaced by one who is, because the client waits until its hero's body is loaded.</summary>
    public static PlayerSetup ToSetup(this Dto.Player player, MatchContent content)
    {
        var info = player.Info;
        // SkinId becomes the grade. The casts narrow the values: grade and shader have 8 bits, the
        // colours 16.
        var skin = new Skin
        {
            Id = info.HeroId,
            Grade = (byte)info.SkinId,
            SkinColor = (ushort)info.SkinColor,
            HairColor = (ushort)info.HairColor,
            MetaShader = (byte)info.Shader,
        };
        // The fallback replaces the whole skin, so the player's own grade and colours are dropped
        // with the hero. It needs content with at least one body, since First throws on an empty
        // list.
        var setup = new PlayerSetup
        {
            PlayerInfo = new PlayerInfo
            {
                Name = info.PlayerName,
                Skin = content.Skins.Body(skin) != null ? skin : content.Skins.Find(content.Skins.Bodies.First().Name),
                SocialProfile = ProfileOf(player.Social, info),
            },
            PickupSkins =
            [
                .. player.Pickups.Select(pickup => new PickupSkin { PickupId = pickup.Pickup_, SkinId = pickup.Skin }),
            ],
        };

        // Position is used as an index, so slots outside 0 to MaxSlots - 1 are skipped, as are
        // unset ones. Whatever isn't an emoji counts as a taunt, and the later of two slots with
        // the same position wins.
        foreach (
            var slot in player.Wheel.Where(slot =>
                slot is { Position: >= 0 and < WheelSlot.MaxSlots, Type: not Dto.WheelType.WtUnset }
            )
        )
            setup.WheelSlots[slot.Position] = new WheelSlot
            {
                CustomizationType =
                    slot.Type == Dto.WheelType.WtEmoji ? PlayerSetup.EmojiSlots : PlayerSetup.TauntSlots,
                Id = slot.Id,
            };
        return setup;
    }

    /// <summary>
    /// The taunts come from the player info, because the match keeps them in the profile.
    /// </summary>
    static SocialProfile ProfileOf(Dto.SocialProfile social, Dto.PlayerInfo info) =>
        new()
        {
            AvatarId = social.AvatarId,
            BackgroundId = social.BackgroundId,
            FrameId = social.FrameId,
            OrtellPath = social.OrtellPath,
            Matches = social.Matches,
            Kills = social.Kills,
            Knockouts = social.Knockouts,
            Victories = social.Victories,
            StylePoints = social.StylePoints,
            VictoryTaunt = info.VictoryTaunt,
            DefeatTaunt = info.DefeatTaunt,
        };
}
