using Kestro.ConfigVersioning;
using Kestro.WebRequest;

namespace Pexa.Meta.Network;

/// <summary>Downloads a newer archive and passes it on. This step never succeeds, because the game restarts when the
/// archive is accepted.</summary>
public sealed class ConfigNetworkState(
    IPlayerLoader playerLoader,
    IKestroWebSend web,
    ICrashlyticsKeySetter keySetter,
    RefusedConfigs refused
) : NetworkStateBase
{
    internal const string UnpackKey = "UnpackConfig";

    KestroWebRequest? _request;

    public event Action<float>? OnProgress;
    public event Action<byte[]?>? OnResultReceived;

    public override void Start(object? data)
    {
        if (data is not INetworkBalancerManager balancer)
            OnFail("balancer is null");
        else if (balancer.getConfigURL() is not { Length: > 0 } url)
            OnFail("configURL is null");
        else if (playerLoader.PlayerLaded)
        {
            OnResultReceived.InvokeSafe(null);
            keySetter.SetCustomKey(UnpackKey, "true");
        }
        else
            _request = web.SendRequest(
                url,
                OnDownloaded,
                OnDownloadFailed,
                request => OnProgress.InvokeSafe(request.Progress),
                checkCert: true
            );
    }

    public override void Stop() => _request?.Abort();

    void OnDownloaded(KestroWebRequest request)
    {
        _request = null;
        var refusedBefore = refused.Count;
        OnResultReceived.InvokeSafe(request.Bytes);
        keySetter.SetCustomKey(UnpackKey, "false");
        if (refused.Count > refusedBefore)
            OnFail("The downloaded config was refused");
    }

    void OnDownloadFailed(KestroWebRequest request)
    {
        _request = null;
        OnFail("Failed to download config");
    }
}

/// <summary>Versions whose archives could not be used. They aren't downloaded again in this session; the current
/// archive stays in use.</summary>
public sealed class RefusedConfigs
{
    readonly HashSet<string> _versions = [];

    public int Count => _versions.Count;

    public void Add(IConfigVersion version) => _versions.Add(version.Full);

    public bool Contains(IConfigVersion version) => _versions.Contains(version.Full);
}

/// <summary>Chooses the step after the version check: the download if the balancer has a newer archive for the same
/// server, otherwise the connection to the server that the balancer has picked.</summary>
public sealed class ConfigNetworkTransition(
    IAppSettings<ConfigVersion> version,
    ICrashlyticsKeySetter keySetter,
    RefusedConfigs refused
) : TypedTransition<INetworkBalancerManager>
{
    public override IReadOnlyList<Type> GetPossibleTransitions() =>
        [typeof(ConfigNetworkState), typeof(EngineServicesInitializationState)];

    protected override NextStateInfo GetNextState(INetworkBalancerManager? balancer)
    {
        var offered = balancer!.getConfigVersion()!;
        if (
            ConfigUtil.ConfigVersionGreater(offered, version.Settings, sameServerOnly: true)
            && !refused.Contains(offered)
        )
        {
            Log.Info("Start load config");
            return new(typeof(ConfigNetworkState), balancer);
        }
        keySetter.SetCustomKey(ConfigNetworkState.UnpackKey, "false");
        Log.Info("SKIP load config");
        return new(typeof(EngineServicesInitializationState), balancer.getBalancerItem());
    }
}
