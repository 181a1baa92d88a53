/*
 * Obtains the regions from the meta server, measures them and converts the measurements for
 * sending. GetQosResult requests the endpoints anew on each call and passes all regions to a
 * single measurement; ToDTO maps its results one to one.
 */
using System.Reactive.Threading.Tasks;
using Newtonsoft.Json;
using Pexa.Matchmaking;

namespace Pexa.Meta.PresentationModels;

/// <summary>Measures the latency to each region that the meta server lists.</summary>
public sealed class QosService(IMediator mediator, ILatencyService latency) : IQosResultProvider
{
    public async Task<IReadOnlyList<RegionQosResult>> GetQosResult(QosOptions? options)
    {
        var answer = await mediator.Dispatch(new MatchmakingQueries.GetQosEndpoints()).ToTask();
        var results = await latency.Measure([
            .. answer.Servers.Select(server => new QosServer(server.Region, [.. server.Endpoints])),
        ]);
        Log.Info($"QosResults: {JsonConvert.SerializeObject(results, Formatting.Indented)}");
        return results;
    }
}

public static class QosResultExtension
{
    /// <summary>
    /// A missing latency or packet loss is sent as 0, so the receiver can't tell it from a measured
    /// 0. A loss of 100 percent is sent as 1.
    /// </summary>
    public static IReadOnlyList<pexaDTO.MatchmakingQoS> ToDTO(this IEnumerable<RegionQosResult> results) =>
        [
            .. results.Select(result => new pexaDTO.MatchmakingQoS
            {
                RegionId = result.RegionId,
                Latency = result.Latency ?? 0,

                // The server expects a fraction, not percent.
                PacketLoss = (result.PacketLoss ?? 0) / 100,
            }),
        ];
}
