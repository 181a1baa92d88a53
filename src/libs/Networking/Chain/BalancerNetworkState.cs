/*
 * Fetches the server configuration as a step of the chain. Start subscribes to the manager's two
 * events and begins the download; one handler reports success with the manager as data, the other
 * reports failure. Cleanup ends the subscriptions, and Stop aborts the request when the chain
 * abandons the state.
 */
namespace Kestro.Networking;

public interface IDownloadOperation
{
    void Abort();
}

public interface INetworkBalancerManager
{
    BalancerSettings? balancerSettings { get; }
    event Action? onSuccess;
    event Action<string?>? onFail;
    IDownloadOperation Download(bool checkCert = true, int timeout = 10);
    IDownloadOperation Download(IConfigVersion currentVersion, bool checkCert = true, int timeout = 10);
    BalancerItem? getBalancerItem();
    IConfigVersion? getConfigVersion();
    BalancerSettings.ServerMaintenance? getServerMaintenance();
    string? getConfigURL();
}

/// <summary>Downloads the list of servers, and passes the balancer manager on to the next state.</summary>
public sealed class BalancerNetworkState(
    INetworkBalancerManager balancerManager,
    IConfigVersion currentConfigVersion,
    int timeout
) : NetworkStateBase
{
    IDownloadOperation? _webRequest;

    public override void Start(object? data)
    {
        // Subscribed before the download begins, so a result that is raised during the call isn't
        // missed.
        balancerManager.onSuccess += OnDownloaded;
        balancerManager.onFail += OnDownloadFailed;
        _webRequest = balancerManager.Download(currentConfigVersion, true, timeout);
    }

    void OnDownloaded()
    {
        Log.Info($"ServerVersion - {balancerManager.getConfigVersion()} ---  CurrentVersion - {currentConfigVersion}");
        OnSuccess(balancerManager);
    }

    void OnDownloadFailed(string? message) => OnFail($"Config Manager failed: [{message}]");

    public override void Cleanup()
    {
        // The manager is passed in and can outlive this state; a handler left on it would let an
        // abandoned state report again.
        balancerManager.onSuccess -= OnDownloaded;
        balancerManager.onFail -= OnDownloadFailed;
    }

    /// <summary>
    /// The chain calls Cleanup first, so a failure raised by the abort no longer reaches this
    /// state. The request is null if Download has not returned yet.
    /// </summary>
    public override void Stop() => _webRequest?.Abort();
}
