/*
 * Puts a hero, shards or both into the player's state, depending on which parts the request has.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatHero : StateHandler<pexaDTO.CheatHero>
{
    protected override IMessage Handle(MetaCall call, pexaDTO.CheatHero request)
    {
        if (request.Hero is { } hero)
        {
            // An owned hero with the same id is removed first, so that the new one replaces it.
            if (call.Player.Heroes.FirstOrDefault(own => own.Id == hero.Id) is { } own)
                call.Player.Heroes.Remove(own);
            call.Player.Heroes.Add(hero);
        }
        if (request.Shard is { } shard)
            Orders.Take(call.Player, new Loot { Shards = { shard } });
        // Hero repeats the request, but Shard is read from the player after the change.
        return new pexaDTO.CheatHero
        {
            Hero = request.Hero,
            Shard = call.Player.HeroShards.FirstOrDefault(own => own.HeroId == request.Shard?.HeroId),
        };
    }
}
