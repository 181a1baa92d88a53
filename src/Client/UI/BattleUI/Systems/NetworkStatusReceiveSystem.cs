namespace Pexa.Client.UI.BattleUI;

[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class NetworkStatusReceiveSystem : HudFeed<NetworkStatusEventReceiver>
{
    /// <summary>Milliseconds without a word from the server that even a bad line does not explain.</summary>
    const float LongSilence = 1000;

    protected override void OnConnected() => Require<ClientFlowState>();

    protected override void OnUpdate()
    {
        var isSilent = false;
        if (World.TrySingleton(out NetworkSnapshotAck line))
        {
            // While nothing comes, a packet takes at least as long as the silence has lasted.
            Receiver.UpdateRtt(Math.Max(line.EstimatedRtt, line.Silence));
            isSilent = line.Silence > LongSilence;
        }

        // While a level is loaded, a preloader says so, and either end may be too busy to speak.
        var isPlaying = World.Singleton<ClientFlowState>().State is >= State.Game and <= State.InterRoundScreen;
        Receiver.UpdateIsReconnecting(ClientFlow.IsReconnecting(World) || isSilent && isPlaying);
    }
}
