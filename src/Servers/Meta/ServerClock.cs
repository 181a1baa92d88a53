namespace Pexa.Servers;

/// <summary>The server's time, in milliseconds since 1970. It follows the machine's clock with an offset, which any
/// thread may change.</summary>
public sealed class ServerClock
{
    long _offset;

    public long Now => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() + Interlocked.Read(ref _offset);

    public void Advance(TimeSpan span) => Interlocked.Add(ref _offset, (long)span.TotalMilliseconds);

    public void Set(DateTimeOffset now) =>
        Interlocked.Exchange(ref _offset, (long)(now - DateTimeOffset.UtcNow).TotalMilliseconds);
}
