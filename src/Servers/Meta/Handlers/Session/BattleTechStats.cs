using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Nobody looks at the figures here.</summary>
sealed class BattleTechStats : MetaHandler<RoundTechMetricAnalyticsRequest>
{
    protected override IMessage? Handle(MetaCall call, RoundTechMetricAnalyticsRequest request) => null;
}
