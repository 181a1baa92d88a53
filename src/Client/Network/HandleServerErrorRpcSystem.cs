using Pexa.Common;
using Pexa.Common.RPC;

namespace Pexa.Client.Network;

/// <summary>The server's errors are told like those of this world.</summary>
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
