/*
 * Converts the icon and name alias of a roadmap rank and the look of its milestones, using the
 * shared gradient reader for the lightning.
 */
using JSBridge;
using JsTools;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<RoadmapRankInfo> RoadmapRankInfoJsConverter = new OrtellPathRankInfoJsConverter();
    /// <summary>
    /// Milestones are keyed by the number in the property name, so "10" becomes key 10 and a name
    /// that is not a number throws.
    /// </summary>
    public readonly IJsConverter<IReadOnlyDictionary<int, RoadmapMilestoneModel>> RoadmapMilestonesVisualConverter =
        ByNumber(new RoadmapMilestoneVisualConverter());
}

public sealed class OrtellPathRankInfoJsConverter() : JsConverter<RoadmapRankInfo>(Read)
{
    internal static RoadmapRankInfo Read(JsValue value) => new(value["icon"].AsString(), value["alias"].AsString());
}

public sealed class RoadmapMilestoneVisualConverter() : JsConverter<RoadmapMilestoneModel>(Read)
{
    internal static RoadmapMilestoneModel Read(JsValue value) =>
        new(
            value["mainRewardImg"].AsStringOrDefault(),
            value["nextRankBgImage"].AsString(),
            value["nextRankLightningGradient"].AsConverted(GradientConverter.Read)
        );
}
