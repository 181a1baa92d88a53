/*
 * Converts story content: chapter looks, rewards, dialogs and running quests. A dialog is built
 * from the inside out, with DialogInfoJsConverter calling the static Read of the person and text
 * converters. The same models also have converters of their own in the public fields, so a format
 * change in one Read affects both ways in.
 */
using JSBridge;
using JsTools;
using Pexa.Meta.State;
using static Pexa.Platform.Js.Converters.RuleShapes;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<ChapterVisualSettings> ChapterVisualSettingsConverter =
        new ChapterVisualSettingsConverter();
    /// <summary>
    /// Uses the same reader as the pass tracks, so story rewards and pass rewards must keep the
    /// same format.
    /// </summary>
    public readonly IJsConverter<IReadOnlyDictionary<int, RewardResult>> StoryRewardsDictionaryConverter = Of(
        ReadRewardsByLevel
    );
    public readonly IJsConverter<DialogInfo> DialogInfoConverter = new DialogInfoJsConverter();
    public readonly IJsConverter<DialogPersonInfo?> DialogPersonInfoConverter = new DialogPersonInfoJsConverter();
    public readonly IJsConverter<DialogTextInfo> DialogTextInfoConverter = new DialogTextInfoJsConverter();
    public readonly IJsConverter<IReadOnlyList<DialogTextInfo>> DialogTextInfoArrayConverter = ArrayOf(
        new DialogTextInfoJsConverter()
    );
    public readonly IJsConverter<QuestInstanceInfo> QuestInstanceInfoConverter = new QuestInstanceInfoConverter();
    public readonly IJsConverter<IReadOnlyList<QuestInstanceInfo>> QuestInstanceInfoArrayConverter = ArrayOf(
        new QuestInstanceInfoConverter()
    );
}

public sealed class ChapterVisualSettingsConverter() : JsConverter<ChapterVisualSettings>(Read)
{
    internal static ChapterVisualSettings Read(JsValue value) =>
        new(
            value["dojoImage"].AsStringOrDefault(),
            value["dojoBg"].AsStringOrDefault(),
            value["dojoChanged"].AsBoolean()
        );
}

public sealed class DialogInfoJsConverter() : JsConverter<DialogInfo>(Read)
{
    /// <summary>
    /// Either person may be missing and is then null, as when only one side speaks. The dialog list
    /// itself has no fallback.
    /// </summary>
    internal static DialogInfo Read(JsValue value) =>
        new(
            value["leftPerson"].AsOptional(DialogPersonInfoJsConverter.Read),
            value["rightPerson"].AsOptional(DialogPersonInfoJsConverter.Read),
            value["dialog"].AsArrayOf(DialogTextInfoJsConverter.Read)
        );
}

/// <summary>
/// The optional check sits in the lambda and not in Read, so a caller of Read such as
/// DialogInfoJsConverter must make that check itself.
/// </summary>
public sealed class DialogPersonInfoJsConverter() : JsConverter<DialogPersonInfo?>(value => value.AsOptional(Read))
{
    internal static DialogPersonInfo Read(JsValue value) =>
        new(value["image"].AsStringOrDefault(), value["name"].AsStringOrDefault());
}

public sealed class DialogTextInfoJsConverter() : JsConverter<DialogTextInfo>(Read)
{
    internal static DialogTextInfo Read(JsValue value) =>
        new(value["textAlias"].AsStringOrDefault(), value["isLeftPersonSpeaking"].AsBooleanOrDefault());
}

public sealed class QuestInstanceInfoConverter() : JsConverter<QuestInstanceInfo>(Read)
{
    /// <summary>
    /// SeasonId is null for a quest without a season, which keeps it apart from season 0. The other
    /// properties fall back to defaults, so an incomplete quest is still converted. The quest type
    /// is cast without a check that the enum defines the number.
    /// </summary>
    internal static QuestInstanceInfo Read(JsValue value) =>
        new(
            value["Id"].AsIntegerOrDefault(),
            value["Progress"].AsIntegerOrDefault(),
            (QuestType)value["QuestType"].AsIntegerOrDefault(),
            value["SeasonId"].AsIntegerOrNull(),
            value["IsPremium"].AsBooleanOrDefault(),
            value["IsActive"].AsBooleanOrDefault()
        );
}
