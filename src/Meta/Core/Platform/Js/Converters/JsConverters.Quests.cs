using JSBridge;
using JsTools;
using Pexa.Meta.Models.FandraPass;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<QuestVisualModel> QuestConverter = Of(ReadQuest);
    public readonly IJsConverter<QuestVisualPreset> QuestVisualPresetConverter = Of(ReadQuestPreset);
    public readonly IJsConverter<QuestImage> QuestImageConverter = Of(ReadQuestImage);
    public readonly IJsConverter<SeasonalSettings> QuestSeasonalSettingsConverter = Of(ReadQuestSeason);
    public readonly IJsConverter<SeasonLockInfo> SeasonLockInfoConverter = Of(ReadSeasonLock);
    public readonly IJsConverter<IReadOnlyDictionary<int, SeasonLockInfo>> FullSeasonLockInfoDictionaryConverter =
        ByNumber(ReadSeasonLock);

    static QuestVisualModel ReadQuest(JsValue value) =>
        new(value["ID"].AsInteger(), value["Description"].AsConverted(ReadLabelWithPlaceholders)!);

    static QuestVisualPreset ReadQuestPreset(JsValue value) =>
        new(
            value["bgGradient"].AsConverted(ReadGradient),
            value["pattern"].AsBoolean(),
            value["decor"].AsStringOrDefault(),
            value["bottomGradient"].AsConverted(ReadGradient)
        );

    static QuestImage ReadQuestImage(JsValue value) =>
        new(value["heroImage"].AsOptional(ReadString), value["pickUpImage"].AsOptional(ReadString));

    static SeasonalSettings ReadQuestSeason(JsValue value) =>
        new(value["chapters"].AsInteger(), value["questsInChapter"].AsInteger());

    static SeasonLockInfo ReadSeasonLock(JsValue value) =>
        new(value["questsNeeded"].AsInteger(), value["chapterNeeded"].AsInteger());
}
