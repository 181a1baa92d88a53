/*
 * Converts data for the lobby: match queues, maps, tips, social links, the rating popup, a hero
 * tutorial and activity banners. JsConverters exposes each converter as a field, and some twice,
 * for one item and for an array of them. Most Read functions simply map properties to constructor
 * arguments. The matchmaker queue differs, as it checks its input and may return null.
 */
using JSBridge;
using JsTools;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<MatchmakerQueueInfo?> MatchmakerQueueInfoConverter =
        new MatchmakerQueueInfoJsConverter();
    public readonly IJsConverter<ArcadeQueueInfo> ArcadeQueueInfoConverter = new ArcadeQueueInfoConverter();
    public readonly IJsConverter<MapInfo> MapInfoConverter = new MapInfoJsConverter();
    public readonly IJsConverter<TipAliases> TipAliasesConverter = new TipAliasesConverter();
    public readonly IJsConverter<IReadOnlyList<TipAliases>> TipAliasesArrayConverter = ArrayOf(
        new TipAliasesConverter()
    );
    public readonly IJsConverter<SocialNetworkViewModel> SocialConverter = new SocialConverter();
    /// <summary>
    /// This field promises a real array, whereas the lists of tips and banners are exposed as
    /// read-only lists. Changing it would affect callers that need the array type.
    /// </summary>
    public readonly IJsConverter<SocialNetworkViewModel[]> SocialArrayConverter = ArrayOf(new SocialConverter());
    public readonly IJsConverter<RateUsPopupSettings> RateUsSettingsConverter = new RateUsPopupSettingsJsConverter();
    public readonly IJsConverter<MetaTutorialInfoModel> LevelUpHeroMetaTutorialConverter =
        new LevelUpHeroMetaTutorialJsConverter();
    public readonly IJsConverter<ActivityBannerItemModel> ActivityBannerItemConverter =
        new ActivityBannerItemJsConverter();
    public readonly IJsConverter<IReadOnlyList<ActivityBannerItemModel>> ActivityBannerItemCollectionConverter =
        ArrayOf(new ActivityBannerItemJsConverter());
}

/// <summary>
/// Read is passed to the base class directly, without AsConverted, because it handles a missing
/// object itself and has to see such a value in order to log it.
/// </summary>
public sealed class MatchmakerQueueInfoJsConverter() : JsConverter<MatchmakerQueueInfo?>(Read)
{
    internal static MatchmakerQueueInfo? Read(JsValue value)
    {
        // An object with missing properties still gives a model, filled with fallback values. Only
        // a value that is no object at all, such as null or a number, ends in the logged error and
        // a null result.
        if (value.IsObject)
            return new(
                value["level"].AsStringOrDefault(""),
                value["maxPlayer"].AsIntegerOrDefault(),
                value["loseStreakNeededForBots"].AsIntegerOrDefault()
            );
        Log.Error("JsValue must be an object!");
        return null;
    }
}

public sealed class ArcadeQueueInfoConverter() : JsConverter<ArcadeQueueInfo>(Read)
{
    /// <summary>
    /// Five texts in a row make the order critical: title, base title, description and base
    /// description can be swapped without a compiler error. The losing streak is nullable here,
    /// while the matchmaker queue falls back to a default. The key is "maxPlayers", not "maxPlayer"
    /// as there.
    /// </summary>
    internal static ArcadeQueueInfo Read(JsValue value) =>
        new(
            value["level"].AsString(),
            value["title"].AsString(),
            value["baseTitle"].AsString(),
            value["description"].AsString(),
            value["baseDescription"].AsString(),
            value["maxPlayers"].AsInteger(),
            value["loseStreakNeededForBots"].AsIntegerOrNull()
        );
}

public sealed class MapInfoJsConverter() : JsConverter<MapInfo>(Read)
{
    /// <summary>
    /// The type icon may be absent and the colour falls back to clear, so a map without either can
    /// still be listed.
    /// </summary>
    internal static MapInfo Read(JsValue value) =>
        new(
            value["previewImage"].AsString(),
            value["alias"].AsString(),
            value["typeIcon"].AsStringOrDefault(),
            value["maxPlayers"].AsInteger(),
            value["maxPlayersColor"].AsColorOrClear()
        );
}

public sealed class TipAliasesConverter() : JsConverter<TipAliases>(Read)
{
    internal static TipAliases Read(JsValue value) =>
        new(value["headerAlias"].AsString(), value["descriptionAlias"].AsString());
}

public sealed class SocialConverter() : JsConverter<SocialNetworkViewModel>(Read)
{
    /// <summary>
    /// "altUrl" is the only value here with a fallback; the order, icon and main address are read
    /// without one.
    /// </summary>
    internal static SocialNetworkViewModel Read(JsValue value) =>
        new(
            value["sortingOrder"].AsInteger(),
            value["icon"].AsString(),
            value["url"].AsString(),
            value["altUrl"].AsStringOrDefault()
        );
}

public sealed class RateUsPopupSettingsJsConverter() : JsConverter<RateUsPopupSettings>(Read)
{
    /// <summary>
    /// "show" and "showCondition" are read independently, so a condition is converted even when the
    /// popup is switched off.
    /// </summary>
    internal static RateUsPopupSettings Read(JsValue value) =>
        new(
            value["numberOfGamesBeforeShow"].AsInteger(),
            value["show"].AsBoolean(),
            value["showCondition"].AsEnumOrDefault<RateUsPopupShowCondition>()
        );
}

public sealed class LevelUpHeroMetaTutorialJsConverter() : JsConverter<MetaTutorialInfoModel>(Read)
{
    /// <summary>
    /// The hero number is read even if "available" is false, so the rule should return "heroId" in
    /// both cases.
    /// </summary>
    internal static MetaTutorialInfoModel Read(JsValue value) =>
        new(value["available"].AsBoolean(), value["heroId"].AsInteger());
}

public sealed class ActivityBannerItemJsConverter() : JsConverter<ActivityBannerItemModel>(Read)
{
    internal static ActivityBannerItemModel Read(JsValue value)
    {
        // All looks of the banner lie in this nested object. It is held in a variable so that it
        // is fetched once and disposed after the last of the four reads.
        using var visual = value["visualSettings"];
        return new(
            value["id"].AsInteger(),
            value["alias"].AsString(),
            value["activityType"].AsEnumOrDefault<ActivityBannerType>(),
            visual["bgGradient"].AsConverted(GradientConverter.Read),
            visual["bgImage"].AsStringOrDefault(),
            visual["transparentImage"].AsStringOrDefault(),
            visual["frontImage"].AsStringOrDefault()
        );
    }
}
