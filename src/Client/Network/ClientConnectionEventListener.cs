/*
 * Reads the connection events of each update, logs them and passes a disconnection on to the
 * client's flow. OnDisconnect first sorts out the endings that need no error: a closed connection
 * after the game, a flow that has already ended, and a decided match. Any other ending sets
 * State.Error, with a code that CodeOf derives from the reason.
 */
using Pexa.Common.Network;
using Pexa.Utils.Logging;

namespace Pexa.Client.Network;

/// <summary>Logs the changes of the connection. If the connection ends unexpectedly, the client's flow goes to its
/// error state.</summary>
[RunsIn(WorldKind.Client), NeedsConnection]
[InGroup<SimulationGroup>]
public sealed class ClientConnectionEventListener : SystemBase
{
    protected override void OnCreate() => Require<NetworkEnd>();

    protected override void OnUpdate()
    {
        foreach (var change in World.Singleton<NetworkEnd>().Events)
        {
            var hasEnded = change.State == ConnectionState.Disconnected;
            World.Log(
                $"NetCodeConnEvt[{change.NetworkId},{change.Connection},{change.State}{(hasEnded ? $",{change.Reason}" : "")}]"
            );
            // Without a flow singleton there is no state to change, so the event is only logged.
            if (hasEnded && World.HasSingleton<ClientFlowState>())
                OnDisconnect(change.Reason);
        }
    }

    /// <summary>
    /// Groups the reasons by what they mean for the player; a reason that isn't listed becomes
    /// UnknownError.
    /// </summary>
    public static ErrorCode CodeOf(DisconnectReason reason) =>
        reason switch
        {
            DisconnectReason.ConnectionClose or DisconnectReason.Timeout or DisconnectReason.MaxConnectionAttempts =>
                ErrorCode.ConnectionLost,
            DisconnectReason.ClosedByRemote or DisconnectReason.AuthenticationFailure => ErrorCode.ConnectionRefused,
            DisconnectReason.BadProtocolVersion or DisconnectReason.InvalidRpc or DisconnectReason.ProtocolError =>
                ErrorCode.InvalidVersion,
            _ => ErrorCode.UnknownError,
        };

    void OnDisconnect(DisconnectReason reason)
    {
        // Taken by reference, so the assignments below change the singleton itself.
        ref var flow = ref World.Singleton<ClientFlowState>();
        var isGameOver = World.TrySingleton(out GameFlowData game) && game.CurrentState == GameFlowState.GameIsOver;
        // Only an ordinary close is expected after the game. A Timeout in GameIsOver fails this
        // test and goes on to the checks below.
        var isExpected = isGameOver && reason == DisconnectReason.ConnectionClose;
        if (isExpected || flow.State is State.GameEnd or State.Disconnected)
            return;

        // The client celebrates the winners by itself. If it went back to the server, it would leave them for an empty map.
        if (flow.State is >= State.Game and <= State.InterRoundScreen && ClientFlow.IsMatchDecided(World))
            return;

        flow.State = State.Error;
        // The message keeps the exact reason, because several reasons share one code.
        flow.Error = new NetworkError { Code = CodeOf(reason), Message = reason.ToString() };
        if (flow.Error.Code == ErrorCode.InvalidVersion)
            Log.Error($"[{reason}] Client or server have to be updated!");
    }
}
