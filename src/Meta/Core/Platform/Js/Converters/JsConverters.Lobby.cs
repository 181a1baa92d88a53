using Engine.Hosting;
using JSBridge;
using JsTools;
using Pexa.Meta.Models.Arcade;
using Pexa.Meta.Models.CommonElements;
using Pexa.Meta.Models.Lobby;
using Pexa.Meta.Models.MainMenu;
using Pexa.Meta.Models.Matcmaking;
using Pexa.Meta.Models.RateUs;
using Pexa.Meta.Models.Social;
using Pexa.Meta.Models.Tutorial;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<MatchmakerQueueInfo?> MatchmakerQueueInfoConverter = Of(ReadQueue);
    public readonly IJsConverter<ArcadeQueueInfo> ArcadeQueueInfoConverter = Of(ReadArcadeQueue);
    public readonly IJsConverter<MapInfo> MapInfoConverter = Of(ReadMap);
    public readonly IJsConverter<TipAliases> TipAliasesConverter = Of(ReadTip);
    public readonly IJsConverter<IReadOnlyList<TipAliases>> TipAliasesArrayConverter = ArrayOf(ReadTip);
    public readonly IJsConverter<SocialNetworkViewModel> SocialConverter = Of(ReadSocialLink);
    public readonly IJsConverter<SocialNetworkViewModel[]> SocialArrayConverter = ArrayOf(ReadSocialLink);
    public readonly IJsConverter<RateUsPopupSettings> RateUsSettingsConverter = Of(ReadRateUs);
    public readonly IJsConverter<MetaTutorialInfoModel> LevelUpHeroMetaTutorialConverter = Of(ReadTutorial);
    public readonly IJsConverter<ActivityBannerItemModel> ActivityBannerItemConverter = Of(ReadActivity);
    public readonly IJsConverter<IReadOnlyList<ActivityBannerItemModel>> ActivityBannerItemCollectionConverter =
        ArrayOf(ReadActivity);

    static MatchmakerQueueInfo? ReadQueue(JsValue value)
    {
        if (value.IsObject)
            return new(
                value["level"].AsStringOrDefault(""),
                value["maxPlayer"].AsIntegerOrDefault(),
                value["loseStreakNeededForBots"].AsIntegerOrDefault()
            );
        Log.Error("JsValue must be an object!");
        return null;
    }

    static ArcadeQueueInfo ReadArcadeQueue(JsValue value) =>
        new(
            value["level"].AsString(),
            value["title"].AsString(),
            value["baseTitle"].AsString(),
            value["description"].AsString(),
            value["baseDescription"].AsString(),
            value["maxPlayers"].AsInteger(),
            value["loseStreakNeededForBots"].AsIntegerOrNull()
        );

    static MapInfo ReadMap(JsValue value) =>
        new(
            value["previewImage"].AsString(),
            value["alias"].AsString(),
            value["typeIcon"].AsStringOrDefault(),
            value["maxPlayers"].AsInteger(),
            value["maxPlayersColor"].AsColorOrClear()
        );

    static TipAliases ReadTip(JsValue value) =>
        new(value["headerAlias"].AsString(), value["descriptionAlias"].AsString());

    static SocialNetworkViewModel ReadSocialLink(JsValue value) =>
        new(
            value["sortingOrder"].AsInteger(),
            value["icon"].AsString(),
            value["url"].AsString(),
            value["altUrl"].AsStringOrDefault()
        );

    static RateUsPopupSettings ReadRateUs(JsValue value) =>
        new(
            value["numberOfGamesBeforeShow"].AsInteger(),
            value["show"].AsBoolean(),
            value["showCondition"].AsEnumOrDefault<RateUsPopupShowCondition>()
        );

    static MetaTutorialInfoModel ReadTutorial(JsValue value) =>
        new(value["available"].AsBoolean(), value["heroId"].AsInteger());

    static ActivityBannerItemModel ReadActivity(JsValue value)
    {
        using var look = value["visualSettings"];
        return new(
            value["id"].AsInteger(),
            value["alias"].AsString(),
            value["activityType"].AsEnumOrDefault<ActivityBannerType>(),
            look["bgGradient"].AsConverted(ReadGradient),
            look["bgImage"].AsStringOrDefault(),
            look["transparentImage"].AsStringOrDefault(),
            look["frontImage"].AsStringOrDefault()
        );
    }
}
