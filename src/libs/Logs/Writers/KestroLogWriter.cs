using Engine.Hosting;
using Kestro.Encryption;

namespace Kestro.Logs;

/// <summary>Writes to a file, either directly or on a separate thread. The mode can be changed.</summary>
public sealed class KestroLogWriter : ILogWriter
{
    readonly string _logPath;
    readonly ICryptoStreamProvider? _cryptoStreamService;
    FileStreamWriter _writer;
    bool _autoFlush,
        _async;

    public KestroLogWriter(string logPath, bool useAsync, ICryptoStreamProvider? cryptoStreamService = null)
    {
        _logPath = logPath;
        _async = useAsync;
        _cryptoStreamService = cryptoStreamService;
        _writer = CreateFileStream();
    }

    public bool AutoFlush
    {
        get => _autoFlush;
        set => _writer.autoFlush = _autoFlush = value;
    }

    /// <summary>Whether a separate thread writes the file. When the direct mode ends, text that wasn't flushed is
    /// lost.</summary>
    public bool UseAsync
    {
        get => _async;
        set
        {
            if (_async == value)
                return;
            _writer.Dispose();
            _async = value;
            _writer = CreateFileStream();
            _writer.autoFlush = _autoFlush;
        }
    }

    public void Flush() => _writer.Flush();

    public void Write(string? text) => _writer.Write(text);

    public void WriteLine(string? text) => _writer.WriteLine(text);

    public void Dispose() => _writer.Dispose();

    FileStreamWriter CreateFileStream()
    {
        if (_async)
            return new FileStreamAsyncWriter(_logPath, _cryptoStreamService);
        if (_cryptoStreamService != null)
            Log.Error("Encrypted sync writing is not implemented. Fallback to non-encrypted sync writer");
        return new FileStreamSyncWriter(_logPath);
    }
}
