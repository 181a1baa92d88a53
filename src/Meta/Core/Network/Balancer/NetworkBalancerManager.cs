/*
 * Requests the server list from the balancer and keeps the last usable answer in memory. Download
 * builds the address and starts the request, which ends in OnAnswer or OnError; these raise
 * onSuccess or onFail. The getters read the stored answer, so they return null until one has
 * arrived. The world name links the requests: an answer can set it, and the next request sends it
 * back.
 */
using System.Collections.Specialized;
using Kestro.ConfigVersioning;
using Kestro.Libs.Platform;
using Kestro.WebRequest;

namespace Pexa.Meta.Network;

/// <summary>Asks the balancer which servers there are and which configuration they need, and stores its last
/// answer.</summary>
public sealed class NetworkBalancerManager(
    IServerSettingsProvider servers,
    IWorldContainer worldContainer,
    IKestroWebSend kestroWebSend,
    IAppSettings<ConfigVersion> ownVersion
) : INetworkBalancerManager
{
    public event Action? onSuccess;
    public event Action<string?>? onFail;

    public BalancerSettings? balancerSettings { get; private set; }

    public IDownloadOperation Download(bool checkCert = true, int timeout = 10) =>
        Download(ownVersion.Settings, checkCert, timeout);

    /// <summary>
    /// The version passed in goes into the query, so the caller decides which configuration the
    /// balancer is asked about. The random number, 0 to 99999, makes repeated addresses differ, so
    /// a cached answer is unlikely to be reused.
    /// </summary>
    public IDownloadOperation Download(IConfigVersion currentVersion, bool checkCert = true, int timeout = 10)
    {
        ArgumentNullException.ThrowIfNull(currentVersion);
        var query = new NameValueCollection();
        if (worldContainer.Registered)
            query["w"] = worldContainer.World;
        query["fv"] = currentVersion.Full;
        query["rand"] = $"{Random.Shared.Next(100_000)}";
        query["p"] = PlatformExt.GetPlatformName();
        var url = servers.Settings.BalancerURL.AddUrlParameters(query);
        return new NetworkDownloadOperation(
            kestroWebSend.SendRequest(url, OnAnswer, OnError, timeout: timeout, checkCert: checkCert)
        );
    }

    public BalancerItem? getBalancerItem() => SettingsOrError(nameof(getBalancerItem))?.getBalancerItem();

    public IConfigVersion? getConfigVersion() =>
        SettingsOrError(nameof(getConfigVersion))?.version?.currentVersion is { } text
            ? new ConfigVersion(text, null)
            : null;

    public string? getConfigURL() => SettingsOrError(nameof(getConfigURL))?.version?.url;

    /// <summary>
    /// Unlike the other getters, this one may be called before the first answer without logging an
    /// error.
    /// </summary>
    public BalancerSettings.ServerMaintenance? getServerMaintenance() => balancerSettings?.maintenance;

    /// <summary>
    /// Logs the name of the getter that was called too early, but still returns null, so callers
    /// must handle null.
    /// </summary>
    BalancerSettings? SettingsOrError(string asker)
    {
        if (balancerSettings == null)
            Log.Error($"Error: Calling {asker} before balancer was downloaded");
        return balancerSettings;
    }

    void OnAnswer(KestroWebRequest request)
    {
        // An answer without a version is rejected before anything is stored, so the previous
        // settings stay in use.
        if (request.GetJson<BalancerSettings>() is not { version: not null } answer)
        {
            OnError(request);
            Log.Error("balancer version is null or parsed settings is null");
            return;
        }
        // Carries the attempt counters over from the old list, so this must run before the
        // settings are replaced. A server that had 2 attempts keeps 2; one that is new to the list
        // starts at 0.
        foreach (var item in answer.balancerItems)
            item.attempted = balancerSettings?.balancerItems.Find(item.equal)?.attempted ?? 0;
        balancerSettings = answer;
        // An empty server list counts as a failure, although the answer is already stored and its
        // version and maintenance data can be read.
        if (answer.balancerItems.Count == 0)
        {
            OnError(request);
            return;
        }
        // The world is set before onSuccess fires, so listeners already see the new name.
        if (!string.IsNullOrEmpty(answer.worldName))
            worldContainer.World = answer.worldName;
        onSuccess.InvokeSafe();
    }

    void OnError(KestroWebRequest request)
    {
        // An empty body has no message to parse; onFail then fires with null.
        var message = request.Bytes.Length > 0 ? request.GetJson<BalancerErrorResponse>()?.ErrorMessage : null;
        if (!string.IsNullOrEmpty(message))
        {
            Log.Error($"Balancer failed with error: {message}");
            // The balancer has rejected the stored world, so it is cleared rather than kept for
            // later requests.
            if (message.StartsWith("Invalid world name", StringComparison.Ordinal))
                worldContainer.Clear();
            else
                Log.Error($"Unhandled balancer error: {message}");
        }
        onFail.InvokeSafe(message);
    }

    sealed record BalancerErrorResponse(string? ErrorMessage);

    sealed class NetworkDownloadOperation(KestroWebRequest request) : IDownloadOperation
    {
        public void Abort()
        {
            // A finished request is left alone, so Abort may be called at any time.
            if (!request.IsDone)
                request.Abort();
        }
    }
}
