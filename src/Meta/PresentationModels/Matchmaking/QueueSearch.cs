/*
 * Runs one matchmaking search from sign-in to the request for a connection, and reports its
 * progress through IsRunning and News. DoHostingMatchmaking owns the search's lifetime and turns
 * errors into messages, while Search does the steps in order. Both share _cancellation with Cancel
 * and Dispose: it marks which search is current and carries the request to stop.
 */
using Pexa.Matchmaking;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The search of the developer's launcher, in a queue of any name. It can be cancelled until the match is loaded.
/// </summary>
public sealed class QueueSearch(
    IClientMatchmaker matchmaker,
    IPlayerAuthentication authentication,
    IQosResultProvider qosResultProvider,
    IMatchmakerTicketAgent ticketAgent,
    IGameServerConnector connector
) : IDisposable
{
    const int ConnectDelayMilliseconds = 5000;

    readonly ReactiveProperty<bool> _isRunning = new();
    readonly ReactiveEvent<ILabelModel> _news = new();
    /// <summary>
    /// The source of the current search; null when none runs or the last one was cancelled.
    /// </summary>
    CancellationTokenSource? _cancellation;

    public IReadOnlyReactiveProperty<bool> IsRunning => _isRunning;

    /// <summary>Messages that tell the developer how the search is going.</summary>
    public IObservable<ILabelModel> News => _news;

    public async Task DoHostingMatchmaking(string queueName)
    {
        using var cancellation = _cancellation = new CancellationTokenSource();
        _isRunning.Value = true;
        _news.Raise(LabelModel.Alias("launcher_searching"));
        try
        {
            // Cancellation by this search's own source ends it silently. Any other exception,
            // including a foreign cancellation, is logged and reported as a failure.
            await Search(queueName, cancellation.Token);
        }
        catch (OperationCanceledException) when (cancellation.IsCancellationRequested) { }
        catch (Exception error)
        {
            Log.Exception(error);
            _news.Raise(LabelModel.Alias("launcher_search_failed"));
        }
        finally
        {
            // After Cancel the field is null, or already holds a newer search, whose state must
            // not be reset here.
            if (_cancellation == cancellation)
            {
                _cancellation = null;
                _isRunning.Value = false;
            }
        }
    }

    public Task Cancel()
    {
        if (_cancellation is not { } cancellation)
            return Task.CompletedTask;

        // Giving up ownership first lets the caller see the search as stopped at once, without
        // waiting for it to unwind.
        _cancellation = null;
        _isRunning.Value = false;
        _news.Raise(LabelModel.Alias("launcher_cancelled"));
        var withdrawal = matchmaker.CancelMatchmaking();
        cancellation.Cancel();
        return withdrawal;
    }

    public void Dispose() => _cancellation?.Cancel();

    async Task Search(string queueName, CancellationToken cancel)
    {
        await authentication.SignIn();
        var latencies = await qosResultProvider.GetQosResult(new QosOptions(Fleets: null));
        // Sign-in and measurement don't take the token, so a cancellation during either takes
        // effect here, before matchmaking starts.
        cancel.ThrowIfCancellationRequested();

        var options = new MatchmakingOptions(new DebugMatchmakingQueueOptions(queueName));
        var found = await matchmaker.StartMatchmaking(ticketAgent, options, latencies, cancel);
        // A cancelled ticket is no failure, so no message is raised.
        if (found.Result == MatchmakerPollingResult.TicketCancellationError)
            return;
        if (found.Result != MatchmakerPollingResult.Success)
        {
            Log.Error($"Matchmaking failed: {found.Result}, error={found.ResultMessage}");
            _news.Raise(LabelModel.Alias("launcher_search_failed"));
            return;
        }

        Log.Info("Matchmaking Success!");
        _news.Raise(LabelModel.Alias("launcher_found"));
        // The wait takes the token, so cancelling within these five seconds still prevents the
        // connection.
        await MainThreadTasks.Delay(ConnectDelayMilliseconds, cancel);
        connector.RequestConnection(found.IP!, found.Port, found.Ticket!);
    }
}
