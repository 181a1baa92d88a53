/*
 * Replaces the customization of one of the player's heroes with the requested one. A hero that the
 * player doesn't have gives InvalidSkin.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ApplyHeroStyle : MetaHandler<ApplyHeroStyleRequest>
{
    protected override IMessage? Handle(MetaCall call, ApplyHeroStyleRequest request)
    {
        var hero =
            call.Player.Heroes.FirstOrDefault(hero => hero.Id == request.HeroId)
            ?? throw new MetaError(RequestErrorCode.InvalidSkin);
        hero.Customization = request.Customization;
        return null;
    }
}
