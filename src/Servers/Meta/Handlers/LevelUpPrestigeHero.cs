using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class LevelUpPrestigeHero : StateHandler<LevelUpPrestigeHeroRequest>
{
    protected override IMessage Handle(MetaCall call, LevelUpPrestigeHeroRequest request)
    {
        var hero =
            call.Player.Heroes.FirstOrDefault(hero => hero.Id == request.HeroId)
            ?? throw new MetaError(RequestErrorCode.InvalidHero);
        Purse.Pay(call.Player, request.Currencies);
        hero.PrestigeLevel++;
        return new LevelUpPrestigeHeroResponse { Hero = hero };
    }
}
