/*
 * Grants a hero with chosen levels, shards, or both, and answers with what the player has
 * afterwards.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatHero : CheatHandler<pexaDTO.CheatHero>
{
    protected override IMessage Handle(MetaCall call, pexaDTO.CheatHero request)
    {
        var response = new pexaDTO.CheatHero();
        if (request.Hero is { } wish)
        {
            response.Hero = Heroes.Unlock(call, wish.Id);
            // The number of cards is set, not added, and a negative one becomes 0.
            response.Hero.Cards = Math.Max(0, wish.Cards);
            Heroes.SetLevels(call, response.Hero, wish.Level, wish.PrestigeLevel);
        }
        if (request.Shard is { } shards)
        {
            // Shards that are left over after the hero is unlocked are converted to cards of that hero.
            Orders.AddLoot(call, new Loot { Shards = { shards } });
            // The shards may have unlocked the hero, so it is looked up only after they are added.
            // A hero from the first part is kept.
            response.Hero ??= Heroes.Find(call.Player, shards.HeroId);
            response.Shard = call.Player.HeroShards.FirstOrDefault(own => own.HeroId == shards.HeroId);
        }
        return response;
    }
}
