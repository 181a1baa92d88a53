using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.GameFlow;
using Pexa.Common.Player;

namespace Pexa.Common.RPC.Cheats;

/// <summary>What cheats do to players, in the world that has the say: a server's, or that of a solo match.</summary>
public static class PlayerCheats
{
    public static void Kill(World world, Entity player)
    {
        if (world.TryGet(player, out CharacterLink link) && world.Has<Health>(link.CharacterEntity))
            world.Get<Health>(link.CharacterEntity).Hp = 0;
    }

    /// <summary>Of the player that the cheat names, and of so many bots that still play as it counts.</summary>
    public static void SetState(World world, in SetPlayerStateRpcRequest cheat)
    {
        if (world.Has<WinnerTag>(cheat.Player))
            SetState(world, cheat.Player, cheat.PlayerState);

        var left = cheat.First;
        foreach (var bot in world.Query<BotTag, WinnerTag>())
            if (!bot.Get<WinnerTag>().IsWinner && !world.Get<DroppedTag>(bot.Entity).IsDropped && left-- > 0)
                SetState(world, bot.Entity, cheat.PlayerState);
    }

    static void SetState(World world, Entity player, PlayerState state)
    {
        var isWinner = state == PlayerState.Winner;
        var tick = isWinner ? world.Singleton<NetworkTime>().ServerTick : default;
        world.Set(player, new WinnerTag { IsWinner = isWinner, Tick = tick });
        world.Set(player, new PassedTag { IsPassed = isWinner, Tick = tick });
        world.Get<DroppedTag>(player).SetDropped(state == PlayerState.Dropped, world.Singleton<GameFlowData>().Round);
    }
}
