using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.GameFlow;
using Pexa.Common.Player;
using Pexa.Common.RPC.Cheats;
using Pexa.Common.Score;

namespace Pexa.Servers.Match;

/// <summary>The cheats that this server knows, for players who are logged in on a server for testers. Any other cheat stays unread
/// and is dropped.</summary>
[InGroup<SimulationGroup>]
[After<LoginSystem>, Before<PredictedGroup>]
sealed class CheatSystem : RoomSystem
{
    protected override void OnCreate()
    {
        base.OnCreate();
        Require<ReceivedRpc>();
    }

    protected override void OnUpdate()
    {
        if (!Room.Plan.AllowsCheats)
            return;

        Read<AddScoreRpcRequest>(
            (_, cheat) => World.Create(new AddScoreRequest { Player = cheat.Player, Score = cheat.Score })
        );
        Read<ChangeNameRequest>((seat, cheat) => World.Set(seat.Player, new Name { Value = cheat.NewName.Text }));
        Read<KillPlayerRpcRequest>(
            (_, cheat) => PlayerCheats.Kill(World, Room.SeatOf(cheat.PlayerId)?.Player ?? Entity.Null)
        );
        Read<SetPlayerStateRpcRequest>((_, cheat) => PlayerCheats.SetState(World, cheat));
        Read<LevelResetRpcRequest>((_, _) => World.Create(new LevelResetRequest()));
        Read<MakeAllPlayersReadyRpcRequest>((_, _) => Room.Seats.ForEach(seat => seat.IsReady = true));
        Read<SetBotRatingRpcRequest>((_, cheat) => World.SetSingleton(new RoomSkillRating { Value = cheat.Rating }));
        Read<DisconnectAllRpcRequest>(
            (_, cheat) => Room.Seats.ForEach(seat => Room.Network.Close(seat.Connection, cheat.Reason))
        );
    }

    void Read<T>(Action<Seat, T> handle)
        where T : IComponent
    {
        using var messages = World.Query<T, ReceivedRpc>().Copy();
        foreach (var message in messages)
        {
            if (Room.SeatOf(World.Get<ReceivedRpc>(message).SourceConnection) is { Player.IsNull: false } seat)
                handle(seat, World.Get<T>(message));
            World.Destroy(message);
        }
    }
}
