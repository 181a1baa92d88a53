/*
 * Registers a handler for each room cheat with the base class's Read. The handlers change the
 * shared Room directly: its seats, connections, exit code and phase.
 */
using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.LevelManagement;
using Pexa.Common.RPC.Cheats;

namespace Pexa.Servers.Match;

/// <summary>Runs the cheats that concern the room and the server. <see cref="MatchCheatSystem"/> runs those that
/// concern the match.</summary>
[RunsIn(WorldKind.Server)]
[InGroup<SimulationGroup>]
[After<LoginSystem>, Before<SeatSystem>]
sealed class CheatSystem : CheatReaderSystem
{
    Room Room => World.Singleton<Room>();

    protected override void ReadAll()
    {
        Read<MakeAllPlayersReadyRpcRequest>(MakeReady);
        Read<DisconnectAllRpcRequest>(cheat =>
            Room.Seats.ForEach(seat => Room.Network.Close(seat.Connection, cheat.Reason))
        );
        Read<ServerForceExitRequest>(Exit);
    }

    void MakeReady(MakeAllPlayersReadyRpcRequest cheat)
    {
        Room.Seats.ForEach(seat => seat.IsReady = true);
        if (!cheat.Force)
            return;

        using var commands = World.NewCommands();
        // RemoveAll returns how many seats without an invitation it removed, and that number goes
        // to SpawnStartBots: with four seats and one invitation, 3. The recorded commands take
        // effect at Playback.
        new LoadLevelTrait(World).SpawnStartBots(commands, Room.Seats.RemoveAll(seat => seat.Invitation == null));
        commands.Playback();
    }

    void Exit(ServerForceExitRequest cheat)
    {
        Room.ExitCode = cheat.ExitCode;
        // A graceful exit only stores the code and leaves the phase as it is.
        if (!cheat.GracefulExit)
            Room.Phase = RoomPhase.Closed;
    }
}
