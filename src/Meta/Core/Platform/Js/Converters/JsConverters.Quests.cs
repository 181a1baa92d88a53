/*
 * Converts what the quest screens need from the scripts: descriptions, looks, images, season
 * settings and season locks. The converters hold no state, and each passes its static Read to the
 * base class. Gradients and labels are read by the shared converters, so a change to those formats
 * also reaches quests.
 */
using JSBridge;
using JsTools;
using static Pexa.Platform.Js.Converters.RuleShapes;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<QuestVisualModel> QuestConverter = new QuestConverter();
    public readonly IJsConverter<QuestVisualPreset> QuestVisualPresetConverter = new QuestVisualPresetConverter();
    public readonly IJsConverter<QuestImage> QuestImageConverter = new QuestImageConverter();
    public readonly IJsConverter<SeasonalSettings> QuestSeasonalSettingsConverter =
        new QuestSeasonalSettingsConverter();
    public readonly IJsConverter<SeasonLockInfo> SeasonLockInfoConverter = new SeasonLockInfoConverter();
    /// <summary>
    /// Property names become the integer keys: {"3": {...}} gives the lock info under key 3. A name
    /// that is not a number makes int.Parse throw, which fails the whole dictionary.
    /// </summary>
    public readonly IJsConverter<IReadOnlyDictionary<int, SeasonLockInfo>> FullSeasonLockInfoDictionaryConverter =
        ByNumber(new SeasonLockInfoConverter());
}

public sealed class QuestConverter() : JsConverter<QuestVisualModel>(Read)
{
    internal static QuestVisualModel Read(JsValue value) =>
        new(value["ID"].AsInteger(), value["Description"].AsConverted(LabelWithPlaceholderJsConverter.Read)!);
}

public sealed class QuestVisualPresetConverter() : JsConverter<QuestVisualPreset>(Read)
{
    /// <summary>
    /// Neither gradient has a fallback, so a null one stays null in the model. The pattern flag is
    /// read without a default, unlike decor.
    /// </summary>
    internal static QuestVisualPreset Read(JsValue value) =>
        new(
            value["bgGradient"].AsConverted(GradientConverter.Read),
            value["pattern"].AsBoolean(),
            value["decor"].AsStringOrDefault(),
            value["bottomGradient"].AsConverted(GradientConverter.Read)
        );
}

public sealed class QuestImageConverter() : JsConverter<QuestImage>(Read)
{
    /// <summary>
    /// The two images are optional independently of each other, so a quest may have one, both or
    /// none.
    /// </summary>
    internal static QuestImage Read(JsValue value) =>
        new(value["heroImage"].AsOptional(ReadString), value["pickUpImage"].AsOptional(ReadString));
}

public sealed class QuestSeasonalSettingsConverter() : JsConverter<SeasonalSettings>(Read)
{
    internal static SeasonalSettings Read(JsValue value) =>
        new(value["chapters"].AsInteger(), value["questsInChapter"].AsInteger());
}

public sealed class SeasonLockInfoConverter() : JsConverter<SeasonLockInfo>(Read)
{
    internal static SeasonLockInfo Read(JsValue value) =>
        new(value["questsNeeded"].AsInteger(), value["chapterNeeded"].AsInteger());
}
