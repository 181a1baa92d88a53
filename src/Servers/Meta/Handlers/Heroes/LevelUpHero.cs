using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Raises a hero's level. The answer shows the hero in the old outfit, because the client puts on the next
/// outfit itself. The server does the same in its own copy, in case the client ends before it gets the
/// answer.</summary>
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
        Wallet.Pay(call.Player, step.Price, request.Currencies);
        Orders.AddLoot(call, call.Rules.Call<Loot>("getHeroLevelUpReward", from));
        hero.Cards -= step.Cards;
        hero.Level++;
        var answer = new LevelUpHeroResponse { Hero = hero.Clone() };
        hero.Customization.SkinId = Math.Min(hero.Customization.SkinId + 1, Heroes.GradeAt(call, hero.Id, hero.Level));
        return answer;
    }
}
