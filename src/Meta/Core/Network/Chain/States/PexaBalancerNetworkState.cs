using Kestro.ConfigVersioning;

namespace Pexa.Meta.Network;

/// <summary>Forgets what the last attempt left waiting and asks the balancer. Leaves the manager, which knows the answer then.</summary>
public sealed class PexaBalancerNetworkState(
    INetworkBalancerManager balancerManager,
    IAppSettings<ConfigVersion> version,
    IAppSettings<NetworkSettings.Config> config,
    IPexaNetworkSender sender,
    PexaSFSConnection connection
) : NetworkStateBase
{
    IDownloadOperation? _download;

    public override void Start(object? data)
    {
        sender.Reset();
        connection.cancelAllRequests();
        balancerManager.onSuccess += OnAnswer;
        balancerManager.onFail += OnNoAnswer;
        _download = balancerManager.Download(version.Settings, true, (int)config.Settings.GetTimeoutForCmd("Balancer"));
    }

    public override void Cleanup()
    {
        balancerManager.onSuccess -= OnAnswer;
        balancerManager.onFail -= OnNoAnswer;
    }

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
