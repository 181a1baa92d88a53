/*
 * Takes the server's time from the ping manager and turns its milliseconds since 1970 into a UTC
 * date.
 */
namespace Pexa.Meta.Network;

public sealed class ServerTimeProvider(IPingManager pingManager) : IServerTimeProvider
{
    public Kestro.Networking.Proto.Timestamp? getCurrentServerTime(bool strict = false) =>
        pingManager.getCurrentServerTime(strict);

    public long CurrentServerTimeMs() => getCurrentServerTime()!.Value;

    public DateTime getCurrentServerDateTime() => DateTime.UnixEpoch.AddMilliseconds(CurrentServerTimeMs());
}
