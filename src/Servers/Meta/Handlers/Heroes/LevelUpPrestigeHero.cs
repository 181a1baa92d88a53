using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class LevelUpPrestigeHero : MetaHandler<LevelUpPrestigeHeroRequest>
{
    sealed record Blocker(bool Unlocked);

    protected override IMessage Handle(MetaCall call, LevelUpPrestigeHeroRequest request)
    {
        var hero = Heroes.Owned(call.Player, request.HeroId);
        var level = hero.PrestigeLevel;
        var isAtTopLevel = hero.Level >= Heroes.Catalogue(call)[hero.Id].MaxLvl;
        var isOpen = call
            .Rules.Call<Blocker>("isPrestigeLevelUnlocked", new { level, playerProgress = call.Progress })
            .Unlocked;
        MetaError.Unless(
            isAtTopLevel && isOpen && level < call.Rules.Call<int>("getPrestigeMaxLvl"),
            RequestErrorCode.InvalidHero
        );
        Wallet.Pay(call.Player, call.Rules.Call<Price>("getPrestigeLvlUpCost", level), request.Currencies);
        Orders.AddLoot(call, call.Rules.Call<Reward>("getPrestigeLevelUpReward", new { level, heroId = hero.Id }).Loot);
        hero.PrestigeLevel++;
        return new LevelUpPrestigeHeroResponse { Hero = hero };
    }
}
