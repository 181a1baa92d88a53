using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Accepts a client's performance figures, and ignores them.</summary>
sealed class BattleTechStats : MetaHandler<RoundTechMetricAnalyticsRequest>
{
    protected override IMessage? Handle(MetaCall call, RoundTechMetricAnalyticsRequest request) => null;
}
