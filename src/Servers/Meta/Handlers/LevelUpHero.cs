using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class LevelUpHero : StateHandler<LevelUpHeroRequest>
{
    protected override IMessage Handle(MetaCall call, LevelUpHeroRequest request)
    {
        var hero =
            call.Player.Heroes.FirstOrDefault(hero => hero.Id == request.HeroId)
            ?? throw new MetaError(RequestErrorCode.InvalidHero);
        Purse.Pay(call.Player, request.Currencies);
        hero.Level = request.NewLevel;
        return new LevelUpHeroResponse { Hero = hero };
    }
}
