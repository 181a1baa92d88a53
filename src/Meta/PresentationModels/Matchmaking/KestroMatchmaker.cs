using System.Reactive.Threading.Tasks;
using Pexa.Matchmaking;
using static Pexa.Matchmaking.MatchmakerPollingResult;
using Status = pexaDTO.MatchmakingStatusUpdate;

namespace Pexa.Meta.PresentationModels;

/// <summary>Gets a ticket, then waits for the meta server to say how the search has ended.</summary>
public sealed class KestroMatchmaker(MatchmakerUpdateEventHandler updates) : IClientMatchmaker
{
    /// <summary>The server may have decided on a ticket just before it heard of its withdrawal.</summary>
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
            // As a rule the connection is gone, and the ticket with it.
            Log.Warning($"[Matchmaking] The ticket was not withdrawn: {refusal.Message}");
        }
    }

    sealed class Search(IMatchmakerTicketAgent agent)
    {
        public IMatchmakerTicketAgent Agent => agent;
        public MatchmakerTicket? Ticket { get; set; }
    }
}
