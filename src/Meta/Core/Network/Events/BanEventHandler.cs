using BanEventData = quibDTO.BanEventData;

namespace Pexa.Meta.Network;

/// <summary>A ban, at the door or later, ends the connection. The game starts anew when the player has read why.</summary>
public sealed class BanEventHandler(
    INetworkEventsBroadcaster<MSP.Event> events,
    PexaNetworkChain networkChain,
    PexaNetworkChainObserver observer,
    IConnectionHolder<IAProtocolDefinition> connectionHolder,
    IErrorNotifier<BanEventData> errorNotifier,
    IGameRestarter gameRestarter
) : EventHandler(events, MSP.Event.BAN_EVENT), IInitializable
{
    public void Initialize() => Disposable.Add(observer.UserBanned.Subscribe(OnBan));

    protected override void OnEvent(NetworkEvent e) => OnBan(e.getExtensible<BanEventData>() ?? new());

    void OnBan(BanEventData ban)
    {
        var reason = $"Ban player reason {ban.Reason}";
        Log.Info(reason);
        networkChain.StopChain();
        connectionHolder.Unregister();
        Disposable.Add(errorNotifier.CreateNotify(ban).Subscribe(_ => gameRestarter.Restart(reason)));
    }
}
