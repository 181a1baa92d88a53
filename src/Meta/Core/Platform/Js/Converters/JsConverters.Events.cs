using JSBridge;
using JsTools;
using Pexa.Meta.Models.SeasonEvent;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<SeasonalEvent?> SeasonalEventConverter = Of(value => value.AsConverted(ReadEvent));
    public readonly IJsConverter<SeasonalPopups> SeasonalPopupsConverter = Of(ReadEventPopups);
    public readonly IJsConverter<EventPopupInfo> EventPopupInfoConverter = Of(ReadEventPopup);
    public readonly IJsConverter<SCPopupConditions> SCPopupConditionsConverter = Of(ReadPopupConditions);

    static SeasonalEvent ReadEvent(JsValue value) =>
        new(
            value["id"].AsInteger(),
            value["StartDate"].AsConverted(CommonJsConverters.Long),
            value["EndDate"].AsConverted(CommonJsConverters.Long),
            value["popups"].AsConverted(ReadEventPopups),
            value["popupsConditions"].AsConverted(ReadPopupConditions)
        );

    static SeasonalPopups ReadEventPopups(JsValue value) =>
        new(
            value["atStart"].AsConverted(ReadEventPopup),
            value["atEnd"].AsConverted(ReadEventPopup),
            value["midSeason"].AsOptional(ReadEventPopup)
        );

    static SCPopupConditions ReadPopupConditions(JsValue value) =>
        new(
            value["ortellPathLvlForMidPopup"].AsIntegerOrNull(),
            value["matchesNeededForStartPopup"].AsIntegerOrNull(),
            value["dateForEndPopup"].AsLongOrNull()
        );

    static EventPopupInfo ReadEventPopup(JsValue value)
    {
        using var look = value["visualPreset"];
        return new(
            value["title"].AsString(),
            value["description"].AsString(),
            look["image"].AsStringOrDefault(),
            value["leftButtonAlias"].AsStringOrDefault(),
            value["rightButtonAlias"].AsStringOrDefault(),
            value["url"].AsStringOrDefault(),
            value["ruUrl"].AsStringOrDefault(),
            look["imageOffset"].AsOptional(ReadPixels),
            look["imageResolution"].AsOptional(ReadPixels),
            look["bgImage"].AsString()
        );
    }
}
