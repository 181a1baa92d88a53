using BanEventData = quibDTO.BanEventData;

namespace Pexa.Meta.Network;

/// <summary>Closes the connection when the player is banned, at login or later. The game restarts once the player has
/// read the reason.</summary>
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
