/*
 * Ends the join step on one of two server events, and chooses the step that follows. The base
 * class gets the join event and its timeout, and this class adds a listener for bans that lives
 * from TCPStart to TCPCleanup. A readable join event becomes the step's result, from which
 * JoinZoneTransition decides whether the player is loaded or created.
 */
using Kestro.Networking.Proto;

namespace Pexa.Meta.Network;

/// <summary>Waits until the server lets the player in or reports that they are banned.</summary>
public sealed class JoinZoneNetworkState(
    INetworkEventsBroadcaster<MSP.Event> broadcaster,
    IAppSettings<NetworkSettings.Config> config
) : JoinZoneNetworkStateBase<MSP.Event>(MSP.Event.JOIN_ZONE, (int)(config.Settings.JoinZoneTimeout / 1000), broadcaster)
{
    public const string BanError = "ban_event_error";

    public event Action<JoinZoneEvent>? JoinZoneReceived;

    protected override void TCPStart(object? data)
    {
        base.TCPStart(data);
        Broadcaster.addEventListener(MSP.Event.BAN_EVENT, OnBan);
    }

    protected override void HandleJoinZone(NetworkEvent e)
    {
        if (e.getExtensible<JoinZoneEvent>() is not { } joined)
        {
            OnFail("The join_zone event can't be read");
            return;
        }
        Log.Info($"OnJoinZone Player Exists = {joined.PlayerExists}");
        // Subscribers are told before OnSuccess, so they know the event before the chain moves on.
        JoinZoneReceived.InvokeSafe(joined);
        OnSuccess(joined);
    }

    protected override void TCPCleanup()
    {
        base.TCPCleanup();
        Broadcaster.removeEventListener(MSP.Event.BAN_EVENT, OnBan);
    }

    void OnBan(NetworkEvent e)
    {
        var ban = e.getExtensible<quibDTO.BanEventData>();
        // An unreadable ban still fails the step with BanError, only without message and payload.
        OnFail(
            new NetworkStateError
            {
                Error = BanError,
                Message = ban?.Reason,
                Payload = ban,
            }
        );
    }
}

public sealed class JoinZoneTransition : TypedTransition<JoinZoneEvent>
{
    public override IReadOnlyList<Type> GetPossibleTransitions() =>
        [typeof(GetPlayerNetworkState), typeof(CreatePlayerNetworkState)];

    /// <summary>
    /// The flag becomes the next step's data, where GetPlayerNetworkState tests it with "Data is
    /// true".
    /// </summary>
    protected override NextStateInfo GetNextState(JoinZoneEvent? joined) =>
        joined!.PlayerExists
            ? new(typeof(GetPlayerNetworkState), joined.NewGooglePlay)
            : new(typeof(CreatePlayerNetworkState), null);
}
