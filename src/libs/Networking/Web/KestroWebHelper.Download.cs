namespace Kestro.WebRequest;

public readonly record struct WebDownloadSettings(
    string url,
    string path,
    Action<KestroWebRequest>? onSuccessful = null,
    Action<KestroWebRequest>? onError = null,
    Action<KestroWebRequest>? onProgress = null,
    object? data = null,
    int timeout = 0,
    float updateProgressIntervalSec = -1,
    KestroWebHandlerDownloadSettings? handlerDownloadSettings = null,
    bool checkCert = false
);

public interface IKestroWebDownload
{
    KestroWebDownload DownloadFile(WebDownloadSettings settings);
    KestroWebDownload DownloadFileWithMultiThreading(WebDownloadSettings settings);
}

public sealed partial class KestroWebHelper : IKestroWebDownload
{
    public KestroWebDownload DownloadFile(WebDownloadSettings settings) => Download(settings, isMultiThread: false);

    public KestroWebDownload DownloadFileWithMultiThreading(WebDownloadSettings settings) =>
        Download(settings, isMultiThread: true);

    KestroWebDownload Download(WebDownloadSettings settings, bool isMultiThread)
    {
        var request = new KestroWebDownload(
            settings.path,
            new(settings.timeout, settings.updateProgressIntervalSec),
            applicationEventsHolder,
            isMultiThread,
            settings.handlerDownloadSettings
        );
        return Start(
            request,
            settings.url,
            settings.onSuccessful,
            settings.onError,
            settings.onProgress,
            settings.data,
            () => request.Send(settings.url, settings.checkCert)
        );
    }
}
