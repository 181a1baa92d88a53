using JSBridge;
using JsTools;
using Pexa.Meta.Models.Roadmap;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<RoadmapRankInfo> RoadmapRankInfoJsConverter = Of(ReadRank);
    public readonly IJsConverter<IReadOnlyDictionary<int, RoadmapMilestoneModel>> RoadmapMilestonesVisualConverter =
        ByNumber(ReadMilestone);

    static RoadmapRankInfo ReadRank(JsValue value) => new(value["icon"].AsString(), value["alias"].AsString());

    static RoadmapMilestoneModel ReadMilestone(JsValue value) =>
        new(
            value["mainRewardImg"].AsStringOrDefault(),
            value["nextRankBgImage"].AsString(),
            value["nextRankLightningGradient"].AsConverted(ReadGradient)
        );
}
