using Pexa.Common;
using Pexa.Common.RPC;

namespace Pexa.Client.Network;

/// <summary>Handles errors that the server reports like errors of this world.</summary>
[RunsIn(WorldKind.Client)]
[InGroup<SimulationGroup>]
public sealed class HandleServerErrorRpcSystem : ReceiveRpcCommandSystem<ErrorRpc>
{
    protected override void HandleCommand(
        CommandBuffer commands,
        ErrorRpc command,
        int networkId,
        ReceivedRpc request
    ) => World.SingletonBuffer<ErrorEvent>().Add(new ErrorEvent { Error = command.Error });
}
