using System.Collections.Concurrent;
using System.Text;
using Kestro.Encryption;
using Kestro.Threading;

namespace Kestro.Logs;

/// <summary>Accepts text from any thread and writes it on a separate thread. If the disk is too slow, text beyond
/// <see cref="LongestQueue"/> is dropped. At <see cref="LargestFile"/> a new file is started. This way neither the
/// memory nor the disk fills up.</summary>
public sealed class FileStreamAsyncWriter : FileStreamWriter
{
    const int BUFFER_SIZE = 32768;

    readonly byte[] _buffer = new byte[BUFFER_SIZE];
    readonly Encoder _encoder = Encoding.UTF8.GetEncoder();
    readonly ConcurrentQueue<string> _queue = new();

    /// <summary>Wakes the writing thread. It is never disposed, because other threads may still log while the writer
    /// closes.</summary>
    readonly AutoResetEvent _wake = new(false);
    readonly ICryptoStreamProvider? _cipher;
    readonly Thread _workerThread;
    Stream? _cryptoStream;
    volatile bool _closing,
        _needFlush,
        _failed;
    long _queuedLength;

    public FileStreamAsyncWriter(string path, ICryptoStreamProvider? cryptoStreamProvider = null)
        : base(path)
    {
        _cipher = cryptoStreamProvider;
        Encrypt();
        _workerThread = new Thread(WriteWorker) { IsBackground = true, Name = "Log writer" };
        _workerThread.Start();
    }

    /// <summary>Largest number of queued characters.</summary>
    public static long LongestQueue { get; set; } = 16 << 20;

    /// <summary>Size in bytes at which a new file is started.</summary>
    public static long LargestFile { get; set; } = 8 << 20;

    public override void Write(string? text)
    {
        if (string.IsNullOrEmpty(text) || _closing || _failed || fileStream == null)
            return;
        if (Interlocked.Add(ref _queuedLength, text.Length) > LongestQueue)
        {
            Interlocked.Add(ref _queuedLength, -text.Length);
            return;
        }
        _queue.Enqueue(text);
        _wake.Set();
    }

    /// <summary>Requests a flush and returns at once.</summary>
    public override void Flush()
    {
        if (_closing)
            return;
        _needFlush = true;
        _wake.Set();
    }

    void WriteWorker()
    {
        while (true)
        {
            var closing = _closing;
            try
            {
                _needFlush |= autoFlush;
                while (_queue.TryDequeue(out var text))
                {
                    Interlocked.Add(ref _queuedLength, -text.Length);
                    WriteToStream(text);
                }
                if (_needFlush)
                {
                    _needFlush = false;
                    fileStream?.Flush();
                }
                if (fileStream?.Length > LargestFile)
                    StartNewFile();
            }
            catch (Exception error)
            {
                _failed = true;
                Report(error);
                return;
            }
            if (closing)
                return;
            _wake.WaitOne();
        }
    }

    void WriteToStream(string text)
    {
        for (var rest = text.AsSpan(); !rest.IsEmpty; )
        {
            _encoder.Convert(rest, _buffer, true, out var read, out var written, out _);
            (_cryptoStream ?? fileStream)?.Write(_buffer, 0, written);
            rest = rest[read..];
        }
    }

    void StartNewFile()
    {
        _cryptoStream?.Dispose();
        StartOver();
        Encrypt();
    }

    /// <summary>Starts a new encrypted section with its own initialisation vector.</summary>
    void Encrypt() => _cryptoStream = fileStream == null ? null : _cipher?.CreateWriteStream(fileStream);

    protected override void RaiseDiskFull() =>
        KestroThreadingUtil.RunInMainThreadAsync(_ => base.RaiseDiskFull(), "WriteWorker");

    /// <summary>Closes the file after all accepted text was written.</summary>
    public override void Dispose()
    {
        if (_closing)
            return;
        _closing = true;
        _wake.Set();
        _workerThread.Join();
        try
        {
            _cryptoStream?.Dispose();
        }
        catch (IOException error)
        {
            Report(error);
        }
        base.Dispose();
    }
}
