namespace Pexa.Client.UI.BattleUI;

[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class NetworkStatusReceiveSystem : HudFeed<NetworkStatusEventReceiver>
{
    /// <summary>Milliseconds without a packet from the server after which the connection counts as lost, even on a bad
    /// line.</summary>
    const float LongSilence = 1000;

    protected override void OnConnected() => Require<ClientFlowState>();

    protected override void OnUpdate()
    {
        var isSilent = false;
        if (World.TrySingleton(out NetworkSnapshotAck line))
        {
            // While no packets come, the round trip is at least as long as the silence.
            Receiver.UpdateRtt(Math.Max(line.EstimatedRtt, line.Silence));
            isSilent = line.Silence > LongSilence;
        }

        // A preloader covers the loading of a level, and either side may then be too busy to send packets.
        var isPlaying = World.Singleton<ClientFlowState>().State is >= State.Game and <= State.InterRoundScreen;
        var isLost = ClientFlow.IsReconnecting(World) || isSilent && isPlaying;
        Receiver.UpdateIsReconnecting(isLost && !ClientFlow.IsMatchDecided(World));
    }
}
