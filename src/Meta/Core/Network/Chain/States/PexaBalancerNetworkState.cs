/*
 * Clears old requests, waits to learn whether the server is trusted, and only then starts the
 * balancer's download. The result comes back through the manager's two events, which end the step
 * and are detached in Cleanup.
 */
using Kestro.ConfigVersioning;

namespace Pexa.Meta.Network;

/// <summary>Cancels the requests that are left from the last attempt, and asks the balancer. The next step gets the
/// manager, which then has the balancer's answer.</summary>
public sealed class PexaBalancerNetworkState(
    INetworkBalancerManager balancerManager,
    IAppSettings<ConfigVersion> version,
    IAppSettings<NetworkSettings.Config> config,
    IPexaNetworkSender sender,
    PexaSFSConnection connection,
    SessionOptions options
) : NetworkStateBase
{
    /// <summary>
    /// Assigning a new subscription disposes the one before. Cleanup assigns null instead of
    /// disposing the field, so it can still hold a subscription if the step starts again.
    /// </summary>
    readonly SerialDisposable _question = new();
    IDownloadOperation? _download;

    public override void Start(object? data)
    {
        sender.Reset();
        connection.cancelAllRequests();
        _question.Disposable = options.IsServerTrusted().Subscribe(OnTrustKnown);
    }

    void OnTrustKnown(bool isTrusted)
    {
        if (!isTrusted)
        {
            OnFail("There is no server that may be told the login.");
            return;
        }
        // The handlers are attached before the download starts, so a result that comes during the
        // call isn't missed.
        balancerManager.onSuccess += OnAnswer;
        balancerManager.onFail += OnNoAnswer;
        _download = balancerManager.Download(version.Settings, true, (int)config.Settings.GetTimeoutForCmd("Balancer"));
    }

    public override void Cleanup()
    {
        _question.Disposable = null;
        balancerManager.onSuccess -= OnAnswer;
        balancerManager.onFail -= OnNoAnswer;
    }

    /// <summary>
    /// The download is still null if the step stops before the question of trust is answered.
    /// </summary>
    public override void Stop() => _download?.Abort();

    void OnAnswer()
    {
        Log.Info(
            $"ServerVersion - {balancerManager.balancerSettings!.version!.currentVersion} ---  CurrentVersion - {version.Settings.Full}"
        );
        OnSuccess(balancerManager);
    }

    void OnNoAnswer(string? message) => OnFail($"Config Manager failed: [{message}]");
}
