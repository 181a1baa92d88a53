using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ChooseHero : MetaHandler<ChooseHeroRequest>
{
    protected override IMessage? Handle(MetaCall call, ChooseHeroRequest request)
    {
        call.Player.Formations.ActiveHeroId = Heroes.Owned(call.Player, request.HeroId).Id;
        return null;
    }
}
