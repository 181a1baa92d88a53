using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.GameFlow;
using Pexa.Common.RPC;

namespace Pexa.Local.Flow;

/// <summary>Marks the local player as ready when they report it, as a server would.</summary>
[RunsIn(WorldKind.Local)]
[InGroup<SimulationGroup>]
public sealed class LocalReadySystem : ReceiveRpcCommandSystem<ReadyRpc>
{
    protected override void HandleCommand(CommandBuffer commands, ReadyRpc command, int networkId, ReceivedRpc request)
    {
        foreach (var row in World.Query<ReadyToPlay, OwnedLocally>())
            row.Get<ReadyToPlay>().Value = true;
    }
}
