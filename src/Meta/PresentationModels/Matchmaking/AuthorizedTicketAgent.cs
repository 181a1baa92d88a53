/*
 * Translates the matchmaker's ticket calls into join and leave queries under the local player's
 * service id, and awaits each answer as a task. A failed query reaches the caller as an exception.
 */
using System.Reactive.Threading.Tasks;
using Pexa.Matchmaking;

namespace Pexa.Meta.PresentationModels;

/// <summary>Requests and withdraws the matchmaking ticket of a player who searches alone.</summary>
public sealed class AuthorizedTicketAgent(
    IPlayerAuthentication authentication,
    IMediator mediator,
    IPlayerIdProvider player
) : IMatchmakerTicketAgent
{
    public string ImpersonatedUserId => authentication.LocalPlayer.ServiceId;

    public async Task<MatchmakerTicket?> CreateTicketAsync(
        string queueName,
        IReadOnlyList<RegionQosResult> qosResults,
        CancellationToken cancel = default
    )
    {
        var join = new MatchmakingQueries.MatchmakingJoin(ImpersonatedUserId, queueName, qosResults.ToDTO());
        // A cancelled search still waits for this answer: KestroMatchmaker needs the ticket's id
        // to withdraw it.
        var answer = await mediator.Dispatch(join).ToTask(CancellationToken.None);
        Log.Info($"Join matchmaking {answer.TicketId}");
        return new()
        {
            PlayerId = player.PlayerId,
            TicketId = answer.TicketId,
            TicketSecret = answer.TicketSecret,
        };
    }

    public async Task DeleteTicketAsync(string ticketId)
    {
        // The query identifies the ticket by its user; ticketId serves only the log.
        await mediator.Dispatch(new MatchmakingQueries.MatchmakingLeave(ImpersonatedUserId)).ToTask();
        Log.Info($"Leave matchmaking {ticketId}");
    }
}
