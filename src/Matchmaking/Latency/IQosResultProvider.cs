namespace Pexa.Matchmaking;

public sealed record QosOptions(IReadOnlyList<string>? Fleets);

/// <param name="PacketLoss">Percent.</param>
/// <param name="Latency">Milliseconds there and back; none where nothing came back.</param>
public sealed record RegionQosResult(string RegionId, double? PacketLoss, double? Latency);

/// <summary>Measures the way to each region that has match servers.</summary>
public interface IQosResultProvider
{
    Task<IReadOnlyList<RegionQosResult>> GetQosResult(QosOptions? options);
}
