/*
 * Runs a search as up to RetryCount + 1 attempts. StartMatchmaking loops over TryMatchmaking,
 * which gets a ticket from the agent and hands it to Poll; Conclude turns the final assignment
 * into an Attempt, whose NeedRetry tells the loop whether to go on. The search and
 * CancelMatchmaking share the flag and the stored ticket id without a lock, because they run on
 * the main thread and interleave only at awaits. To end a search, cancel the token, which stops
 * the loops, and call CancelMatchmaking, which deletes the ticket and resets the flag.
 */
using Engine.Hosting;
using static Pexa.Matchmaking.MatchmakerPollingResult;
using static Pexa.Matchmaking.MatchmakingResult;

namespace Pexa.Matchmaking.Hosted;

/// <summary>Polls a hosted matchmaker for the state of a ticket until there is a match server. After a failure,
/// <see cref="IsMatchmaking"/> stays true until <see cref="CancelMatchmaking"/> is called.</summary>
public sealed class HostedMatchmaker(IHostedMatchmakingService service) : IClientMatchmaker, IDisposable
{
    const int RetryDelayMs = 1000;

    IMatchmakerTicketAgent? _agent;
    string? _ticketId;

    public bool IsMatchmaking { get; private set; }

    public async Task<MatchmakingResult> StartMatchmaking(
        IMatchmakerTicketAgent ticketAgent,
        MatchmakingOptions options,
        IReadOnlyList<RegionQosResult> qosResults,
        CancellationToken cancel
    )
    {
        if (IsMatchmaking)
            return AlreadyStarted;
        Log.Info($"[Matchmaking] start: queue={options.QueueName}");
        // Set only after the check above, so a refused call can't replace the agent that must
        // delete the running search's ticket.
        _agent = ticketAgent;

        // Returned only if the token is cancelled before the first attempt, and then with the
        // cancellation code.
        var result = Failed(TicketCancellationError, "Too many retries.");
        // The counter is a long because a uint could never exceed a RetryCount of uint.MaxValue,
        // and the loop wouldn't end.
        for (var retry = 0L; retry <= options.RetryCount && !cancel.IsCancellationRequested; retry++)
        {
            var attempt = await TryMatchmaking(ticketAgent, options, qosResults, cancel);
            result = attempt.Result;
            if (!attempt.NeedRetry)
                return result;
            Log.Info($"[Matchmaking] Retry {retry} of {options.RetryCount}");
            // Ignores the token, so cancelling raises no exception here and is noticed by the loop
            // condition after the delay.
            await MainThreadTasks.Delay(RetryDelayMs, CancellationToken.None);
        }
        return cancel.IsCancellationRequested ? result with { Result = TicketCancellationError } : result;
    }

    public async Task CancelMatchmaking()
    {
        if (!IsMatchmaking)
            return;
        // Both fields are cleared before the await, so a second call, such as from Dispose,
        // returns early and the ticket is deleted once.
        IsMatchmaking = false;
        var ticketId = _ticketId;
        _ticketId = null;
        Log.Info($"[Matchmaking] Cancelling {ticketId}");
        if (!string.IsNullOrWhiteSpace(ticketId))
            await _agent!.DeleteTicketAsync(ticketId);
    }

    public void Dispose()
    {
        Log.Info("[HostedMatchmaker] dispose");
        CancelMatchmaking().Forget();
    }

    async Task<Attempt> TryMatchmaking(
        IMatchmakerTicketAgent agent,
        MatchmakingOptions options,
        IReadOnlyList<RegionQosResult> qosResults,
        CancellationToken cancel
    )
    {
        IsMatchmaking = true;
        Log.Info("[Matchmaking] create ticket");
        // Names the stage that is running, so that the single catch below reports the right code.
        var failure = TicketCreationError;
        try
        {
            if (await agent.CreateTicketAsync(options.QueueName, qosResults, cancel) is not { } ticket)
                return new(Failed(failure, "entering matchmaking with player out of team"));
            _ticketId = ticket.TicketId;
            if (string.IsNullOrWhiteSpace(_ticketId))
                return new(Failed(failure, "ticket can't be null"));

            failure = TicketRetrievalError;
            return await Poll(ticket, options, cancel);
        }
        catch (HostedServiceException error)
        {
            return new(Failed(failure, error.ToString()));
        }
    }

    async Task<Attempt> Poll(MatchmakerTicket ticket, MatchmakingOptions options, CancellationToken cancel)
    {
        Log.Info($"[Matchmaking] Polling Ticket: {_ticketId} in queue {options.QueueName}");
        while (!cancel.IsCancellationRequested)
        {
            // CancelMatchmaking clears the id while this loop is waiting, which ends the polling
            // here.
            if (string.IsNullOrEmpty(_ticketId))
            {
                Log.Error("[Matchmaking] _lastUsedTicket is empty");
                break;
            }
            // Neither null nor InProgress matches the pattern, so both lead to another round.
            if (await service.GetAssignment(_ticketId) is { Status: not AssignmentStatus.InProgress } assignment)
                return Conclude(ticket, assignment);
            await MainThreadTasks.Delay(options.GetTicketCooldown, CancellationToken.None);
        }
        return new(Failed(TicketCancellationError, "Cancelled Matchmaking"));
    }

    Attempt Conclude(MatchmakerTicket ticket, Assignment assignment)
    {
        if (assignment.Status == AssignmentStatus.Found)
        {
            var result = Assigned(ticket, assignment.Ip, assignment.Port, assignment.Message);
            // A found server with an invalid port is a failure, so the flag stays true. After a
            // success it is false, and a later cancel leaves the ticket alone.
            IsMatchmaking = result.Result != Success;
            return new(result);
        }
        // A Timeout isn't retried, even if its message has the same text.
        var isFull =
            assignment.Status == AssignmentStatus.Failed
            && assignment.Message.Contains(Assignment.CapacityError, StringComparison.Ordinal);
        return new(
            Failed(MatchAssignmentError, $" Ticket: {ticket.TicketId} - {assignment.Status} - {assignment.Message}"),
            isFull
        );
    }

    readonly record struct Attempt(MatchmakingResult Result, bool NeedRetry = false);
}
