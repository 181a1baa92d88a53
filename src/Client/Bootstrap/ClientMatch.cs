using Pexa.Common.Match;
using Pexa.Common.Network;

namespace Pexa.Client.Bootstrap;

/// <summary>A match as a player's machine has it.</summary>
public class ClientMatch(World world) : MatchView(world)
{
    /// <summary>Why the match can't go on, such as a level with a mistake or a server that is gone; null while it can, also while the
    /// client tries to connect again.</summary>
    public string? Failure =>
        World.Singleton<ClientFlowState>() switch
        {
            { Error: { Code: ErrorCode.ServerError } error } => error.Message.Text,
            { State: Network.State.Disconnected, Error: { Code: not ErrorCode.NoError } error } =>
                $"{error.Code} ({error.Message})",
            _ => null,
        };
}
