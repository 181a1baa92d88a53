using System.Reactive.Threading.Tasks;
using Pexa.Matchmaking;
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.PresentationModels;

/// <param name="DefaultQueue">Only the host is told which queue a team was made for.</param>
public sealed record TeamMatchmakingOptions(ITeamModel TeamModel, string DefaultQueue) : IMatchmakingQueueOptions
{
    public string QueueName =>
        string.IsNullOrEmpty(TeamModel.MatchmakerQueue) ? DefaultQueue : TeamModel.MatchmakerQueue;
}

/// <summary>Says that the player is ready. His ticket comes with the team, once all are.</summary>
public sealed class TeamTicketAgent(
    IPlayerAuthentication authentication,
    IMediator mediator,
    IPlayerIdProvider player,
    ITeamModel teamModel
) : IMatchmakerTicketAgent
{
    pexaDTO.BattleTeam? Team => teamModel.Team.Value;

    public async Task<MatchmakerTicket?> CreateTicketAsync(
        string queueName,
        IReadOnlyList<RegionQosResult> qosResults,
        CancellationToken cancel = default
    )
    {
        var playerId = player.PlayerId;
        if (!Team.ContainsPlayerId(playerId))
        {
            Log.Info(
                $"[PEXA-11405] Can't create matchmaking ticket for {playerId}, team size: {Team?.Members.Count ?? 0}"
            );
            return null;
        }

        if (!Team.GetTeamPlayerById(playerId).Ready)
        {
            var ready = new TeamQuery.SetReadyQuery(true, authentication.LocalPlayer.ServiceId, qosResults.ToDTO());
            await mediator.Dispatch(ready).ToTask(CancellationToken.None);

            // The server counts the player in by now, and the team would go to a match that the player has cancelled.
            if (cancel.IsCancellationRequested)
                await mediator.Dispatch(new TeamQuery.SetReadyQuery(false, "", [])).ToTask(CancellationToken.None);
            cancel.ThrowIfCancellationRequested();
        }
        Log.Info($"{playerId} is ready and waiting for teammates");

        // Each update is looked at: a match may be found, and all be withdrawn again, within one frame.
        await teamModel
            .OnUpdateTeam.AsSignal()
            .NowAndOnEach(() => teamModel.IsReady && Team.IsAllReady())
            .FirstAsync(isQueued => isQueued)
            .ToTask(cancel);

        var member = Team.GetTeamPlayerById(playerId);
        Log.Info($"Teammates are ready, go to matchmaker: ticket={member.TicketId}");
        return new()
        {
            PlayerId = playerId,
            TicketId = member.TicketId,
            TicketSecret = member.TicketSecret,
        };
    }

    /// <summary>A team's tickets end with a member's readiness, which is withdrawn by who leaves the search.</summary>
    public Task DeleteTicketAsync(string ticketId) => Task.CompletedTask;
}
