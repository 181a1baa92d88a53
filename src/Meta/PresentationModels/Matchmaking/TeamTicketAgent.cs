using System.Reactive.Threading.Tasks;
using Pexa.Matchmaking;
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.PresentationModels;

/// <param name="DefaultQueue">
/// The queue to use when the team names none: only the host of a team is told its queue.
/// </param>
public sealed record TeamMatchmakingOptions(ITeamModel TeamModel, string DefaultQueue) : IMatchmakingQueueOptions
{
    public string QueueName =>
        string.IsNullOrEmpty(TeamModel.MatchmakerQueue) ? DefaultQueue : TeamModel.MatchmakerQueue;
}

/// <summary>
/// Reports to the team that the player is ready. The server gives the player a ticket once all members are ready.
/// </summary>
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

            // The player has cancelled meanwhile. The server counts them as ready by now, so that has to be taken back;
            // otherwise the whole team would be sent to a match.
            if (cancel.IsCancellationRequested)
                await mediator.Dispatch(new TeamQuery.SetReadyQuery(false, "", [])).ToTask(CancellationToken.None);
            cancel.ThrowIfCancellationRequested();
        }
        Log.Info($"{playerId} is ready and waiting for teammates");

        // Checks every update, not only one a frame: a match can be found and withdrawn again within a single frame.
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

    /// <summary>
    /// Does nothing: the server deletes a team's tickets when a member is no longer ready, and
    /// <see cref="MatchmakingProvider"/> reports that when it leaves the search.
    /// </summary>
    public Task DeleteTicketAsync(string ticketId) => Task.CompletedTask;
}
