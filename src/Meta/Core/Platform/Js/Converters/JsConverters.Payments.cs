using JSBridge;
using JsTools;
using Pexa.Meta.Models.Payments;
using InAppType = Pexa.Meta.Models.Payments.InApp.InAppType;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<InApp> InApp = Of(ReadInApp);
    public readonly IJsConverter<IEnumerable<InApp>> ListOfInApps = Of(value =>
        value.AsEntries((_, product) => ReadInApp(product))
    );
    public readonly IJsConverter<InAppPriceInfo> InAppPriceInfoConverter = Of(ReadWebPrice);
    public readonly IJsConverter<SteamOfferInfo> SteamOfferInfoConverter = Of(ReadStoreOffer);

    static readonly DictionaryJsConverter<string, string> LocalPrices = ByName(price => price.AsStringOrDefault(""));

    static InApp ReadInApp(JsValue value) =>
        new(
            value["ID"].AsIntegerOrDefault(),
            value["ProductID"].AsStringOrDefault(""),
            value["LocalPrice"].AsConverted(LocalPrices) ?? [],
            value["CashPrice"].AsDecimalOrDefault(),
            value.HasProperty("Type") ? (InAppType)ReadWholeNumber(value["Type"]) : InAppType.Consumable
        );

    static InAppPriceInfo ReadWebPrice(JsValue value) =>
        new(value["value"].AsDecimalOrDefault(), value["code"].AsStringOrDefault(""));

    static SteamOfferInfo ReadStoreOffer(JsValue value) =>
        new(value["amount"].AsDecimalOrDefault(), value["description"].AsStringOrDefault(""));
}
