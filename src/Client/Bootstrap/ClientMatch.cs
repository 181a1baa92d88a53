using Pexa.Common.Match;
using Pexa.Common.Network;

namespace Pexa.Client.Bootstrap;

/// <summary>Access to a match from the player's machine.</summary>
public class ClientMatch(World world) : MatchView(world)
{
    /// <summary>Reason why the match can't go on, such as a broken level or a lost server. Null while it goes on or the
    /// client tries to reconnect.</summary>
    public string? Failure =>
        World.Singleton<ClientFlowState>() switch
        {
            { Error: { Code: ErrorCode.ServerError } error } => error.Message.Text,
            { State: Network.State.Disconnected, Error: { Code: not ErrorCode.NoError } error } =>
                $"{error.Code} ({error.Message})",
            _ => null,
        };
}
