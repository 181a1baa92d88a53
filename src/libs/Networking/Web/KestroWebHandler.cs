using Engine.Rendering;

namespace Kestro.WebRequest;

/// <summary>Receives the body of an answer. Other threads may set its done and error flags.</summary>
public abstract class KestroWebHandler(KestroWebRequest request)
{
    /// <summary>Reasons why a request failed. The values between HANG_UP and UNKNOWN_ERROR mostly occur in
    /// downloads.</summary>
    public enum ErrorTypes
    {
        NONE,
        TIME_OUT_ERROR,
        FREE_DISK_ERROR,
        STATUS_CODE_ERROR,
        HANG_UP,
        CERTIFICATE_ERROR,
        FILE_NOT_FOUND,
        FILE_LOCKED,
        FILE_LENGTH_ERROR,
        FILE_RANGE_ERROR,
        FILE_MOVING_ERROR,
        UNKNOWN_ERROR,
    }

    public const int PRE_ALLOCATED_SIZE = 8192;

    volatile bool _isDone,
        _isAbort;
    volatile ErrorTypes _errorCode;

    protected KestroWebRequest Request { get; } = request;

    /// <summary>Length of the whole body, as far as it is known.</summary>
    public long Total { get; protected set; }
    public long Position { get; protected set; }
    public string Url => Request.Url;
    public bool IsAborted => _isAbort;
    public virtual bool IsDoneVolatile => _isDone;
    public ErrorTypes ErrorCodeVolatile => _errorCode;
    public bool IsErrorVolatile => _errorCode != ErrorTypes.NONE;
    protected virtual bool IsDestinationExists => true;

    /// <summary>Whether the body of an HTTP error is stored too.</summary>
    public virtual bool KeepsErrorBody => false;

    /// <summary>Receives a part of the body; the buffer is reused afterwards. Returns false to end the
    /// transfer.</summary>
    public bool ReceiveData(byte[] data, int length)
    {
        if ((Request.IsHttpError && !KeepsErrorBody) || _isAbort || length == 0 || !IsDestinationExists)
            return false;
        if (!SetBytes(data, length))
        {
            CompleteContent();
            return false;
        }
        Position += length;
        return true;
    }

    public virtual void ReceiveContentLengthHeader(long length) => Total = length;

    public void CompleteContent()
    {
        Total = Position;
        _isDone = true;
        SetCompleteContent();
    }

    public virtual void Close() => _isDone = true;

    public virtual void Abort() => _isDone = _isAbort = true;

    public void SetError(ErrorTypes type)
    {
        _errorCode = type;
        Abort();
    }

    protected abstract bool SetBytes(byte[] data, int length);

    protected virtual void SetCompleteContent() { }

    protected static void Log(string text) => KestroNetworkLog.Instance.Log(text);

    protected static void LogError(string text) => KestroNetworkLog.Instance.LogError(text);
}

/// <summary>Stores the body in memory, also that of an HTTP error, because it can say what the caller has to
/// change.</summary>
public sealed class KestroWebHandlerRequest(KestroWebRequest request) : KestroWebHandler(request)
{
    const int MaxErrorLength = 65536;

    readonly MemoryStream _buffer = new();

    public byte[] Bytes => _buffer.ToArray();
    public override bool KeepsErrorBody => _buffer.Length < MaxErrorLength;

    /// <summary>Decodes the body as an image with the given size; returns null if it isn't an image.</summary>
    public Texture? GetTexture(int width, int height) =>
        _buffer.Length == 0 ? null : Pictures.Decode(Url, Bytes, width, height);

    protected override bool SetBytes(byte[] data, int length)
    {
        _buffer.Write(data, 0, length);
        return true;
    }
}
