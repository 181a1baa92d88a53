namespace Pexa.Matchmaking;

public sealed record QosOptions(IReadOnlyList<string>? Fleets);

/// <param name="PacketLoss">Share of lost packets in percent.</param>
/// <param name="Latency">Round-trip time in milliseconds; null if no packet came back.</param>
public sealed record RegionQosResult(string RegionId, double? PacketLoss, double? Latency);

/// <summary>Measures the latency to each region that has match servers.</summary>
public interface IQosResultProvider
{
    Task<IReadOnlyList<RegionQosResult>> GetQosResult(QosOptions? options);
}
