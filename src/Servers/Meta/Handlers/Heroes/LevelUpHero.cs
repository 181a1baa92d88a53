using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Raises a hero's level. The answer shows the hero in the old outfit, because the client puts on the next
/// outfit itself. The server does the same in its own copy, in case the client ends before it gets the
/// answer.</summary>
sealed class LevelUpHero : MetaHandler<LevelUpHeroRequest>
{
    protected override IMessage Handle(MetaCall call, LevelUpHeroRequest request)
    {
        var hero = Heroes.Owned(call.Player, request.HeroId);
        MetaError.Unless(request.NewLevel == hero.Level + 1, RequestErrorCode.InvalidHero);
        var skin = hero.Customization.SkinId;
        Heroes.LevelUp(call, hero, request.Currencies);
        var answer = new LevelUpHeroResponse { Hero = hero.Clone() };
        answer.Hero.Customization.SkinId = skin;
        return answer;
    }
}
