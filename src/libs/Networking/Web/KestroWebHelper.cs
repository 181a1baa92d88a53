namespace Kestro.WebRequest;

public interface IKestroWebSend
{
    /// <summary>Sends a request: POST with a form, otherwise GET. With <paramref name="checkCert"/> only trusted
    /// addresses are allowed.</summary>
    KestroWebRequest SendRequest(
        string url,
        Action<KestroWebRequest>? onSuccessful,
        Action<KestroWebRequest>? onError = null,
        Action<KestroWebRequest>? onProgress = null,
        object? data = null,
        int timeout = 0,
        float updateProgressIntervalSec = -1,
        IEnumerable<KeyValuePair<string, string>>? form = null,
        bool checkCert = false
    );

    bool CheckIsHttpURLValid(string url);
}

/// <summary>Starts web requests and keeps track of them. A new request aborts an earlier one to the same
/// address.</summary>
public sealed partial class KestroWebHelper(IApplicationEventsHolder applicationEventsHolder)
    : IKestroWebSend,
        IDisposable
{
    readonly Dictionary<string, KestroWebRequest> _activeRequests = [];

    public KestroWebRequest SendRequest(
        string url,
        Action<KestroWebRequest>? onSuccessful,
        Action<KestroWebRequest>? onError = null,
        Action<KestroWebRequest>? onProgress = null,
        object? data = null,
        int timeout = 0,
        float updateProgressIntervalSec = -1,
        IEnumerable<KeyValuePair<string, string>>? form = null,
        bool checkCert = false
    )
    {
        var request = new KestroWebRequest(new(timeout, updateProgressIntervalSec), applicationEventsHolder);
        return Start(
            request,
            url,
            onSuccessful,
            onError,
            onProgress,
            data,
            () =>
            {
                if (form == null)
                    request.Send(url, checkCert);
                else
                    request.Send(url, form, checkCert);
            }
        );
    }

    T Start<T>(
        T request,
        string url,
        Action<KestroWebRequest>? onSuccessful,
        Action<KestroWebRequest>? onError,
        Action<KestroWebRequest>? onProgress,
        object? data,
        Action send
    )
        where T : KestroWebRequest
    {
        if (_activeRequests.TryGetValue(url, out var former))
            former.Abort();
        request.OnSuccessful += onSuccessful;
        request.OnError += onError;
        request.OnProgress += onProgress;
        request.SetExternalData(data);
        _activeRequests[url] = request;
        request.OnAbort += ended =>
        {
            if (_activeRequests.GetValueOrDefault(url) == ended)
                _activeRequests.Remove(url);
        };
        send();
        return request;
    }

    public bool CheckIsHttpURLValid(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";

    /// <summary>Aborts all running requests.</summary>
    public void Dispose()
    {
        foreach (var request in _activeRequests.Values.ToArray())
            request.Abort();
    }
}
