/*
 * Converts the shop, its offers and their looks, promo offers, schedules and free offers. A whole
 * shop goes through ShopConverter, which reads the looks itself and passes them to
 * ShopOfferConverter; a single or promo offer reads its own look. Loot, prices and gradients come
 * from shared readers. Several enums are cast straight from numbers, so a value the enum does not
 * define passes through unchanged.
 */
using JSBridge;
using JsTools;
using static Pexa.Platform.Js.Converters.RuleShapes;
using PromoTriggerType = pexaDTO.PromoTriggerType;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<ShopModel> Shop = new ShopConverter();
    public readonly IJsConverter<ShopOfferModel> ShopOffer = new ShopOfferConverter();
    public readonly IJsConverter<ShopOfferVisual> ShopOfferVisualConverter = new ShopOfferVisualConverter();
    public readonly IJsConverter<ShopOfferFlag> FlagConverter = new ShopOfferFlagConverter();
    public readonly IJsConverter<IReadOnlyList<ShopType>> ShopSectionsConverter = ArrayOf(new ShopSectionsConverter());
    public readonly IJsConverter<ShopVisual> ShopVisualConverter = new ShopVisualJsConverter();
    public readonly IJsConverter<PopUpSettings> PopUpSettingsConverter = new PopUpSettingsConverter();
    public readonly IJsConverter<GeneratePromoOfferResult> GeneratePromoOfferResultConverter =
        new GeneratePromoOfferResultConverter();
    public readonly IJsConverter<GeneratePromoOfferResult[]> GeneratePromoOfferResultManyConverter = ArrayOf(
        new GeneratePromoOfferResultConverter()
    );
    public readonly IJsConverter<Schedule> Schedule = new ScheduleConverter();
    public readonly IJsConverter<FreeOfferModel> FreeOfferModelConverter = new FreeOfferModelConverter();
    public readonly IJsConverter<FreeOfferVisualSettings> FreeOfferVisualSettingsModelConverter =
        new FreeOfferVisualSettingsConverter();
}

public sealed class ShopConverter() : JsConverter<ShopModel>(Read)
{
    /// <summary>
    /// Only the preset of the previous offer is remembered. With presets A, A, B, A the look is
    /// read three times: the second offer reuses the first look, but the last A is read again
    /// because B replaced it. ReadOffer has to run for all the offers before the finally block,
    /// since it uses the handle released there.
    /// </summary>
    internal static ShopModel Read(JsValue value)
    {
        // Most offers of a section share one look, which is read once for all of them.
        JsValue? lastPreset = null;
        // Belongs to lastPreset: the two must change together, or an offer would get the look of
        // another preset.
        ShopOfferVisual? lastVisual = null;
        try
        {
            return new(value["Shop"].AsArrayOf(ReadOffer), value["NewSeed"].AsInteger());
        }
        finally
        {
            // Releases the one preset handle still held, also when reading an offer throws.
            lastPreset?.Dispose();
        }

        ShopOfferModel ReadOffer(JsValue offer)
        {
            var preset = offer["visualPreset"];
            // On a match the new handle is released and the older one stays for the next
            // comparison. Otherwise the old handle is released only now, after the comparison that
            // needed it, and ownership moves to lastPreset.
            if (preset.Equals(lastPreset))
                preset.Dispose();
            else
            {
                lastPreset?.Dispose();
                lastPreset = preset;
                // Having no preset is remembered too, as a null look, and offers that follow with
                // an equal value get null again.
                lastVisual = preset.IsNullOrUndefined ? null : ShopOfferVisualConverter.Read(preset);
            }
            return ShopOfferConverter.Read(offer, lastVisual);
        }
    }
}

public sealed class ShopOfferConverter() : JsConverter<ShopOfferModel>(Read)
{
    /// <summary>
    /// For an offer read on its own, with no earlier look to reuse. A missing preset gives a null
    /// look.
    /// </summary>
    internal static ShopOfferModel Read(JsValue value) =>
        Read(value, value["visualPreset"].AsOptional(ShopOfferVisualConverter.Read));

    /// <summary>
    /// Takes the look from the caller and does not touch "visualPreset" itself. Only the first
    /// currency of the price is kept: a price of two currencies loses the second, and an empty one
    /// gives the default of FirstOrDefault. A missing profit becomes 0, while promoOfferGroup stays
    /// null so that no group differs from group 0.
    /// </summary>
    internal static ShopOfferModel Read(JsValue value, ShopOfferVisual? visual) =>
        new(
            value["id"].AsInteger(),
            ReadCurrencies(value["price"]).FirstOrDefault(),
            LootJsConverter.Read(value, "loot"),
            visual,
            value["sortingOrder"].AsInteger(),
            value["alias"].AsStringOrDefault(),
            value["in_app"].AsStringOrDefault(),
            value["promoOfferGroup"].AsIntegerOrNull(),
            value["popupSettings"].AsOptional(PopUpSettingsConverter.Read),
            value["previewReward"].AsOptional(LootJsConverter.Read),
            value["profit"].AsFloatOrNull() ?? 0,
            value["hiddenOffer"].AsBooleanOrDefault(),
            value["discount"].AsStringOrDefault()
        );
}

public sealed class ShopOfferVisualConverter() : JsConverter<ShopOfferVisual>(Read)
{
    /// <summary>
    /// Logs each non-empty image name as it is read. ShopConverter reuses looks, so a run of offers
    /// with an equal preset logs its image once.
    /// </summary>
    internal static ShopOfferVisual Read(JsValue value)
    {
        var image = value["Image"].AsStringOrDefault();
        if (!string.IsNullOrEmpty(image))
            Log.Info(image);
        // Only a null layout becomes DEFAULT; a 0 is cast like any other number. The timer keeps
        // null apart from false, whereas strikethroughPrice and sale fall back to a plain default.
        return new(
            image,
            value["BGGradient"].AsOptional(GradientConverter.Read),
            value["MainGradient"].AsOptional(GradientConverter.Read),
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
    }
}

public sealed class ShopOfferFlagConverter() : JsConverter<ShopOfferFlag>(Read)
{
    internal static ShopOfferFlag Read(JsValue value) =>
        new(value["Popular"].AsBoolean(), value["BestPrice"].AsBoolean());
}

public sealed class ShopSectionsConverter() : JsConverter<ShopType>(value => value.AsEnumOrDefault<ShopType>());

public sealed class ShopVisualJsConverter() : JsConverter<ShopVisual>(Read)
{
    internal static ShopVisual Read(JsValue value) =>
        new(value["infoAlias"].AsConverted(LabelWithPlaceholderJsConverter.Read));
}

public sealed class PopUpSettingsConverter() : JsConverter<PopUpSettings>(Read)
{
    /// <summary>
    /// The login trigger stands in only for a trigger that is null. A 0 is a number, so it is cast
    /// and kept.
    /// </summary>
    internal static PopUpSettings Read(JsValue value) =>
        new(
            value["popUpId"].AsIntegerOrDefault(),
            (PromoTriggerType?)value["popUpTrigger"].AsIntegerOrNull() ?? PromoTriggerType.PtLogin
        );
}

public sealed class GeneratePromoOfferResultConverter() : JsConverter<GeneratePromoOfferResult>(Read)
{
    /// <summary>
    /// A null offer gives a result whose offer is null, so callers must check it. A real offer uses
    /// the overload that reads its own preset.
    /// </summary>
    internal static GeneratePromoOfferResult Read(JsValue value) =>
        new(value["offer"].AsConverted(ShopOfferConverter.Read));
}

public sealed class ScheduleConverter() : JsConverter<Schedule>(Read)
{
    /// <summary>
    /// Origin stays as text and Period as the raw number: nothing is parsed or converted here, so
    /// the user of the schedule must know both formats.
    /// </summary>
    internal static Schedule Read(JsValue value) => new(value["Origin"].AsString(), value["Period"].AsLong());
}

public sealed class FreeOfferModelConverter() : JsConverter<FreeOfferModel>(Read)
{
    /// <summary>
    /// Missing region and platform lists become empty ones, so the model cannot tell a missing list
    /// from an empty one. For show the difference is kept, as null, true or false.
    /// </summary>
    internal static FreeOfferModel Read(JsValue value) =>
        new(
            value["ID"].AsInteger(),
            value["url"].AsString(),
            value["includedRegions"].AsOptional(CommonJsConverters.StringArray.Convert) ?? [],
            value["excludedRegions"].AsOptional(CommonJsConverters.StringArray.Convert) ?? [],
            value["platforms"].AsOptional(ReadInts) ?? [],
            LootJsConverter.Read(value, "reward"),
            value["sortingOrder"].AsIntegerOrDefault(),
            value["visualSettings"].AsConverted(FreeOfferVisualSettingsConverter.Read)!,
            value["show"].AsBooleanOrNull(),
            value["showNotification"].AsBoolean()
        );
}

public sealed class FreeOfferVisualSettingsConverter() : JsConverter<FreeOfferVisualSettings>(Read)
{
    internal static FreeOfferVisualSettings Read(JsValue value) =>
        new(
            value["image"].AsString(),
            value["icon"].AsString(),
            value["alias"].AsString(),
            (FreeOfferLayout)value["layout"].AsInteger(),
            value["header"].AsString(),
            value["rewardAlias"].AsString()
        );
}
