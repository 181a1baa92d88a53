using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ChooseHero : MetaHandler<ChooseHeroRequest>
{
    protected override IMessage? Handle(MetaCall call, ChooseHeroRequest request)
    {
        if (!call.Player.Heroes.Any(hero => hero.Id == request.HeroId))
            throw new MetaError(RequestErrorCode.InvalidHero);
        call.Player.Formations = new Formations { ActiveHeroId = request.HeroId };
        return null;
    }
}
