/*
 * Takes each seat through one step per tick: request a player entity once the seat has an
 * invitation, look for that entity until it exists, then keep it in line with the connection while
 * the room is Gathering or Playing. Handovers between human and bot are raised as request
 * entities, whenever the player's BotTag disagrees with the client's presence.
 */
using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.Enums;
using Pexa.Common.GameFlow;
using Pexa.Common.Gameplay.Bot;
using Pexa.Common.Player;
using Pexa.Common.Requests;

namespace Pexa.Servers.Match;

/// <summary>Lets each seat's player be steered by the human while their client has loaded the level, and by a bot
/// otherwise. It compares the current states in each tick instead of following events, so the order of events doesn't
/// matter.</summary>
[InGroup<SimulationGroup>]
[Before<BotSpawnSystem>, Before<PredictedGroup>]
sealed class SeatSystem : RoomSystem
{
    protected override void OnCreate()
    {
        base.OnCreate();
        Require<PlayerTemplateHolder>();
    }

    protected override void OnUpdate()
    {
        World.TrySingleton(out GameFlowData flow);
        foreach (var seat in Room.Seats)
        {
            // A guest's seat has no player until LoginSystem gives it an invitation.
            if (seat.Invitation is not { } invitation)
                continue;
            if (!seat.HasAskedForPlayer)
                AskForPlayer(seat, invitation);
            else if (seat.Player.IsNull)
                seat.Player = FindPlayer(invitation.PlayerId);
            else if (Room.Phase is RoomPhase.Gathering or RoomPhase.Playing)
                UpdatePlayer(seat, flow.CurrentState < GameFlowState.RoundIsOver);
        }
    }

    void AskForPlayer(Seat seat, Invitation invitation)
    {
        // Set at once, so that each seat makes a single request.
        seat.HasAskedForPlayer = true;
        var template = World.Singleton<PlayerTemplateHolder>().PlayerTemplate;
        var request = World.Create(new CreatePlayer { PlayerTemplate = template, PlayerId = invitation.PlayerId });
        World.Add<HumanPrototype>(request);
        invitation.Setup.AddTo(World, request);
    }

    /// <summary>
    /// Returns Entity.Null until the requested player exists; the caller then searches again in the
    /// next tick.
    /// </summary>
    Entity FindPlayer(long playerId)
    {
        foreach (var row in Query<MetaPlayerId>())
            if (row.Get<MetaPlayerId>().PlayerId == playerId)
                return row.Entity;
        return Entity.Null;
    }

    void UpdatePlayer(Seat seat, bool isRoundOpen)
    {
        var player = seat.Player;
        var isPresent = Room.Network.IsInLevel(seat.Connection);
        var isBot = World.Has<BotTag>(player);
        // Players who are done get no new character and no bot, but a returning human is still
        // connected to them above the return.
        var isDone =
            World.Get<DroppedTag>(player).IsDropped
            || World.Get<PassedTag>(player).IsPassed
            || World.Get<WinnerTag>(player).IsWinner;
        if (isPresent)
            Connect(seat);
        if (isPresent && isBot)
            Raise(new PlayerInGameEvent { PlayerEntity = player, PlayerId = seat.Invitation!.PlayerId });
        if (!isRoundOpen || isDone)
            return;

        // While Gathering, only players who have loaded the map become ready. Once the round is
        // Playing, absent ones do too, and only then does a bot take over from them.
        var hasStarted = Room.Phase == RoomPhase.Playing;
        if (seat.IsReady || hasStarted)
            World.Get<ReadyToPlay>(player).Value = true;
        if (!isPresent && !isBot && hasStarted)
            Raise(new PlayerOutOfGameEvent { PlayerEntity = player, PlayerId = seat.Invitation!.PlayerId });
        // A missing character is requested only when a human or a bot is there to steer it.
        if ((isPresent || isBot) && !World.Has<CharacterTag>(World.Get<CharacterLink>(player).CharacterEntity))
            RequestUtility.NewSimulation(World, new CreateCharacterForPlayersWithoutThem());
    }

    /// <summary>
    /// Runs in each tick with the human present, so a new connection's id reaches the player and
    /// the character after a reconnect.
    /// </summary>
    void Connect(Seat seat)
    {
        var owner = new NetworkOwner { NetworkId = World.Get<NetworkId>(seat.Connection).Value };
        World.Set(seat.Player, new ConnectionLink { ConnectionEntity = seat.Connection });
        World.Set(seat.Player, owner);
        World.SetEnabled<Joined>(seat.Player, true);

        var character = World.Get<CharacterLink>(seat.Player).CharacterEntity;
        // The character may not exist yet, or may have no owner component to update.
        if (World.Has<NetworkOwner>(character))
            World.Set(character, owner);
    }

    void Raise<T>(in T change)
        where T : IComponent => World.Add<SimulationRequestTag>(World.Create(change));
}
