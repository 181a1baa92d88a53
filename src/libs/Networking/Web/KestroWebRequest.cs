using System.Collections;
using System.Net.Http.Headers;
using System.Text;
using Kestro.Json;
using Kestro.Routines;
using Newtonsoft.Json;
using static Kestro.WebRequest.KestroWebHandler;

namespace Kestro.WebRequest;

/// <summary>Time-outs of a request in seconds: for the whole request (0 for none), and without any progress (0 or less
/// for none).</summary>
public readonly struct KestroWebRequestSettings(
    int timeout,
    float updateProgressIntervalSec,
    IReadOnlyDictionary<string, string>? headers = null
)
{
    public int Timeout { get; } = Math.Max(timeout, 0);
    public float UpdateProgressIntervalSec { get; } = updateProgressIntervalSec;
    public IReadOnlyDictionary<string, string>? Headers { get; } = headers;
}

/// <summary>HTTP request. It ends once, with success or an error, or is aborted. The answer can only be read in the
/// callbacks. Use it on the main thread only. Without running frames, as in tools, sending blocks until the request has
/// ended.</summary>
public partial class KestroWebRequest(
    KestroWebRequestSettings settings,
    IApplicationEventsHolder applicationEventsHolder
)
{
    /// <summary>Percent of progress between two log messages.</summary>
    const int PROGRESS_LOG_SEGMENT = 20;

    /// <summary>Milliseconds for which the body of an HTTP error is waited for.</summary>
    const int LongestErrorBody = 3000;

    /// <summary>Milliseconds between two checks when no frames run.</summary>
    const int SynchronousStep = 16;

    object? _externalData;
    Routine? _runtime;
    bool _isDispose,
        _certCheck,
        _certError,
        _isHung;
    double _lastProgress;
    long _started,
        _lastWithoutError,
        _currentPosition;
    int _currentLogSegment;

    public event Action<KestroWebRequest>? OnSuccessful,
        OnError,
        OnProgress,
        OnAbort;

    /// <summary>The running transfer; null after the request has ended.</summary>
    public WebTransfer? WebRequest { get; private set; }
    public KestroWebHandler? WebHandler { get; private set; }
    public string Url { get; private set; } = "";

    /// <summary>The address as a URI. Throws if it is invalid.</summary>
    public KestroUri Uri => new(Url);
    public ErrorTypes ErrorType { get; private set; }

    /// <summary>Milliseconds from sending to the end of the request.</summary>
    public long elapsedTime { get; private set; }

    public long total => WebHandler?.Total ?? 0;
    public long position => WebHandler?.Position ?? 0;
    public float Progress => total > 0 ? (float)position / total : 0;

    /// <summary>Number of bytes received in the last frame.</summary>
    public int DeltaPosition { get; private set; }

    public void SetExternalData(object? data) => _externalData = data;

    public T? GetExternalData<T>() => (T?)_externalData;

    public void Send(string url, bool checkCert = false) => Send(url, GetEngineWebRequest(url), checkCert);

    public void Send(string url, IEnumerable<KeyValuePair<string, string>> fields, bool checkCert = false) =>
        Post(url, new FormUrlEncodedContent(fields), checkCert);

    public void Send(string url, string text, bool checkCert = false) => Post(url, new StringContent(text), checkCert);

    public void Send(string url, byte[] bytes, bool checkCert = false) =>
        Post(
            url,
            new ByteArrayContent(bytes)
            {
                Headers = { ContentType = new MediaTypeHeaderValue("application/octet-stream") },
            },
            checkCert
        );

    void Post(string url, HttpContent body, bool checkCert) =>
        Send(url, new WebTransfer(HttpMethod.Post, url, body), checkCert);

    void Send(string url, WebTransfer transfer, bool checkCert)
    {
        Url = url;
        _certCheck = checkCert;
        WebHandler = GetDownloadHandler();
        WebRequest = transfer;
        transfer.Timeout = settings.Timeout;
        foreach (var (name, value) in settings.Headers ?? new Dictionary<string, string>())
            transfer.SetRequestHeader(name, value);
        if (Prepare(url, transfer))
            Run();
    }

    protected virtual WebTransfer GetEngineWebRequest(string url) => new(HttpMethod.Get, url);

    protected virtual KestroWebHandler GetDownloadHandler() => new KestroWebHandlerRequest(this);

    /// <summary>Prepares the request. Returns false if it must not be sent; the error has then already been
    /// reported.</summary>
    protected virtual bool Prepare(string url, WebTransfer transfer) => true;

    void Run()
    {
        applicationEventsHolder.OnApplicationResumeEvent += UpdateLastProgressTime;
        UpdateLastProgressTime();
        _started = _lastWithoutError = Environment.TickCount64;
        KestroNetworkLog.Instance.Log($"WebRequest Send {Url}");
        if (_certCheck && !CertificateValidator.IsHttpsUrlValid(Url))
        {
            _certError = true;
            KestroNetworkLog.Instance.Log($"Certificate error for url: {Url}");
            SendError(true, ErrorTypes.NONE);
            return;
        }
        _currentPosition = position;
        WebRequest!.Send(WebHandler!);
        if (!ApplicationUtils.IsCompilation)
            _runtime = Routiner.Go(RequestRuntime());
        else
            for (var steps = RequestRuntime(); steps.MoveNext() && !_isDispose; )
                Thread.Sleep(SynchronousStep);
    }

    /// <summary>Waits for the answer and then for the handler to store it.</summary>
    IEnumerator RequestRuntime()
    {
        while (true)
        {
            yield return EndOfFrame.Wait;
            WebRequest?.Pump();
            if (!IsHttpError)
                _lastWithoutError = Environment.TickCount64;
            UpdateRequest();
            if (IsDone)
                break;
        }
        elapsedTime = Environment.TickCount64 - _started;
        for (WebHandler!.Close(); !WebHandler.IsDoneVolatile; )
            yield return EndOfFrame.Wait;
        Finish();
    }

    void UpdateRequest()
    {
        var currentPosition = position;
        DeltaPosition = (int)Math.Clamp(currentPosition - _currentPosition, 0, int.MaxValue);
        _currentPosition = currentPosition;
        if (DeltaPosition > 0 && !IsFail)
        {
            UpdateLastProgressTime();
            OnProgress?.Invoke(this);
            LogProgress();
        }
        _isHung |=
            settings.UpdateProgressIntervalSec > 0
            && WebRequest is { IsDone: false }
            && GameHost.Current?.RealTime - _lastProgress > settings.UpdateProgressIntervalSec;
    }

    /// <summary>Resets the time without progress. It is also called when the player returns to the game, since the
    /// pause doesn't count.</summary>
    void UpdateLastProgressTime() => _lastProgress = GameHost.Current?.RealTime ?? 0;

    void LogProgress()
    {
        var segment = (int)(Progress * 100) / PROGRESS_LOG_SEGMENT;
        if (Progress >= 1 || segment <= _currentLogSegment)
            return;
        _currentLogSegment = segment;
        KestroNetworkLog.Instance.Log(
            string.Create(CultureInfo.InvariantCulture, $"Progress: {Progress * 100:F2} url: {Url}")
        );
    }

    public bool IsHunged => _isHung;
    public bool IsHttpError => WebRequest?.ResponseCode >= 400;
    bool IsReceivingErrorBody =>
        IsHttpError
        && !_isHung
        && WebHandler is { KeepsErrorBody: true, IsErrorVolatile: false }
        && Environment.TickCount64 - _lastWithoutError < LongestErrorBody;
    protected bool IsResponseCodeSuccessful => WebRequest?.ResponseCode is >= 200 and < 300;
    public bool IsFail =>
        _certError
        || IsHttpError
        || _isHung
        || WebRequest?.Result == WebResult.ConnectionError
        || WebHandler is { IsErrorVolatile: true };
    public bool IsDone => WebRequest != null && !_isDispose && (WebRequest.IsDone || (IsFail && !IsReceivingErrorBody));
    public bool IsSuccessful => IsDone && !IsFail;

    protected virtual void Finish()
    {
        if (IsSuccessful)
            SendSuccessful();
        else
            SendError(false, ErrorTypes.NONE);
    }

    protected void SendSuccessful()
    {
        KestroNetworkLog.Instance.Log($"WebRequest Successful {Url}");
        OnSuccessful.InvokeSafe(this);
        ResetAllAndAbort();
    }

    protected void SendError(bool trueError, ErrorTypes errorType)
    {
        ErrorType = errorType != ErrorTypes.NONE ? errorType : GetErrorType();
        var line = $"WebRequest Error {Url} {Error}";
        if (trueError)
            KestroNetworkLog.Instance.LogError(line);
        else
            KestroNetworkLog.Instance.Log(line);
        OnError.InvokeSafe(this);
        ResetAllAndAbort();
    }

    ErrorTypes GetErrorType() =>
        _certError ? ErrorTypes.CERTIFICATE_ERROR
        : WebRequest != null && !IsResponseCodeSuccessful ? ErrorTypes.STATUS_CODE_ERROR
        : WebHandler is { IsErrorVolatile: true } handler ? handler.ErrorCodeVolatile
        : _isHung ? ErrorTypes.HANG_UP
        : ErrorTypes.UNKNOWN_ERROR;

    public string Error =>
        ErrorType switch
        {
            ErrorTypes.TIME_OUT_ERROR => "Failed with timeout",
            ErrorTypes.FREE_DISK_ERROR => "Failed free disk space",
            ErrorTypes.STATUS_CODE_ERROR =>
                $"Failed with responseCode - {WebRequest?.ResponseCode} - {WebRequest?.Error} - {WebRequest?.Result}",
            ErrorTypes.CERTIFICATE_ERROR => "HTTPS certificate check error",
            ErrorTypes.FILE_NOT_FOUND => "Download file not found",
            ErrorTypes.FILE_LOCKED => "Download file Open or Locked",
            ErrorTypes.FILE_LENGTH_ERROR => "Download file size is not correct",
            ErrorTypes.FILE_RANGE_ERROR => "Download file range not correct",
            _ => $"Failed with {ErrorType} {WebRequest?.Error}",
        };

    void ResetAllAndAbort()
    {
        OnSuccessful = OnError = OnProgress = null;
        applicationEventsHolder.OnApplicationResumeEvent -= UpdateLastProgressTime;
        Abort();
    }

    public void Abort()
    {
        if (!_isDispose)
        {
            WebHandler?.Abort();
            WebRequest?.Dispose();
            WebRequest = null;
        }
        _isDispose = true;
        _externalData = null;
        applicationEventsHolder.OnApplicationResumeEvent -= UpdateLastProgressTime;
        Routiner.Stop(_runtime);
        OnAbort.InvokeSafe(this);
    }

    public void Reset()
    {
        _currentPosition = 0;
        _isDispose = false;
    }
}
