using JSBridge;
using JsTools;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Story;
using Pexa.Meta.State;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<ChapterVisualSettings> ChapterVisualSettingsConverter = Of(ReadChapterVisual);
    public readonly IJsConverter<IReadOnlyDictionary<int, RewardResult>> StoryRewardsDictionaryConverter = Of(
        ReadRewardsByLevel
    );
    public readonly IJsConverter<DialogInfo> DialogInfoConverter = Of(ReadDialog);
    public readonly IJsConverter<DialogPersonInfo?> DialogPersonInfoConverter = Of(value =>
        value.AsOptional(ReadSpeaker)
    );
    public readonly IJsConverter<DialogTextInfo> DialogTextInfoConverter = Of(ReadDialogLine);
    public readonly IJsConverter<IReadOnlyList<DialogTextInfo>> DialogTextInfoArrayConverter = ArrayOf(ReadDialogLine);
    public readonly IJsConverter<QuestInstanceInfo> QuestInstanceInfoConverter = Of(ReadQuestInstance);
    public readonly IJsConverter<IReadOnlyList<QuestInstanceInfo>> QuestInstanceInfoArrayConverter = ArrayOf(
        ReadQuestInstance
    );

    static ChapterVisualSettings ReadChapterVisual(JsValue value) =>
        new(
            value["dojoImage"].AsStringOrDefault(),
            value["dojoBg"].AsStringOrDefault(),
            value["dojoChanged"].AsBoolean()
        );

    static DialogInfo ReadDialog(JsValue value) =>
        new(
            value["leftPerson"].AsOptional(ReadSpeaker),
            value["rightPerson"].AsOptional(ReadSpeaker),
            value["dialog"].AsArrayOf(ReadDialogLine)
        );

    static DialogPersonInfo ReadSpeaker(JsValue value) =>
        new(value["image"].AsStringOrDefault(), value["name"].AsStringOrDefault());

    static DialogTextInfo ReadDialogLine(JsValue value) =>
        new(value["textAlias"].AsStringOrDefault(), value["isLeftPersonSpeaking"].AsBooleanOrDefault());

    static QuestInstanceInfo ReadQuestInstance(JsValue value) =>
        new(
            value["Id"].AsIntegerOrDefault(),
            value["Progress"].AsIntegerOrDefault(),
            (QuestType)value["QuestType"].AsIntegerOrDefault(),
            value["SeasonId"].AsIntegerOrNull(),
            value["IsPremium"].AsBooleanOrDefault(),
            value["IsActive"].AsBooleanOrDefault()
        );
}
