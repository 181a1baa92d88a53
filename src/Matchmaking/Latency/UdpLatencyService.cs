/*
 * Measures regions in parallel away from the main thread. MeasureRegion sends its probes one after
 * another, and RoundTripMs gives a time for each, or null for a lost one. Loss and average are
 * then computed from these values.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;

namespace Pexa.Matchmaking;

/// <param name="Endpoints">Addresses in the form "address:port".</param>
public sealed record QosServer(string Region, IReadOnlyList<string> Endpoints);

public interface ILatencyService
{
    /// <summary>Returns a result for each of <paramref name="servers"/>, in the same order.</summary>
    Task<IReadOnlyList<RegionQosResult>> Measure(IReadOnlyList<QosServer> servers);
}

/// <summary>Measures latency by sending a few datagrams to the first endpoint of each region, which sends them
/// back.</summary>
public sealed class UdpLatencyService : ILatencyService
{
    const int Probes = 3,
        ProbeBytes = 12,
        TimeoutMs = 600;

    /// <summary>
    /// AsOrdered keeps the results in the order of the servers, as the interface promises.
    /// </summary>
    public Task<IReadOnlyList<RegionQosResult>> Measure(IReadOnlyList<QosServer> servers) =>
        MainThreadTasks.OnWorker<IReadOnlyList<RegionQosResult>>(() =>
            [.. servers.AsParallel().AsOrdered().Select(MeasureRegion)]
        );

    static RegionQosResult MeasureRegion(QosServer server)
    {
        // A missing or unparsable endpoint, such as a host name, counts as one lost probe: 100%
        // loss and no latency.
        double?[] times =
            server.Endpoints is [var first, ..] && IPEndPoint.TryParse(first, out var endpoint)
                ? [.. Enumerable.Range(0, Probes).Select(_ => RoundTripMs(endpoint))]
                : [null];
        // Times of 40, null and 50 give a loss of 33.3% and, as Average skips nulls, a latency of
        // 45.
        var loss = 100.0 * times.Count(time => time == null) / times.Length;
        return new(server.Region, loss, times.Average() is { } average ? Math.Round(average) : null);
    }

    static double? RoundTripMs(IPEndPoint endpoint)
    {
        // Random bytes tell the echo of this probe from any other datagram.
        var probe = RandomNumberGenerator.GetBytes(ProbeBytes);
        var answer = new byte[ProbeBytes];
        try
        {
            using var socket = new Socket(endpoint.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            // Without a timeout, a lost datagram would block Receive forever. Three lost probes
            // take about 1.8 seconds.
            socket.ReceiveTimeout = TimeoutMs;
            socket.Connect(endpoint);
            var sent = Stopwatch.GetTimestamp();
            socket.Send(probe);
            socket.Receive(answer);
            return answer.SequenceEqual(probe) ? Stopwatch.GetElapsedTime(sent).TotalMilliseconds : null;
        }
        catch (SocketException)
        {
            return null;
        }
    }
}
