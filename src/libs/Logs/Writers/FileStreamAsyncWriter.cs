using System.Collections.Concurrent;
using System.Text;
using Kestro.Encryption;
using Kestro.Threading;

namespace Kestro.Logs;

/// <summary>Takes text from any thread and leaves the rest to a thread of its own. What the disk can't take in time is
/// dropped beyond <see cref="LongestQueue"/>, and the file starts over at <see cref="LargestFile"/>, so neither memory
/// nor disk fill up.</summary>
public sealed class FileStreamAsyncWriter : FileStreamWriter
{
    const int BUFFER_SIZE = 32768;

    readonly byte[] _buffer = new byte[BUFFER_SIZE];
    readonly Encoder _encoder = Encoding.UTF8.GetEncoder();
    readonly ConcurrentQueue<string> _queue = new();

    /// <summary>Is never disposed: who still logs while the writer closes may ring it.</summary>
    readonly AutoResetEvent _wake = new(false);
    readonly ICryptoStreamProvider? _cipher;
    readonly Thread _workerThread;
    Stream? _cryptoStream;
    volatile bool _closing,
        _needFlush,
        _failed;
    long _waiting;

    public FileStreamAsyncWriter(string path, ICryptoStreamProvider? cryptoStreamProvider = null)
        : base(path)
    {
        _cipher = cryptoStreamProvider;
        Encrypt();
        _workerThread = new Thread(WriteWorker) { IsBackground = true, Name = "Log writer" };
        _workerThread.Start();
    }

    /// <summary>In characters.</summary>
    public static long LongestQueue { get; set; } = 16 << 20;

    /// <summary>In bytes.</summary>
    public static long LargestFile { get; set; } = 8 << 20;

    public override void Write(string? text)
    {
        if (string.IsNullOrEmpty(text) || _closing || _failed || fileStream == null)
            return;
        if (Interlocked.Add(ref _waiting, text.Length) > LongestQueue)
        {
            Interlocked.Add(ref _waiting, -text.Length);
            return;
        }
        _queue.Enqueue(text);
        _wake.Set();
    }

    /// <summary>Asks for it and returns at once.</summary>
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
                    Interlocked.Add(ref _waiting, -text.Length);
                    WriteToStream(text);
                }
                if (_needFlush)
                {
                    _needFlush = false;
                    fileStream?.Flush();
                }
                if (fileStream?.Length > LargestFile)
                    StartAnew();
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

    void StartAnew()
    {
        _cryptoStream?.Dispose();
        StartOver();
        Encrypt();
    }

    /// <summary>Each opening begins a part of its own, with its own vector.</summary>
    void Encrypt() => _cryptoStream = fileStream == null ? null : _cipher?.CreateWriteStream(fileStream);

    protected override void RaiseDiskFull() =>
        KestroThreadingUtil.RunInMainThreadAsync(_ => base.RaiseDiskFull(), "WriteWorker");

    /// <summary>Returns when all that was accepted is written.</summary>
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
