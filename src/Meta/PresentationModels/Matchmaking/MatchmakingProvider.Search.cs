using System.Reactive.Threading.Tasks;
using Kestro.UIBlocker;
using Pexa.Matchmaking;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Models.Team;
using static Pexa.Matchmaking.MatchmakerPollingResult;

namespace Pexa.Meta.PresentationModels;

public sealed partial class MatchmakingProvider
{
    /// <summary>
    /// Delay before the search reaches the server, so that a player who cancels at once causes no requests.
    /// </summary>
    const int StartDelayMs = 1000;

    /// <summary>
    /// How long to wait for a team's match to start. All input is blocked during that wait, so it must end.
    /// </summary>
    const float TeamStartLimitSeconds = 20;

    async Task DoHostingMatchmaking(IMatchmakingQueueOptions options, CancellationToken cancel)
    {
        var result = await Search(options, cancel);
        if (cancel.IsCancellationRequested || result.Result == TicketCancellationError)
            return;

        if (result.Result == Success)
            await TryLaunch(result, cancel);
        else if (Team.HasTeam() && !(Team.HasTeammates() && Team.IsAllReady()))
            TryRestartOrLeave();
        else
            Fail(result);
    }

    async Task<MatchmakingResult> Search(IMatchmakingQueueOptions options, CancellationToken cancel)
    {
        try
        {
            await MainThreadTasks.Delay(StartDelayMs, cancel);
            await authentication.SignIn();
            var regions = await qos.GetQosResult(new QosOptions(environment.Settings.Fleets));
            cancel.ThrowIfCancellationRequested();
            if (!ValidateServerPing(regions))
                return MatchmakingResult.Failed(TicketCancellationError);
            return await matchmaker.StartMatchmaking(
                agents.Create(options),
                new MatchmakingOptions(options),
                regions,
                cancel
            );
        }
        catch (OperationCanceledException)
        {
            Log.Info("[Matchmaking] OperationCanceledException");
            return MatchmakingResult.Failed(TicketCancellationError);
        }
        catch (Exception error)
        {
            return MatchmakingResult.Failed(MatchAssignmentError, error.ToString());
        }
    }

    /// <summary>
    /// Leaves the search with an error message if the latency of every region is above the limit. A limit of 0 allows
    /// any latency.
    /// </summary>
    bool ValidateServerPing(IReadOnlyList<RegionQosResult> regions)
    {
        var limit = settings.Settings.MaxPingThresholdMs;
        if (limit == 0 || regions.Any(region => region.Latency <= limit))
            return true;

        Log.Error($"[Matchmaking] All servers have high latency (>{limit}ms). Cancelling matchmaking.");
        GiveUp(HIGH_LATENCY_ERROR_DESCRIPTION);
        return false;
    }

    /// <summary>Launches the match. An error on the way ends the search, since all input is blocked until then.</summary>
    async Task TryLaunch(MatchmakingResult result, CancellationToken cancel)
    {
        try
        {
            await Launch(result, cancel);
        }
        catch (Exception error) when (!cancel.IsCancellationRequested)
        {
            Fail(MatchmakingResult.Failed(MatchAssignmentError, error.ToString()));
        }
    }

    async Task Launch(MatchmakingResult result, CancellationToken cancel)
    {
        Log.Info("[Matchmaking] Success!");
        var block = new UIBlockerBuilder().BlockAll().Build(MATCHMAKING_SUCCESS_BLOCK_REASON);
        _block.Disposable = new DataProviderDisposableGeneric<UIBlockData>(blocker, block);
        blocker.Enqueue(block, UIBlockQueuePriority.Network);
        _isLaunching.Value = true;

        if (!Team.HasTeam())
            connector.Value.RequestConnection(result.IP!, result.Port, result.Ticket!);
        else if (!await StartWithTeam())
        {
            if (!cancel.IsCancellationRequested)
                Fail(MatchmakingResult.Failed(MatchAssignmentError, "The team's start did not come."));
            return;
        }

        EndLaunch();
        _onStartBattle.Raise();
        EndSearching();
    }

    /// <summary>
    /// Tells the server that this member is ready, and waits for the match. The server sends the match's address to all
    /// members, and the handler of that event connects. Returns false if the event does not come in time.
    /// </summary>
    Task<bool> StartWithTeam()
    {
        var started = teamStart.WaitForResult().Select(_ => true);
        var timedOut = Streams.After(TeamStartLimitSeconds, unscaled: true).Select(_ => false);
        var outcome = started.Merge(timedOut).FirstAsync().ToTask();
        toasts.Publish(new ToastModel(LabelModel.Alias("team_match_found_toast")));
        mediator.Dispatch(new TeamCommand.EngineTeamMatchmakerReadyCommand()).Subscribe();
        return outcome;
    }

    void Fail(MatchmakingResult result)
    {
        Log.Error($"[Matchmaking] failed: {result.Result}, error={result.ResultMessage}");
        GiveUp(MATCHMAKING_ERROR_DESCRIPTION);
    }
}
