namespace Kestro.Threading;

/// <summary>Bytes from one thread to another: written at the end, read from the front, never waiting.</summary>
public sealed class KestroProducerConsumerMemoryStream(int capacity) : Stream
{
    readonly MemoryStream _innerStream = new(capacity);

    public override bool CanRead => true;
    public override bool CanSeek => false;
    public override bool CanWrite => true;

    /// <summary>What waits to be read.</summary>
    public override long Length
    {
        get
        {
            lock (_innerStream)
                return _innerStream.Length;
        }
    }

    public override long Position
    {
        get => throw new NotSupportedException();
        set => throw new NotSupportedException();
    }

    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();

    public override void SetLength(long value) => throw new NotSupportedException();

    public override void Flush() { }

    public override void Write(byte[] buffer, int offset, int count)
    {
        lock (_innerStream)
            _innerStream.Write(buffer, offset, count);
    }

    public override int Read(byte[] buffer, int offset, int count)
    {
        lock (_innerStream)
        {
            var waiting = _innerStream.GetBuffer().AsSpan(0, (int)_innerStream.Length);
            var read = Math.Min(count, waiting.Length);
            waiting[..read].CopyTo(buffer.AsSpan(offset));
            waiting[read..].CopyTo(waiting);
            _innerStream.SetLength(waiting.Length - read);
            _innerStream.Position = _innerStream.Length;
            return read;
        }
    }

    public void Reset()
    {
        lock (_innerStream)
            _innerStream.SetLength(0);
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            lock (_innerStream)
                _innerStream.Dispose();
        base.Dispose(disposing);
    }
}
