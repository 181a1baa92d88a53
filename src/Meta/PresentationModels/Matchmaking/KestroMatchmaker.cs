using System.Reactive.Threading.Tasks;
using Pexa.Matchmaking;
using static Pexa.Matchmaking.MatchmakerPollingResult;
using Status = pexaDTO.MatchmakingStatusUpdate;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Searches for a match: gets a ticket, then waits for the meta server to report the outcome of the search.
/// </summary>
public sealed class KestroMatchmaker(MatchmakerUpdateEventHandler updates) : IClientMatchmaker
{
    /// <summary>
    /// Ids of withdrawn tickets. The server may still report an outcome for one if it decided before the withdrawal
    /// arrived.
    /// </summary>
    readonly HashSet<string> _withdrawn = [];
    Search? _search;

    public bool IsMatchmaking => _search != null;

    public async Task<MatchmakingResult> StartMatchmaking(
        IMatchmakerTicketAgent ticketAgent,
        MatchmakingOptions options,
        IReadOnlyList<RegionQosResult> qosResults,
        CancellationToken cancel
    )
    {
        if (IsMatchmaking)
            return MatchmakingResult.AlreadyStarted;
        Log.Info($"[Matchmaking] Start: queue={options.QueueName}");
        var search = _search = new Search(ticketAgent);

        // The outcome can come before the ticket does.
        var outcome = updates.OnUpdateStatus.Where(IsOutcome).Take(1).Replay();
        using var listening = outcome.Connect();
        try
        {
            if (
                await ticketAgent.CreateTicketAsync(options.QueueName, qosResults, cancel)
                is not { IsValid: true } ticket
            )
                return MatchmakingResult.Failed(TicketCreationError, "");
            search.Ticket = ticket;
            cancel.ThrowIfCancellationRequested();

            var status = await outcome.ToTask(cancel);
            return status.Found is { } found
                ? MatchmakingResult.Assigned(ticket, found.Ip, found.Port)
                : MatchmakingResult.Failed(MatchAssignmentError, status.Failed.Message);
        }
        catch (OperationCanceledException)
        {
            Withdraw(search).Forget();
            return MatchmakingResult.Failed(TicketCancellationError, "Matchmaking was cancelled");
        }
        finally
        {
            if (_search == search)
                _search = null;
        }
    }

    public Task CancelMatchmaking()
    {
        if (_search is not { } search)
            return Task.CompletedTask;
        _search = null;
        return Withdraw(search);
    }

    bool IsOutcome(Status status)
    {
        Log.Info($"[Matchmaking] Status changed: {status.UpdatedTicketStateCase}");
        return status.UpdatedTicketStateCase != Status.UpdatedTicketStateOneofCase.None
            && !_withdrawn.Contains(status.TicketId);
    }

    async Task Withdraw(Search search)
    {
        if (search.Ticket?.TicketId is not { } id)
            return;
        search.Ticket = null;
        _withdrawn.Add(id);
        Log.Info($"[Matchmaking] Cancelling ticket {id}");
        try
        {
            await search.Agent.DeleteTicketAsync(id);
        }
        catch (InvalidOperationException refusal)
        {
            // Usually the connection is lost, and the server drops the ticket by itself.
            Log.Warning($"[Matchmaking] The ticket was not withdrawn: {refusal.Message}");
        }
    }

    sealed class Search(IMatchmakerTicketAgent agent)
    {
        public IMatchmakerTicketAgent Agent => agent;
        public MatchmakerTicket? Ticket { get; set; }
    }
}
