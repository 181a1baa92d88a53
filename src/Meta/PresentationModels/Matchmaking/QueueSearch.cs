using Pexa.Matchmaking;

namespace Pexa.Meta.PresentationModels;

/// <summary>The developer's search in a queue of any name. It can be cancelled until the match is loaded.</summary>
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
    CancellationTokenSource? _running;

    public IReadOnlyReactiveProperty<bool> IsRunning => _isRunning;
    public IObservable<ILabelModel> News => _news;

    public async Task DoHostingMatchmaking(string queueName)
    {
        using var own = _running = new CancellationTokenSource();
        _isRunning.Value = true;
        _news.Raise(LabelModel.Alias("launcher_searching"));
        try
        {
            await Search(queueName, own.Token);
        }
        catch (OperationCanceledException) when (own.IsCancellationRequested) { }
        catch (Exception error)
        {
            Log.Exception(error);
            _news.Raise(LabelModel.Alias("launcher_search_failed"));
        }
        finally
        {
            if (_running == own)
            {
                _running = null;
                _isRunning.Value = false;
            }
        }
    }

    public Task Cancel()
    {
        if (_running is not { } search)
            return Task.CompletedTask;

        _running = null;
        _isRunning.Value = false;
        _news.Raise(LabelModel.Alias("launcher_cancelled"));
        var withdrawal = matchmaker.CancelMatchmaking();
        search.Cancel();
        return withdrawal;
    }

    public void Dispose() => _running?.Cancel();

    async Task Search(string queueName, CancellationToken cancel)
    {
        await authentication.SignIn();
        var latencies = await qosResultProvider.GetQosResult(new QosOptions(Fleets: null));
        cancel.ThrowIfCancellationRequested();

        var options = new MatchmakingOptions(new DebugMatchmakingQueueOptions(queueName));
        var found = await matchmaker.StartMatchmaking(ticketAgent, options, latencies, cancel);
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
        await MainThreadTasks.Delay(ConnectDelayMilliseconds, cancel);
        connector.RequestConnection(found.IP!, found.Port, found.Ticket!);
    }
}
