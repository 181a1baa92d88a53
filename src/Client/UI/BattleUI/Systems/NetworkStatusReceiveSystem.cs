namespace Pexa.Client.UI.BattleUI;

[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class NetworkStatusReceiveSystem : HudFeed<NetworkStatusEventReceiver>
{
    protected override void OnConnected() => Require<NetworkSnapshotAck>();

    protected override void OnUpdate() => Receiver.UpdateRtt(World.Singleton<NetworkSnapshotAck>().EstimatedRtt);
}
