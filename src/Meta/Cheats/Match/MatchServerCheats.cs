/*
 * Controls the server of a match: its start, its connections and its process. The commands use
 * SendToServer instead of Send, so they are refused in a world that isn't a client, as well as
 * without a running match.
 */
using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.Player;
using Pexa.Common.RPC.Cheats;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("Match/Server/Make all ready")]
public sealed class MakeAllReadyCheat(CheatedMatch match) : MatchCheat(match)
{
    [Variable("Bots for missing guests")]
    public bool Force = true;

    public override void Execute() => Match.SendToServer(new MakeAllPlayersReadyRpcRequest { Force = Force });
}

[ExecutableCommand("Match/Server/Disconnect all")]
public sealed class DisconnectAllCheat(CheatedMatch match) : MatchCheat(match)
{
    [Variable("Reason")]
    public DisconnectReason Reason;

    public override void Execute() => Match.SendToServer(new DisconnectAllRpcRequest { Reason = Reason });
}

[ExecutableCommand("Match/Server/Exit")]
public sealed class ExitMatchServerCheat(CheatedMatch match) : MatchCheat(match)
{
    [Variable("Exit code")]
    public int ExitCode;

    /// <summary>
    /// Sent along with the exit code; nothing is shut down on this side by the command itself.
    /// </summary>
    [Variable("Graceful")]
    public bool IsGraceful = true;

    public override void Execute() =>
        Match.SendToServer(new ServerForceExitRequest { ExitCode = ExitCode, GracefulExit = IsGraceful });
}
