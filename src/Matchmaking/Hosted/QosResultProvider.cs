/*
 * Passes the fleets in the options to the latency service, logs a line for each result and returns
 * the results unchanged.
 */
using Engine.Hosting;

namespace Pexa.Matchmaking.Hosted;

/// <summary>Measures the latency to fleets of match servers, as the hosting service offers it.</summary>
public interface IFleetLatencyService
{
    Task<IReadOnlyList<RegionQosResult>> Measure(IReadOnlyList<string> fleets);
}

public sealed class QosResultProvider(IFleetLatencyService service) : IQosResultProvider
{
    public async Task<IReadOnlyList<RegionQosResult>> GetQosResult(QosOptions? options)
    {
        // Null options and null Fleets both skip the measurement, but an empty list of fleets is
        // still passed on.
        if (options?.Fleets is not { } fleets)
        {
            Log.Info("Skip QosResults");
            return [];
        }
        var results = await service.Measure(fleets);
        var lines = results.Select(result => $"\n{result.RegionId}: l={result.Latency} ms, pl={result.PacketLoss}%");
        Log.Info($"Qos results of fleets [{{{string.Join(',', fleets)}}}]{string.Concat(lines)}");
        return results;
    }
}
