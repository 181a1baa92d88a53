/*
 * Converts a seasonal event with its popups and the conditions for showing them. Control runs from
 * the event down: its Read function calls those for popups and conditions, and the popups' one
 * calls EventPopupInfoConverter for each popup. Each level also has its own field in JsConverters,
 * so a rule can return just that part.
 */
using JSBridge;
using JsTools;
using static Pexa.Platform.Js.Converters.RuleShapes;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<SeasonalEvent?> SeasonalEventConverter = new SeasonalEventConverter();
    public readonly IJsConverter<SeasonalPopups> SeasonalPopupsConverter = new SeasonalPopupsConverter();
    public readonly IJsConverter<EventPopupInfo> EventPopupInfoConverter = new EventPopupInfoConverter();
    public readonly IJsConverter<SCPopupConditions> SCPopupConditionsConverter = new SCPopupConditionsConverter();
}

/// <summary>
/// Read builds a full event; wrapping it in AsConverted is what lets the result be null when there
/// is no event.
/// </summary>
public sealed class SeasonalEventConverter() : JsConverter<SeasonalEvent?>(value => value.AsConverted(Read))
{
    internal static SeasonalEvent Read(JsValue value) =>
        new(
            value["id"].AsInteger(),
            value["StartDate"].AsConverted(CommonJsConverters.Long),
            value["EndDate"].AsConverted(CommonJsConverters.Long),
            value["popups"].AsConverted(SeasonalPopupsConverter.Read),
            value["popupsConditions"].AsConverted(SCPopupConditionsConverter.Read)
        );
}

public sealed class SeasonalPopupsConverter() : JsConverter<SeasonalPopups>(Read)
{
    /// <summary>
    /// The start and end popups are read with AsConverted, the one for the middle of the season
    /// with AsOptional, as an event may go without it.
    /// </summary>
    internal static SeasonalPopups Read(JsValue value) =>
        new(
            value["atStart"].AsConverted(EventPopupInfoConverter.Read),
            value["atEnd"].AsConverted(EventPopupInfoConverter.Read),
            value["midSeason"].AsOptional(EventPopupInfoConverter.Read)
        );
}

public sealed class SCPopupConditionsConverter() : JsConverter<SCPopupConditions>(Read)
{
    /// <summary>
    /// Null means that no number was given, which a caller can tell from a threshold of 0. The date
    /// is read as a long, like the event's own dates.
    /// </summary>
    internal static SCPopupConditions Read(JsValue value) =>
        new(
            value["ortellPathLvlForMidPopup"].AsIntegerOrNull(),
            value["matchesNeededForStartPopup"].AsIntegerOrNull(),
            value["dateForEndPopup"].AsLongOrNull()
        );
}

public sealed class EventPopupInfoConverter() : JsConverter<EventPopupInfo>(Read)
{
    internal static EventPopupInfo Read(JsValue value)
    {
        // The nested object is fetched once for four values and disposed when the method returns,
        // after the model has been built.
        using var visual = value["visualPreset"];
        return new(
            value["title"].AsString(),
            value["description"].AsString(),
            visual["image"].AsStringOrDefault(),
            value["leftButtonAlias"].AsStringOrDefault(),
            value["rightButtonAlias"].AsStringOrDefault(),
            value["url"].AsStringOrDefault(),
            value["ruUrl"].AsStringOrDefault(),
            visual["imageOffset"].AsOptional(ReadPixels),
            visual["imageResolution"].AsOptional(ReadPixels),
            visual["bgImage"].AsString()
        );
    }
}
