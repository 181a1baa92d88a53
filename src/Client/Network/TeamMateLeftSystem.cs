using Pexa.Common.RPC;

namespace Pexa.Client.Network;

/// <summary>Reports to the HUD that a team mate has left for good.</summary>
[RunsIn(WorldKind.Client)]
[InGroup<SimulationGroup>]
public sealed class TeamMateLeftSystem : ReceiveRpcCommandSystem<TeamMateLeftRpc>
{
    protected override void HandleCommand(
        CommandBuffer commands,
        TeamMateLeftRpc command,
        int networkId,
        ReceivedRpc request
    ) => World.FindSceneObject<BattleInfoEventReceiver>()?.TellTeamMateLeft(command.Name.Text);
}
