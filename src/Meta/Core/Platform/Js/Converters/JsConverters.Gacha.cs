/*
 * Converts everything the gacha screens show: roll buttons, banner, slider, details page, drop
 * list and progress towards a guaranteed drop. The converters form trees: the banner reads its
 * reward labels, the details page its blocks with their decoration, and a drop item its header and
 * rewards. Most values have a fallback, so sparse rule data still gives a model. Parents call the
 * static Read functions of their parts directly, without going through the fields.
 */
using JSBridge;
using JsTools;
using static Pexa.Platform.Js.Converters.RuleShapes;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<GachaModel> GachaModelConverter = new GachaModelJsConverter();
    public readonly IJsConverter<GachaBannerVisualSettings> GachaBannerVisualSettings =
        new GachaBannerVisualSettingsJsConverter();
    public readonly IJsConverter<GachaSliderVisualSettings> GachaSliderVisualSettings =
        new GachaSliderVisualSettingsJsConverter();
    public readonly IJsConverter<GachaDetailsVisualSettings> GachaDetailsVisualSettings =
        new GachaDetailsVisualSettingsJsConverter();
    public readonly IJsConverter<IReadOnlyList<GachaDetailsDropItem>> GachaDetailsDropItemArray = ArrayOf(
        new GachaDetailsDropItemJsConverter()
    );
    public readonly IJsConverter<GachaGuaranteedDropProgressModel?> GachaGuaranteedDropProgressConverter =
        new GachaGuaranteedDropProgressJsConverter();
}

public sealed class GachaModelJsConverter() : JsConverter<GachaModel>(Read)
{
    /// <summary>
    /// The position in this array becomes the button's index, so reordering the names changes the
    /// indices that the models carry.
    /// </summary>
    static readonly string[] RollButtons = ["firstButton", "secondButton", "thirdButton"];

    internal static GachaModel Read(JsValue value)
    {
        // The index is taken before absent buttons are dropped. The query is lazy and runs only
        // when the list below is filled.
        var buttons = RollButtons.Select(
            (name, index) => value[name].AsOptional(button => ReadRollButton(button, index))
        );
        // OfType skips the nulls of absent buttons and leaves no gaps: with just the first and
        // third button, the list has two entries, with the indices 0 and 2. Use the stored index,
        // not the list position, to find out which button it is.
        return new(
            value["totalNumberOfRolls"].AsIntegerOrDefault(),
            [.. buttons.OfType<GachaRollSettings>()],
            value["weightForSlider"].AsIntegerOrDefault(),
            value["weightForModule"].AsIntegerOrDefault(),
            value["showNotify"].AsBooleanOrDefault()
        );
    }

    /// <summary>
    /// A missing "discount" gives null, whereas a present one always gives a number, so a discount
    /// of 0 survives as 0. The price is optional too, as a roll may be paid for with an ad.
    /// </summary>
    static GachaRollSettings ReadRollButton(JsValue value, int index) =>
        new(
            value["price"].AsOptional(ReadCurrencies),
            value["rollQuantity"].AsIntegerOrDefault(),
            value.HasProperty("discount") ? value["discount"].AsIntegerOrDefault() : null,
            value["withAd"].AsBooleanOrDefault(),
            index
        );
}

public sealed class GachaBannerVisualSettingsJsConverter() : JsConverter<GachaBannerVisualSettings>(Read)
{
    /// <summary>
    /// Colours fall back to clear instead of null, so the model always has a colour to draw with.
    /// Title and description are full label models, not plain texts.
    /// </summary>
    internal static GachaBannerVisualSettings Read(JsValue value) =>
        new(
            value["title"].AsConverted(LabelModelJsConverter.Read),
            value["rewardsImage"].AsStringOrDefault(),
            value["gradientBgColor"].AsColorOrClear(),
            value["description"].AsConverted(LabelModelJsConverter.Read),
            value["rewards"].AsConverted(labels => labels.AsArrayOf(GachaRewardLabelJsConverter.Read)),
            value["backArrowColor"].AsColorOrClear(),
            value["leftMenuColor"].AsColorOrClear(),
            value["backgroundImage"].AsStringOrDefault()
        );
}

public sealed class GachaRewardLabelJsConverter() : JsConverter<GachaRewardLabelModel>(Read)
{
    /// <summary>
    /// "description" is an object with two lines, "label1" and "label2", which the model takes as
    /// separate arguments of the same type; swapping them would compile and exchange the lines.
    /// </summary>
    internal static GachaRewardLabelModel Read(JsValue value) =>
        new(
            value["title"].AsConverted(LabelModelJsConverter.Read),
            value["description"].AsConverted(lines => lines["label1"].AsConverted(LabelModelJsConverter.Read)),
            value["description"].AsConverted(lines => lines["label2"].AsConverted(LabelModelJsConverter.Read)),
            value["coordinates"].AsVector2OrDefault(),
            value["backgroundColor"].AsColorOrClear(),
            value["isHighChance"].AsBooleanOrDefault(),
            value["figure"].AsStringOrDefault()
        );
}

public sealed class GachaSliderVisualSettingsJsConverter() : JsConverter<GachaSliderVisualSettings>(Read)
{
    /// <summary>
    /// Three images follow each other as plain texts, so the compiler can't catch a wrong order.
    /// The discount is null when no number is given, as for a roll button.
    /// </summary>
    internal static GachaSliderVisualSettings Read(JsValue value) =>
        new(
            value["bgGradient"].AsConverted(GradientConverter.Read),
            value["bgImage"].AsStringOrDefault(),
            value["transparentImage"].AsStringOrDefault(),
            value["frontImage"].AsStringOrDefault(),
            value["discount"].AsIntegerOrNull()
        );
}

public sealed class GachaDetailsVisualSettingsJsConverter() : JsConverter<GachaDetailsVisualSettings>(Read)
{
    /// <summary>
    /// The page's image, tint and gradient colour are read here; its content comes from "blocks",
    /// converted one by one in the order of the array.
    /// </summary>
    internal static GachaDetailsVisualSettings Read(JsValue value) =>
        new(
            value["detailsBgImage"].AsStringOrDefault(),
            value["detailsBgImageColor"].AsColorOrClear(),
            value["detailsGradientBgColor"].AsColorOrClear(),
            value["blocks"].AsConverted(blocks => blocks.AsArrayOf(GachaDetailsBlockVisualSettingsJsConverter.Read))
        );
}

public sealed class GachaDetailsBlockVisualSettingsJsConverter() : JsConverter<GachaDetailsBlockVisualSettings>(Read)
{
    /// <summary>
    /// The description is an array of labels, one per paragraph. Decoration that is present but not
    /// an object, such as false, is treated as none, so GachaDecorationElementsJsConverter only
    /// ever gets an object from here.
    /// </summary>
    internal static GachaDetailsBlockVisualSettings Read(JsValue value) =>
        new(
            value["header"].AsConverted(LabelModelJsConverter.Read),
            value["description"].AsConverted(paragraphs => paragraphs.AsArrayOf(LabelModelJsConverter.Read)),
            value["showDrop"].AsBooleanOrDefault(),
            value["decorationElements"]
                .AsOptional(decoration =>
                    decoration.IsObject ? GachaDecorationElementsJsConverter.Read(decoration) : null
                )
        );
}

public sealed class GachaDecorationElementsJsConverter() : JsConverter<GachaBannerDetailsDecorationElements>(Read)
{
    /// <summary>
    /// Separators and header decoration are independent: either may be absent while the other is
    /// set.
    /// </summary>
    internal static GachaBannerDetailsDecorationElements Read(JsValue value) =>
        new(
            value["separators"].AsOptional(GachaBannerDetailsSeparatorJsConverter.Read),
            value["headerDecoration"].AsOptional(GachaBannerHeaderDecorationJsConverter.Read)
        );
}

public sealed class GachaBannerDetailsSeparatorJsConverter() : JsConverter<GachaBannerDetailsSeparator>(Read)
{
    /// <summary>
    /// The separators' switches fall back to a default, but their colour stays null if it isn't
    /// given, so whoever draws them can choose one.
    /// </summary>
    internal static GachaBannerDetailsSeparator Read(JsValue value) =>
        new(
            value["topSeparator"].AsBooleanOrDefault(),
            value["bottomSeparator"].AsBooleanOrDefault(),
            value["separatorColor"].AsColorOrNull()
        );
}

public sealed class GachaBannerHeaderDecorationJsConverter() : JsConverter<GachaBannerHeaderDecoration>(Read)
{
    /// <summary>
    /// Both colours are nullable and of the same type; the glow comes first.
    /// </summary>
    internal static GachaBannerHeaderDecoration Read(JsValue value) =>
        new(value["glow"].AsColorOrNull(), value["pointColor"].AsColorOrNull());
}

public sealed class GachaDetailsDropItemJsConverter() : JsConverter<GachaDetailsDropItem>(Read)
{
    /// <summary>
    /// The exclamation mark only tells the compiler that a header is expected. It does no check at
    /// run time, so the rule has to supply one.
    /// </summary>
    internal static GachaDetailsDropItem Read(JsValue value) =>
        new(
            value["header"].AsConverted(GachaDroppedItemHeaderJsConverter.Read)!,
            value["items"].AsConverted(items => items.AsArrayOf(GachaDroppedItemRewardJsConverter.Read))
        );
}

public sealed class GachaDroppedItemHeaderJsConverter() : JsConverter<GachaDroppedItemHeader>(Read)
{
    /// <summary>
    /// The chance is kept as text and shown as the rule wrote it; it is not a number to calculate
    /// with.
    /// </summary>
    internal static GachaDroppedItemHeader Read(JsValue value) =>
        new(
            value["alias"].AsConverted(LabelModelJsConverter.Read)!,
            value["chance"].AsStringOrDefault(),
            value["backgroundColor"].AsColorOrClear()
        );
}

public sealed class GachaDroppedItemRewardJsConverter() : JsConverter<GachaDroppedItemReward>(Read)
{
    /// <summary>
    /// The reward itself comes from the shared reward converter. The two flags belong to this list
    /// only, which is why the reward is wrapped.
    /// </summary>
    internal static GachaDroppedItemReward Read(JsValue value) =>
        new(
            value["reward"].AsConverted(RewardResultJsConverter.Read),
            value["isHighChance"].AsBooleanOrDefault(),
            value["isClaimed"].AsBooleanOrDefault()
        );
}

/// <summary>
/// AsConverted makes the whole result nullable, for a banner without a guaranteed drop. Once there
/// is an object, Read takes both counts without a fallback value.
/// </summary>
public sealed class GachaGuaranteedDropProgressJsConverter()
    : JsConverter<GachaGuaranteedDropProgressModel?>(value => value.AsConverted(Read))
{
    internal static GachaGuaranteedDropProgressModel Read(JsValue value) =>
        new(
            value["rollsForGuarantee"].AsInteger(),
            value["currentRollMilestone"].AsInteger(),
            value["lastMilestoneColor"].AsColorOrClear()
        );
}
