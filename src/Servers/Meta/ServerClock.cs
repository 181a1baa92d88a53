using Kestro.Networking.Proto;

namespace Pexa.Servers;

static class ServerClock
{
    public static Timestamp Now => new() { Value = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() };
}
