/*
 * Converts purchasable products, their prices and Steam offer details from script objects. A list
 * of products goes through the same InAppJsConverter.Read as a single one, so both share one
 * format and one set of defaults.
 */
using JSBridge;
using JsTools;
using static Pexa.Platform.Js.Converters.RuleShapes;
using InAppType = Pexa.Meta.Models.Payments.InApp.InAppType;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<InApp> InApp = new InAppJsConverter();
    /// <summary>
    /// The list arrives as an object with one property for each product. The property name is
    /// dropped, because the id is taken from the product's own "ID".
    /// </summary>
    public readonly IJsConverter<IEnumerable<InApp>> ListOfInApps = Of(value =>
        value.AsEntries((_, product) => InAppJsConverter.Read(product))
    );
    public readonly IJsConverter<InAppPriceInfo> InAppPriceInfoConverter = new InAppPriceInfoConverter();
    public readonly IJsConverter<SteamOfferInfo> SteamOfferInfoConverter = new SteamOfferInfoConverter();
}

public sealed class InAppJsConverter() : JsConverter<InApp>(Read)
{
    static readonly DictionaryJsConverter<string, string> LocalPrices = new(
        region => region,
        price => price.AsStringOrDefault("")
    );

    /// <summary>
    /// A product without "Type" counts as consumable. HasProperty tests presence, not value, so a
    /// "Type" that is present is always read as a number, and the cast does not check that the enum
    /// defines it.
    /// </summary>
    internal static InApp Read(JsValue value) =>
        new(
            value["ID"].AsIntegerOrDefault(),
            value["ProductID"].AsStringOrDefault(""),
            value["LocalPrice"].AsConverted(LocalPrices) ?? [],
            value["CashPrice"].AsDecimalOrDefault(),
            value.HasProperty("Type") ? (InAppType)ReadWholeNumber(value["Type"]) : InAppType.Consumable
        );
}

public sealed class InAppPriceInfoConverter() : JsConverter<InAppPriceInfo>(Read)
{
    internal static InAppPriceInfo Read(JsValue value) =>
        new(value["value"].AsDecimalOrDefault(), value["code"].AsStringOrDefault(""));
}

public sealed class SteamOfferInfoConverter() : JsConverter<SteamOfferInfo>(Read)
{
    internal static SteamOfferInfo Read(JsValue value) =>
        new(value["amount"].AsDecimalOrDefault(), value["description"].AsStringOrDefault(""));
}
