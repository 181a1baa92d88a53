using JSBridge;
using JsTools;
using Pexa.Meta.Models.Advertising;
using Pexa.Meta.Models.Loot;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<GenerateAdvertisingLootResult> GenerateAdvertisingLootResultConverter = Of(ReadAdLoot);
    public readonly IJsConverter<IReadOnlyList<AdPlace>> AdPlacesConverter = ArrayOf(value =>
        value.AsEnumOrDefault<AdPlace>()
    );
    public readonly IJsConverter<AdPlacementInfo> AdPlacementInfoConverter = Of(ReadAdPlacement);

    static GenerateAdvertisingLootResult ReadAdLoot(JsValue value) =>
        new(value["Loot"].AsConverted(ReadLoot), value["NewSeed"].AsInteger());

    static AdPlacementInfo ReadAdPlacement(JsValue value) =>
        new(
            value["type"].AsEnumOrDefault<AdPlacementType>(),
            value["extraRewardInfo"].AsConverted(ReadAdBonus),
            value["withAdLimit"].AsIntegerOrNull(),
            value["withCurrencyLimit"].AsIntegerOrNull(),
            value["refreshSchedule"].AsConverted(ReadSchedule),
            value["currencyCost"].AsConverted(ReadCurrencies)
        );

    static ExtraRewardInfo ReadAdBonus(JsValue value) =>
        new(value["Reward"].AsConverted(ReadReward), value["AdsNeeded"].AsInteger());
}
