using Kestro.Libs.IO;

namespace Kestro.WebRequest;

/// <summary>Buffers that can be reused for several downloads.</summary>
public sealed record KestroWebHandlerDownloadSettings(
    int FileStreamBufferSize = FilesUtil.DEFAULT_FILE_STREAM_BUFFER_SIZE,
    byte[]? IoBuffer = null
)
{
    /// <summary>Time after which a writing thread without new data logs an error. It continues to wait.</summary>
    public TimeSpan LongestWait { get; init; } = TimeSpan.FromMinutes(2);
}

/// <summary>Appends the body to the file of a partial download. The request is done when the file is closed.</summary>
public abstract class KestroWebHandlerDownload(
    KestroWebRequest request,
    string downloadPath,
    KestroWebHandlerDownloadSettings? settings
) : KestroWebHandler(request)
{
    static readonly Dictionary<string, KestroWebHandlerDownload> Open = [];

    protected string SaveDownloadPath { get; } = Path.GetFullPath(downloadPath);
    protected KestroWebHandlerDownloadSettings Settings { get; } = settings ?? new();
    protected FileStream? DownloadFileStream { get; private set; }
    protected override bool IsDestinationExists => DownloadFileStream != null;

    /// <summary>Opens the file to resume the download or to start it again. Returns false without changing the file if
    /// another download writes to it.</summary>
    public virtual bool Build(bool isResumed)
    {
        lock (Open)
        {
            // Wait until an aborted download has released the file.
            while (Open.TryGetValue(SaveDownloadPath, out var other) && other.IsAborted)
                Monitor.Wait(Open);
            if (!Open.TryAdd(SaveDownloadPath, this))
                return false;
        }
        try
        {
            DownloadFileStream = FilesUtil.CreateStreamWriter(
                SaveDownloadPath,
                FileMode.OpenOrCreate,
                FileAccess.Write,
                FileShare.ReadWrite,
                Settings.FileStreamBufferSize,
                false
            );
            if (!isResumed)
                DownloadFileStream.SetLength(0);
            Position = DownloadFileStream.Seek(0, SeekOrigin.End);
            return true;
        }
        catch
        {
            ReleasePath();
            throw;
        }
    }

    /// <summary>Checks where the received part begins. If the server sends the whole body instead of the missing rest,
    /// the file is emptied first.</summary>
    public override void ReceiveContentLengthHeader(long length)
    {
        var start = Math.Max(Request.GetHeaderContentRange(), 0);
        Total = length + start;
        if (Request.IsHttpError || start == Position)
            return;
        if (start == 0)
            DownloadFileStream!.SetLength(Position = 0);
        else
            SetError(ErrorTypes.FILE_RANGE_ERROR);
    }

    protected sealed override bool SetBytes(byte[] data, int length)
    {
        if (Position < Total)
            return Write(new(data, 0, length));
        Log($"Stop downloading in web handler. File: {SaveDownloadPath}, Position: {Position}, Total: {Total}");
        return false;
    }

    protected abstract bool Write(ArraySegment<byte> chunk);

    /// <summary>Called when no more data will be received.</summary>
    protected abstract void CloseHandler();

    protected override void SetCompleteContent() => CloseHandler();

    public override void Close()
    {
        base.Close();
        CloseHandler();
    }

    public override void Abort()
    {
        base.Abort();
        CloseHandler();
    }

    protected void Fail(Exception error)
    {
        var isDiskFull = FilesUtil.CheckAndThrowDiskFullError(error);
        if (!isDiskFull)
            Engine.Hosting.Log.Exception(error);
        LogError($"Write Err: {error.Message}");
        SetError(isDiskFull ? ErrorTypes.FREE_DISK_ERROR : ErrorTypes.UNKNOWN_ERROR);
    }

    protected void CloseFile()
    {
        if (DownloadFileStream is not { } file)
            return;
        DownloadFileStream = null;
        try
        {
            file.Dispose();
        }
        catch (Exception error)
        {
            Fail(error);
        }
        ReleasePath();
    }

    void ReleasePath()
    {
        lock (Open)
        {
            Open.Remove(SaveDownloadPath);
            Monitor.PulseAll(Open);
        }
    }
}

/// <summary>Writes received data at once on the main thread.</summary>
public sealed class KestroWebHandlerSingleThreadDownload(
    KestroWebRequest request,
    string downloadPath,
    KestroWebHandlerDownloadSettings? settings
) : KestroWebHandlerDownload(request, downloadPath, settings)
{
    protected override bool Write(ArraySegment<byte> chunk)
    {
        try
        {
            DownloadFileStream!.Write(chunk);
        }
        catch (Exception error)
        {
            Fail(error);
        }
        return true;
    }

    protected override void CloseHandler() => CloseFile();
}

/// <summary>Writes received data on a separate thread, so that no frame waits for the disk.</summary>
public sealed class KestroWebHandlerMultiThreadDownload(
    KestroWebRequest request,
    string downloadPath,
    KestroWebHandlerDownloadSettings? settings
) : KestroWebHandlerDownload(request, downloadPath, settings)
{
    const int SEGMENTS_SIZE = 10,
        DEFAULT_BUFFER_SIZE = 8192;

    readonly object _lock = new();
    readonly ByteBufferQueue _bufferQueue = new(settings?.IoBuffer ?? new byte[DEFAULT_BUFFER_SIZE], SEGMENTS_SIZE);
    volatile bool _isDownloadHandlerClosing,
        _isDownloadHandlerCompleted = true;

    public override bool IsDoneVolatile => _isDownloadHandlerCompleted;

    public override bool Build(bool isResumed)
    {
        if (!_isDownloadHandlerCompleted || _isDownloadHandlerClosing)
            throw new InvalidOperationException("Can't build a web multithread handler twice");
        if (!base.Build(isResumed))
            return false;
        _isDownloadHandlerCompleted = false;
        new Thread(DownloadAndWriteFile) { IsBackground = true, Name = "Download writer" }.Start();
        return true;
    }

    protected override bool Write(ArraySegment<byte> chunk)
    {
        lock (_lock)
        {
            if (_isDownloadHandlerClosing)
            {
                LogError($"Cannot write to file after closing. File '{SaveDownloadPath}'");
                return false;
            }
            _bufferQueue.Enqueue(chunk);
            Monitor.Pulse(_lock);
        }
        return true;
    }

    protected override void CloseHandler()
    {
        lock (_lock)
        {
            _isDownloadHandlerClosing = true;
            Monitor.Pulse(_lock);
        }
    }

    /// <summary>Writes the queued data. A chunk is only removed from the queue after it was written, so that it isn't
    /// overwritten.</summary>
    void DownloadAndWriteFile()
    {
        try
        {
            while (Next() is { Count: > 0 } chunk)
            {
                DownloadFileStream!.Write(chunk);
                lock (_lock)
                    _bufferQueue.Dequeue();
            }
        }
        catch (Exception error)
        {
            Fail(error);
        }
        CloseFile();
        _isDownloadHandlerCompleted = true;
    }

    ArraySegment<byte> Next()
    {
        lock (_lock)
        {
            var waited = TimeSpan.Zero;
            while (_bufferQueue.Count == 0 && !_isDownloadHandlerClosing)
            {
                if (Monitor.Wait(_lock, Settings.LongestWait))
                    continue;
                waited += Settings.LongestWait;
                Engine.Hosting.Log.Error(
                    $"*** Worker Thread is waiting too long: {waited.TotalMinutes:F1}:{waited.Seconds} ***"
                );
            }
            return _bufferQueue.Count > 0 && !IsAborted ? _bufferQueue.Peek() : default;
        }
    }
}
