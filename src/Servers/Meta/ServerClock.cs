namespace Pexa.Servers;

/// <summary>The server's time, in milliseconds since 1970. It runs with the machine's, and any thread may set it.</summary>
public sealed class ServerClock
{
    long offset;

    public long Now => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() + Interlocked.Read(ref offset);

    public void Advance(TimeSpan span) => Interlocked.Add(ref offset, (long)span.TotalMilliseconds);

    public void Set(DateTimeOffset now) =>
        Interlocked.Exchange(ref offset, (long)(now - DateTimeOffset.UtcNow).TotalMilliseconds);
}
