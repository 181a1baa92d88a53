using JSBridge;
using JsTools;
using Pexa.Meta.Models.FreeOffer;
using Pexa.Meta.Models.Shop;
using PromoTriggerType = pexaDTO.PromoTriggerType;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<ShopModel> Shop = Of(ReadShop);
    public readonly IJsConverter<ShopOfferModel> ShopOffer = Of(ReadOffer);
    public readonly IJsConverter<ShopOfferVisual> ShopOfferVisualConverter = Of(ReadOfferVisual);
    public readonly IJsConverter<ShopOfferFlag> FlagConverter = Of(ReadOfferFlag);
    public readonly IJsConverter<IReadOnlyList<ShopType>> ShopSectionsConverter = ArrayOf(value =>
        value.AsEnumOrDefault<ShopType>()
    );
    public readonly IJsConverter<ShopVisual> ShopVisualConverter = Of(ReadShopVisual);
    public readonly IJsConverter<PopUpSettings> PopUpSettingsConverter = Of(ReadPopUpSettings);
    public readonly IJsConverter<GeneratePromoOfferResult> GeneratePromoOfferResultConverter = Of(ReadPromo);
    public readonly IJsConverter<GeneratePromoOfferResult[]> GeneratePromoOfferResultManyConverter = ArrayOf(ReadPromo);
    public readonly IJsConverter<Schedule> Schedule = Of(ReadSchedule);
    public readonly IJsConverter<FreeOfferModel> FreeOfferModelConverter = Of(ReadFreeOffer);
    public readonly IJsConverter<FreeOfferVisualSettings> FreeOfferVisualSettingsModelConverter = Of(
        ReadFreeOfferVisual
    );

    static ShopModel ReadShop(JsValue value) => new(value["Shop"].AsArrayOf(ReadOffer), value["NewSeed"].AsInteger());

    static ShopOfferModel ReadOffer(JsValue value) =>
        new(
            value["id"].AsInteger(),
            ReadCurrencies(value["price"]).FirstOrDefault(),
            ReadLoot(value, "loot"),
            value["visualPreset"].AsOptional(ReadOfferVisual),
            value["sortingOrder"].AsInteger(),
            value["alias"].AsStringOrDefault(),
            value["in_app"].AsStringOrDefault(),
            value["promoOfferGroup"].AsIntegerOrNull(),
            value["popupSettings"].AsOptional(ReadPopUpSettings),
            value["previewReward"].AsOptional(ReadLoot),
            value["profit"].AsFloatOrNull() ?? 0,
            value["hiddenOffer"].AsBooleanOrDefault(),
            value["discount"].AsStringOrDefault()
        );

    static ShopOfferVisual ReadOfferVisual(JsValue value) =>
        new(
            value["Image"].AsStringOrDefault(),
            value["BGGradient"].AsOptional(ReadGradient),
            value["MainGradient"].AsOptional(ReadGradient),
            value["GradientRoundColor"].AsColorOrNull(),
            value["BGColor"].AsColorOrNull(),
            value["Pattern"].AsOptional(ReadString),
            value["titleColor"].AsColorOrNull(),
            value["frame"].AsColorOrNull(),
            value["ImageOffset"].AsOptional(ReadPixels),
            value["ImageResolution"].AsOptional(ReadPixels),
            value["timer"].AsBooleanOrNull(),
            value["strikethroughPrice"].AsBooleanOrDefault(),
            value["sale"].AsBooleanOrDefault(),
            (OfferLayout?)value["layout"].AsIntegerOrNull() ?? OfferLayout.DEFAULT
        );

    static ShopOfferFlag ReadOfferFlag(JsValue value) =>
        new(value["Popular"].AsBoolean(), value["BestPrice"].AsBoolean());

    static ShopVisual ReadShopVisual(JsValue value) => new(value["infoAlias"].AsConverted(ReadLabelWithPlaceholders));

    static PopUpSettings ReadPopUpSettings(JsValue value) =>
        new(
            value["popUpId"].AsIntegerOrDefault(),
            (PromoTriggerType?)value["popUpTrigger"].AsIntegerOrNull() ?? PromoTriggerType.PtLogin
        );

    static GeneratePromoOfferResult ReadPromo(JsValue value) => new(value["offer"].AsConverted(ReadOffer));

    static Schedule ReadSchedule(JsValue value) => new(value["Origin"].AsString(), value["Period"].AsLong());

    static FreeOfferModel ReadFreeOffer(JsValue value) =>
        new(
            value["ID"].AsInteger(),
            value["url"].AsString(),
            value["includedRegions"].AsOptional(CommonJsConverters.StringArray.Convert) ?? [],
            value["excludedRegions"].AsOptional(CommonJsConverters.StringArray.Convert) ?? [],
            value["platforms"].AsOptional(ReadInts) ?? [],
            ReadLoot(value, "reward"),
            value["sortingOrder"].AsIntegerOrDefault(),
            value["visualSettings"].AsConverted(ReadFreeOfferVisual)!,
            value["show"].AsBooleanOrNull(),
            value["showNotification"].AsBoolean()
        );

    static FreeOfferVisualSettings ReadFreeOfferVisual(JsValue value) =>
        new(
            value["image"].AsString(),
            value["icon"].AsString(),
            value["alias"].AsString(),
            (FreeOfferLayout)value["layout"].AsInteger(),
            value["header"].AsString(),
            value["rewardAlias"].AsString()
        );
}
