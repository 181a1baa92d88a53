/*
 * Keeps the unread bytes at the start of one inner MemoryStream, so that its length is the number
 * of bytes still to read. Write appends at the inner position, which stays at the end of the data;
 * Read copies from the front and then shifts the rest down. Both sides lock the inner stream,
 * because a Read moves bytes that a simultaneous Write would otherwise overlap.
 */
namespace Kestro.Threading;

/// <summary>Passes bytes from one thread to another. They are written at the end and read from the front; reading never
/// blocks.</summary>
public sealed class KestroProducerConsumerMemoryStream(int capacity) : Stream
{
    readonly MemoryStream _innerStream = new(capacity);

    public override bool CanRead => true;
    public override bool CanSeek => false;
    public override bool CanWrite => true;

    /// <summary>Number of bytes that haven't been read yet.</summary>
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
            // GetBuffer gives the whole underlying array, including unused capacity, so the span
            // is cut to the written length.
            var unread = _innerStream.GetBuffer().AsSpan(0, (int)_innerStream.Length);
            // An empty stream gives 0 at once, which only means that nothing is waiting now; a
            // later Write can add more.
            var read = Math.Min(count, unread.Length);
            unread[..read].CopyTo(buffer.AsSpan(offset));
            // Source and target may overlap here, which CopyTo on spans handles. With 5 unread
            // bytes and a count of 3, the last 2 move to the front and the length becomes 2.
            unread[read..].CopyTo(unread);
            _innerStream.SetLength(unread.Length - read);
            _innerStream.Position = _innerStream.Length;
            return read;
        }
    }

    public void Reset()
    {
        // Cutting the length also pulls the inner position back to 0, so the next Write starts at
        // the front.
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
