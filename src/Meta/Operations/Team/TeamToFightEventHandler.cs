/*
 * Turns the server's shared match address into a connection to the game server. OnEvent checks the
 * event and the team, builds a ticket from the player's own member entry, and starts a delay,
 * after which Connect requests the connection and passes the event to the base handler.
 */
using Engine.Reactive;
using Kestro.Networking;
using Pexa.Matchmaking;
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.Operations;

/// <summary>Connects to the team's match a few seconds after the server has sent its address. Further addresses that
/// arrive in the meantime are ignored.</summary>
public sealed class TeamToFightEventHandler(
    INetworkEventsBroadcaster<MSP.Event> events,
    Lazy<IGameServerConnector> connector,
    ITeamModel teamModel,
    PlayerState playerState
) : EventHandler(events, MSP.Event.TEAM_STATUS_SHARE)
{
    const float DelaySeconds = 5;

    /// <summary>
    /// True from the moment an address is accepted until Connect runs. It keeps a repeated event
    /// from starting a second connection.
    /// </summary>
    bool _inProgress;

    protected override void OnEvent(NetworkEvent e)
    {
        if (_inProgress || e.getExtensible<pexaDTO.SharedMatchmakingStatus>() is not { } status)
            return;
        if (!teamModel.HasTeam())
        {
            Log.Error("There is no team");
            base.OnEvent(e);
            return;
        }

        var playerId = playerState.State.PlayerId;
        var member = teamModel.Team.Value!.GetTeamPlayerById(playerId);
        // The ticket is built before the delay, so a change of the team during the wait doesn't
        // affect it.
        var ticket = new MatchmakerTicket { PlayerId = playerId, TicketSecret = member.TicketSecret };
        _inProgress = true;
        Disposable.Add(Streams.After(DelaySeconds).Subscribe(_ => Connect()));

        void Connect()
        {
            // Cleared before connecting, so that a later match can be accepted.
            _inProgress = false;
            connector.Value.RequestConnection(status.Ip, (ushort)status.Port, ticket);
            base.OnEvent(e);
        }
    }
}
