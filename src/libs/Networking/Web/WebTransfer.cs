using System.Buffers;
using System.Threading.Channels;

namespace Kestro.WebRequest;

public enum WebResult
{
    InProgress,
    Success,
    ConnectionError,
    ProtocolError,
    DataProcessingError,
}

/// <summary>One exchange over HTTP. The network is waited for elsewhere; what arrives is handed over on the main thread, chunk by chunk,
/// in <see cref="Pump"/>. Nothing here throws: it ends with a result.</summary>
public sealed class WebTransfer(HttpMethod method, string url, HttpContent? body = null) : IDisposable
{
    const int ChunksAhead = 32;
    static readonly HttpClient Client = new() { Timeout = System.Threading.Timeout.InfiniteTimeSpan };

    readonly Dictionary<string, string> headers = [];
    readonly CancellationTokenSource end = new();
    readonly Channel<ArraySegment<byte>> chunks = Channel.CreateBounded<ArraySegment<byte>>(ChunksAhead);
    volatile HttpResponseMessage? response;
    volatile string? error;
    KestroWebHandler? handler;
    bool isAnnounced,
        isRefused;

    /// <summary>Seconds; 0 for none.</summary>
    public int Timeout { get; set; }

    public bool IsDone { get; private set; }
    public string Error =>
        error ?? (ResponseCode >= 400 ? $"HTTP/{response!.Version} {ResponseCode} {response.ReasonPhrase}" : "");
    public long DownloadedBytes { get; private set; }

    /// <summary>0 until the server has answered.</summary>
    public int ResponseCode => (int)(response?.StatusCode ?? 0);

    public WebResult Result =>
        !IsDone ? WebResult.InProgress
        : error != null ? WebResult.ConnectionError
        : ResponseCode >= 400 ? WebResult.ProtocolError
        : isRefused ? WebResult.DataProcessingError
        : WebResult.Success;

    public void SetRequestHeader(string name, string value) => headers[name] = value;

    public IEnumerable<KeyValuePair<string, string>> GetResponseHeaders() =>
        response == null
            ? []
            : response
                .Headers.Concat(response.Content.Headers)
                .Select(header => KeyValuePair.Create(header.Key, string.Join(", ", header.Value)));

    public string? GetResponseHeader(string name) =>
        GetResponseHeaders()
            .FirstOrDefault(header => header.Key.Equals(name, StringComparison.OrdinalIgnoreCase))
            .Value;

    public void Send(KestroWebHandler receiver)
    {
        handler = receiver;
        if (Timeout > 0)
            end.CancelAfter(TimeSpan.FromSeconds(Timeout));
        _ = Task.Run(Run);
    }

    async Task Run()
    {
        try
        {
            using var request = new HttpRequestMessage(method, url) { Content = body };
            foreach (var (name, value) in headers)
                if (!request.Headers.TryAddWithoutValidation(name, value))
                    request.Content?.Headers.TryAddWithoutValidation(name, value);
            var answer = response = await Client
                .SendAsync(request, HttpCompletionOption.ResponseHeadersRead, end.Token)
                .ConfigureAwait(false);
            await using var stream = await answer.Content.ReadAsStreamAsync(end.Token).ConfigureAwait(false);
            while (true)
            {
                var buffer = ArrayPool<byte>.Shared.Rent(KestroWebHandler.PRE_ALLOCATED_SIZE);
                var read = await stream.ReadAsync(buffer, end.Token).ConfigureAwait(false);
                if (read == 0)
                    break;
                await chunks.Writer.WriteAsync(new(buffer, 0, read), end.Token).ConfigureAwait(false);
            }
        }
        catch (Exception failure)
        {
            error = failure is OperationCanceledException ? "Request timeout" : failure.Message;
        }
        finally
        {
            chunks.Writer.Complete();
        }
    }

    /// <summary>Hands over what has arrived. Once a frame.</summary>
    public void Pump()
    {
        if (IsDone || handler == null)
            return;
        if (!isAnnounced && response != null)
        {
            isAnnounced = true;
            handler.ReceiveContentLengthHeader(response.Content.Headers.ContentLength ?? 0);
        }
        while (!isRefused && chunks.Reader.TryRead(out var chunk))
        {
            DownloadedBytes += chunk.Count;
            isRefused = !handler.ReceiveData(chunk.Array!, chunk.Count);
            ArrayPool<byte>.Shared.Return(chunk.Array!);
        }
        if (isRefused)
            end.Cancel();
        else if (!chunks.Reader.Completion.IsCompleted)
            return;
        else if (error == null)
            handler.CompleteContent();
        IsDone = true;
    }

    public void Dispose()
    {
        IsDone = true;
        end.Cancel();
        response?.Dispose();
    }
}
