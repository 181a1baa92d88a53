/*
 * Sets the prestige level of a hero that the player owns. The current level is passed along,
 * because SetLevels takes both.
 */
using Google.Protobuf;

namespace Pexa.Servers.Handlers;

sealed class CheatHeroPrestigeLevel : CheatHandler<pexaDTO.CheatHeroPrestigeLevel>
{
    protected override IMessage Handle(MetaCall call, pexaDTO.CheatHeroPrestigeLevel request)
    {
        var hero = Heroes.Owned(call.Player, request.HeroId);
        Heroes.SetLevels(call, hero, hero.Level, request.PrestigeLevel);
        return call.Player;
    }
}
