/*
 * Converts what the advertising rules return: generated loot, ad places and the terms of a
 * placement. Nested parts go to the Read functions of other converters, so a placement pulls in
 * its extra reward, which pulls in the reward itself. An ad place is a bare enum value rather than
 * an object.
 */
using JSBridge;
using JsTools;
using static Pexa.Platform.Js.Converters.RuleShapes;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<GenerateAdvertisingLootResult> GenerateAdvertisingLootResultConverter =
        new AdGenerateLootResultJsConverter();
    public readonly IJsConverter<IReadOnlyList<AdPlace>> AdPlacesConverter = ArrayOf(new AdPlaceJsConverter());
    public readonly IJsConverter<AdPlacementInfo> AdPlacementInfoConverter = new AdPlacementInfoJsConverter();
}

public sealed class AdGenerateLootResultJsConverter() : JsConverter<GenerateAdvertisingLootResult>(Read)
{
    /// <summary>
    /// Keys are case-sensitive: "Loot" and "NewSeed" start with capitals here, as do those of the
    /// extra reward, while a placement uses small first letters.
    /// </summary>
    internal static GenerateAdvertisingLootResult Read(JsValue value) =>
        new(value["Loot"].AsConverted(LootJsConverter.Read), value["NewSeed"].AsInteger());
}

public sealed class AdPlaceJsConverter() : JsConverter<AdPlace>(value => value.AsEnumOrDefault<AdPlace>());

public sealed class AdPlacementInfoJsConverter() : JsConverter<AdPlacementInfo>(Read)
{
    /// <summary>
    /// The two limits are read as nullable numbers, so a limit of 0 stays distinct from none at
    /// all.
    /// </summary>
    internal static AdPlacementInfo Read(JsValue value) =>
        new(
            value["type"].AsEnumOrDefault<AdPlacementType>(),
            value["extraRewardInfo"].AsConverted(ExtraRewardInfoJsConverter.Read),
            value["withAdLimit"].AsIntegerOrNull(),
            value["withCurrencyLimit"].AsIntegerOrNull(),
            value["refreshSchedule"].AsConverted(ScheduleConverter.Read),
            value["currencyCost"].AsConverted(ReadCurrencies)
        );
}

public sealed class ExtraRewardInfoJsConverter() : JsConverter<ExtraRewardInfo>(Read)
{
    internal static ExtraRewardInfo Read(JsValue value) =>
        new(value["Reward"].AsConverted(RewardResultJsConverter.Read), value["AdsNeeded"].AsInteger());
}
