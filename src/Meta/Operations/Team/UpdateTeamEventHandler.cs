using Engine.Reactive;
using Kestro.Networking;
using Reason = pexaDTO.BattleTeamUpdateReason;

namespace Pexa.Meta.Operations;

public sealed class UpdateTeamEventHandler(INetworkEventsBroadcaster<MSP.Event> events)
    : EventHandler(events, MSP.Event.TEAM_UPDATE)
{
    readonly ReactiveEvent<pexaDTO.BattleTeamUpdate> _onUpdateTeam = new();

    /// <summary>Gives the updates of the team, except when the player has created, joined or left it themselves. In
    /// these cases, the answer to their request has already set the team.</summary>
    public IObservable<pexaDTO.BattleTeamUpdate> OnUpdateTeam => _onUpdateTeam;

    public override void Dispose()
    {
        base.Dispose();
        _onUpdateTeam.Complete();
    }

    protected override void OnEvent(NetworkEvent e)
    {
        if (e.getExtensible<pexaDTO.BattleTeamUpdate>() is not { } update)
            return;
        if (update.Reason is not (Reason.TeamCreated or Reason.TeamYouJoined or Reason.TeamYouLeaved))
            _onUpdateTeam.Raise(update);
        base.OnEvent(e);
    }
}
