using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>The hero comes back in its old outfit: the client puts the next one on. So does the server, for a client that
/// does not live to see the answer.</summary>
sealed class LevelUpHero : MetaHandler<LevelUpHeroRequest>
{
    sealed record Step(Price Price, int Cards);

    protected override IMessage Handle(MetaCall call, LevelUpHeroRequest request)
    {
        var hero = Heroes.Owned(call.Player, request.HeroId);
        var from = new { HeroId = hero.Id, hero.Level };
        var step =
            call.Rules.Find<Step>("getHeroLevelUpSettings", from) ?? throw new MetaError(RequestErrorCode.InvalidHero);
        MetaError.Unless(request.NewLevel == hero.Level + 1, RequestErrorCode.InvalidHero);
        MetaError.Unless(hero.Cards >= step.Cards, quibDTO.RequestErrorCode.NotEnoughCurrency);
        Purse.Pay(call.Player, step.Price, request.Currencies);
        Orders.Take(call, call.Rules.Call<Loot>("getHeroLevelUpReward", from));
        hero.Cards -= step.Cards;
        hero.Level++;
        var answer = new LevelUpHeroResponse { Hero = hero.Clone() };
        hero.Customization.SkinId = Math.Min(hero.Customization.SkinId + 1, Heroes.GradeAt(call, hero.Id, hero.Level));
        return answer;
    }
}
