using JSBridge;
using JsTools;
using Pexa.Meta.Models.Gacha;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<GachaModel> GachaModelConverter = Of(ReadBanner);
    public readonly IJsConverter<GachaBannerVisualSettings> GachaBannerVisualSettings = Of(ReadBannerVisual);
    public readonly IJsConverter<GachaSliderVisualSettings> GachaSliderVisualSettings = Of(ReadBannerCard);
    public readonly IJsConverter<GachaDetailsVisualSettings> GachaDetailsVisualSettings = Of(ReadDetails);
    public readonly IJsConverter<IReadOnlyList<GachaDetailsDropItem>> GachaDetailsDropItemArray = ArrayOf(
        ReadDropGroup
    );
    public readonly IJsConverter<GachaGuaranteedDropProgressModel?> GachaGuaranteedDropProgressConverter = Of(value =>
        value.AsConverted(ReadGuarantee)
    );

    static readonly string[] RollButtons = ["firstButton", "secondButton", "thirdButton"];

    static GachaModel ReadBanner(JsValue value)
    {
        var buttons = RollButtons.Select(
            (name, index) => value[name].AsOptional(button => ReadRollButton(button, index))
        );
        return new(
            value["totalNumberOfRolls"].AsIntegerOrDefault(),
            [.. buttons.OfType<GachaRollSettings>()],
            value["weightForSlider"].AsIntegerOrDefault(),
            value["weightForModule"].AsIntegerOrDefault(),
            value["showNotify"].AsBooleanOrDefault()
        );
    }

    static GachaRollSettings ReadRollButton(JsValue value, int index) =>
        new(
            value["price"].AsOptional(ReadCurrencies),
            value["rollQuantity"].AsIntegerOrDefault(),
            value.HasProperty("discount") ? value["discount"].AsIntegerOrDefault() : null,
            value["withAd"].AsBooleanOrDefault(),
            index
        );

    static GachaBannerVisualSettings ReadBannerVisual(JsValue value) =>
        new(
            value["title"].AsConverted(ReadLabel),
            value["rewardsImage"].AsStringOrDefault(),
            value["gradientBgColor"].AsColorOrClear(),
            value["description"].AsConverted(ReadLabel),
            value["rewards"].AsConverted(labels => labels.AsArrayOf(ReadRewardLabel)),
            value["backArrowColor"].AsColorOrClear(),
            value["leftMenuColor"].AsColorOrClear(),
            value["backgroundImage"].AsStringOrDefault()
        );

    static GachaRewardLabelModel ReadRewardLabel(JsValue value) =>
        new(
            value["title"].AsConverted(ReadLabel),
            value["description"].AsConverted(lines => lines["label1"].AsConverted(ReadLabel)),
            value["description"].AsConverted(lines => lines["label2"].AsConverted(ReadLabel)),
            value["coordinates"].AsVector2OrDefault(),
            value["backgroundColor"].AsColorOrClear(),
            value["isHighChance"].AsBooleanOrDefault(),
            value["figure"].AsStringOrDefault()
        );

    static GachaSliderVisualSettings ReadBannerCard(JsValue value) =>
        new(
            value["bgGradient"].AsConverted(ReadGradient),
            value["bgImage"].AsStringOrDefault(),
            value["transparentImage"].AsStringOrDefault(),
            value["frontImage"].AsStringOrDefault(),
            value["discount"].AsIntegerOrNull()
        );

    static GachaDetailsVisualSettings ReadDetails(JsValue value) =>
        new(
            value["detailsBgImage"].AsStringOrDefault(),
            value["detailsBgImageColor"].AsColorOrClear(),
            value["detailsGradientBgColor"].AsColorOrClear(),
            value["blocks"].AsConverted(blocks => blocks.AsArrayOf(ReadDetailsBlock))
        );

    static GachaDetailsBlockVisualSettings ReadDetailsBlock(JsValue value) =>
        new(
            value["header"].AsConverted(ReadLabel),
            value["description"].AsConverted(paragraphs => paragraphs.AsArrayOf(ReadLabel)),
            value["showDrop"].AsBooleanOrDefault(),
            value["decorationElements"]
                .AsOptional(decoration => decoration.IsObject ? ReadDecoration(decoration) : null)
        );

    static GachaBannerDetailsDecorationElements ReadDecoration(JsValue value) =>
        new(value["separators"].AsOptional(ReadSeparators), value["headerDecoration"].AsOptional(ReadHeaderDecoration));

    static GachaBannerDetailsSeparator ReadSeparators(JsValue value) =>
        new(
            value["topSeparator"].AsBooleanOrDefault(),
            value["bottomSeparator"].AsBooleanOrDefault(),
            value["separatorColor"].AsColorOrNull()
        );

    static GachaBannerHeaderDecoration ReadHeaderDecoration(JsValue value) =>
        new(value["glow"].AsColorOrNull(), value["pointColor"].AsColorOrNull());

    static GachaDetailsDropItem ReadDropGroup(JsValue value) =>
        new(
            value["header"].AsConverted(ReadDropHeader)!,
            value["items"].AsConverted(items => items.AsArrayOf(ReadDrop))
        );

    static GachaDroppedItemHeader ReadDropHeader(JsValue value) =>
        new(
            value["alias"].AsConverted(ReadLabel)!,
            value["chance"].AsStringOrDefault(),
            value["backgroundColor"].AsColorOrClear()
        );

    static GachaDroppedItemReward ReadDrop(JsValue value) =>
        new(
            value["reward"].AsConverted(ReadReward),
            value["isHighChance"].AsBooleanOrDefault(),
            value["isClaimed"].AsBooleanOrDefault()
        );

    static GachaGuaranteedDropProgressModel ReadGuarantee(JsValue value) =>
        new(
            value["rollsForGuarantee"].AsInteger(),
            value["currentRollMilestone"].AsInteger(),
            value["lastMilestoneColor"].AsColorOrClear()
        );
}
