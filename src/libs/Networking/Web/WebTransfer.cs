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

/// <summary>Single HTTP transfer. It runs in the background, and received data is passed to the handler on the main
/// thread, in <see cref="Pump"/>. Exceptions aren't thrown but reported in <see cref="Result"/>.</summary>
public sealed class WebTransfer(HttpMethod method, string url, HttpContent? body = null) : IDisposable
{
    const int ChunksAhead = 32;
    static readonly HttpClient Client = new() { Timeout = System.Threading.Timeout.InfiniteTimeSpan };

    readonly Dictionary<string, string> _headers = [];
    readonly CancellationTokenSource _cancellation = new();
    readonly Channel<ArraySegment<byte>> _chunks = Channel.CreateBounded<ArraySegment<byte>>(ChunksAhead);
    volatile HttpResponseMessage? _response;
    volatile string? _error;
    KestroWebHandler? _handler;
    bool _isAnnounced,
        _isRefused;

    /// <summary>Time-out in seconds; 0 for none.</summary>
    public int Timeout { get; set; }

    public bool IsDone { get; private set; }
    public string Error =>
        _error ?? (ResponseCode >= 400 ? $"HTTP/{_response!.Version} {ResponseCode} {_response.ReasonPhrase}" : "");
    public long DownloadedBytes { get; private set; }

    /// <summary>HTTP status code; 0 until the server has answered.</summary>
    public int ResponseCode => (int)(_response?.StatusCode ?? 0);

    public WebResult Result =>
        !IsDone ? WebResult.InProgress
        : _error != null ? WebResult.ConnectionError
        : ResponseCode >= 400 ? WebResult.ProtocolError
        : _isRefused ? WebResult.DataProcessingError
        : WebResult.Success;

    public void SetRequestHeader(string name, string value) => _headers[name] = value;

    public IEnumerable<KeyValuePair<string, string>> GetResponseHeaders() =>
        _response == null
            ? []
            : _response
                .Headers.Concat(_response.Content.Headers)
                .Select(header => KeyValuePair.Create(header.Key, string.Join(", ", header.Value)));

    public string? GetResponseHeader(string name) =>
        GetResponseHeaders()
            .FirstOrDefault(header => header.Key.Equals(name, StringComparison.OrdinalIgnoreCase))
            .Value;

    public void Send(KestroWebHandler receiver)
    {
        _handler = receiver;
        if (Timeout > 0)
            _cancellation.CancelAfter(TimeSpan.FromSeconds(Timeout));
        _ = Task.Run(Run);
    }

    async Task Run()
    {
        try
        {
            using var request = new HttpRequestMessage(method, url) { Content = body };
            foreach (var (name, value) in _headers)
                if (!request.Headers.TryAddWithoutValidation(name, value))
                    request.Content?.Headers.TryAddWithoutValidation(name, value);
            var answer = _response = await Client
                .SendAsync(request, HttpCompletionOption.ResponseHeadersRead, _cancellation.Token)
                .ConfigureAwait(false);
            await using var stream = await answer.Content.ReadAsStreamAsync(_cancellation.Token).ConfigureAwait(false);
            while (true)
            {
                var buffer = ArrayPool<byte>.Shared.Rent(KestroWebHandler.PRE_ALLOCATED_SIZE);
                var read = await stream.ReadAsync(buffer, _cancellation.Token).ConfigureAwait(false);
                if (read == 0)
                    break;
                await _chunks.Writer.WriteAsync(new(buffer, 0, read), _cancellation.Token).ConfigureAwait(false);
            }
        }
        catch (Exception failure)
        {
            _error = failure is OperationCanceledException ? "Request timeout" : failure.Message;
        }
        finally
        {
            _chunks.Writer.Complete();
        }
    }

    /// <summary>Passes received data to the handler; call it once a frame.</summary>
    public void Pump()
    {
        if (IsDone || _handler == null)
            return;

        // The answer and its data may arrive during this call, but the handler needs the length of the body first.
        if (_response == null && !_chunks.Reader.Completion.IsCompleted)
            return;
        if (!_isAnnounced && _response != null)
        {
            _isAnnounced = true;
            _handler.ReceiveContentLengthHeader(_response.Content.Headers.ContentLength ?? 0);
        }
        while (!_isRefused && _chunks.Reader.TryRead(out var chunk))
        {
            DownloadedBytes += chunk.Count;
            _isRefused = !_handler.ReceiveData(chunk.Array!, chunk.Count);
            ArrayPool<byte>.Shared.Return(chunk.Array!);
        }
        if (_isRefused)
            _cancellation.Cancel();
        else if (!_chunks.Reader.Completion.IsCompleted)
            return;
        else if (_error == null)
            _handler.CompleteContent();
        IsDone = true;
    }

    public void Dispose()
    {
        IsDone = true;
        _cancellation.Cancel();
        _response?.Dispose();
    }
}
