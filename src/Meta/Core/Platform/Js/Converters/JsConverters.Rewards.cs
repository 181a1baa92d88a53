using JSBridge;
using JsTools;
using Kestro.Utils;
using Pexa.Meta.Models.Currency;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Models.Profile;
using Pexa.Meta.Models.Rewards;
using pexaDTO;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<Currency?> Currency = Of(value => value.AsConverted(ReadCurrency));
    public readonly IJsConverter<IReadOnlyList<Currency>> CurrencyArray = Of(ReadCurrencies);
    public readonly IJsConverter<IReadOnlyList<Currency>?> CurrencyList = Of(value =>
        value.AsConverted(ReadCurrencies)
    );
    public readonly IJsConverter<IReadOnlyList<Currency>> CurrencyMapConverter = Of(ReadWholeCurrencies);
    public readonly IJsConverter<IReadOnlyList<HeroCard>> HeroCards = Of(ReadCards);
    public readonly IJsConverter<IReadOnlyList<HeroShard>> HeroShards = Of(ReadShards);
    public readonly IJsConverter<IReadOnlyList<LootHeroToUpgrade>> HeroToUpgradeArray = Of(ReadHeroesToUpgrade);
    public readonly IJsConverter<IReadOnlyList<RoadmapPoints>> RoadmapPointsArray = Of(ReadPoints);
    public readonly IJsConverter<IReadOnlyList<CustomizationArray>> CustomizationArrayConverter = Of(ReadItems);
    public readonly IJsConverter<Loot> Loot = Of(ReadLoot);
    public readonly IJsConverter<RewardResult?> RewardConverter = Of(value => value.AsConverted(ReadReward));
    public readonly IJsConverter<RewardResult[]> RewardsArrayConverter = ArrayOf(ReadReward);
    public readonly IJsConverter<Dictionary<int, RewardResult>> RewardsConvertor = Of(ReadRewardsByLevel);
    public readonly IJsConverter<RoadmapCombinedRewardsResult> CombinedRewardResult = Of(ReadCombinedRewards);
    public readonly IJsConverter<ConvertedLootResult> JsLootConverter = Of(ReadConvertedLoot);
    public readonly IJsConverter<ConvertedLootResultItem> ConvertedLoot = Of(ReadConversion);
    public readonly IJsConverter<RewardsIcons> RewardsIconsConverter = Of(ReadRewardsIcons);
    public readonly IJsConverter<CurrencySettings?> CurrencySettingsConverter = Of(value =>
        value.AsConverted(ReadCurrencySettings)
    );
    public readonly IJsConverter<AdditionalCurrencyPurchaseResult> AdditionalCurrencyInGame = Of(ReadCurrencyQuote);

    static readonly DictionaryJsConverter<int, RewardResult> RewardsByLevel = ByNumber(value =>
        value.AsConverted(ReadReward)!
    );
    static readonly DictionaryJsConverter<int, ConvertedLootResultItem> ConversionsByHero = ByNumber(ReadConversion);

    static Currency ReadCurrency(JsValue value) =>
        new() { Type = value["type"].AsInteger(), Amount = value["amount"].AsLong() };

    static Currency[] ReadCurrencies(JsValue value) =>
        value.AsEntries((type, amount) => new Currency { Type = type.AsInt(), Amount = amount.AsLong() });

    static Currency[] ReadWholeCurrencies(JsValue value) =>
        value.AsEntries((type, amount) => new Currency { Type = type.AsInt(), Amount = ReadWholeNumber(amount) });

    static HeroCard[] ReadCards(JsValue value) =>
        value.AsEntries((hero, count) => new HeroCard { HeroId = hero.AsInt(), Count = count.AsInteger() });

    static HeroShard[] ReadShards(JsValue value) =>
        value.AsEntries((hero, count) => new HeroShard { HeroId = hero.AsInt(), Count = count.AsInteger() });

    static LootHeroToUpgrade[] ReadHeroesToUpgrade(JsValue value) =>
        value.AsEntries(
            (hero, level) => new LootHeroToUpgrade { HeroId = hero.AsInt(), Level = ReadWholeNumber(level) }
        );

    static RoadmapPoints[] ReadPoints(JsValue value) =>
        value.AsEntries(
            (track, amount) => new RoadmapPoints { Type = track.AsInt(), Amount = ReadWholeNumber(amount) }
        );

    static CustomizationArray[] ReadItems(JsValue value) =>
        value.AsEntries((type, ids) => new CustomizationArray(type.AsInt(), ReadInts(ids)));

    static Loot ReadLoot(JsValue value)
    {
        var loot = new Loot
        {
            PrestigeTokenPoints = value["PrestigeTokenPoints"].AsIntegerOrDefault(),
            AdObject = value["AdObject"].AsEnumOrDefault<AdPlace>(),
            Currencies = { value["Currencies"].AsOptional(ReadCurrencies) ?? [] },
            Cards = { value["Cards"].AsOptional(ReadCards) ?? [] },
            Shards = { value["Shards"].AsOptional(ReadShards) ?? [] },
            HeroesToUpgrade = { value["HeroesToUpgrade"].AsOptional(ReadHeroesToUpgrade) ?? [] },
            Points = { value["Points"].AsOptional(ReadPoints) ?? [] },
        };
        foreach (var items in value["Customizations"].AsOptional(ReadItems) ?? [])
            loot.Customizations.Add(new Customization { Type = items.Type, Ids = { items.Ids } });
        return loot;
    }

    /// <summary>For a loot that is always there: null and undefined are an empty one.</summary>
    static Loot ReadLoot(JsValue value, string property) => value[property].AsConverted(ReadLoot) ?? new();

    static RewardResult ReadReward(JsValue value) =>
        new(
            ReadLoot(value, "loot"),
            value["chests"].AsOptional(chests => chests.IsArray ? ReadInts(chests) : null) ?? [],
            value["newSeed"].AsIntegerOrDefault(),
            value["isHidden"].AsBooleanOrDefault()
        );

    static Dictionary<int, RewardResult> ReadRewardsByLevel(JsValue value) => RewardsByLevel.Convert(value);

    static RoadmapCombinedRewardsResult ReadCombinedRewards(JsValue value) =>
        new(ReadLoot(value, "loot"), value["seed"].AsInteger());

    static ConvertedLootResultItem ReadConversion(JsValue value) =>
        new(ReadLoot(value, "loot"), value["sourceAmount"].AsLong());

    static ConvertedLootResult ReadConvertedLoot(JsValue value)
    {
        using var converted = value["convertedData"];
        var cards = converted["cards"].AsConverted(ConversionsByHero) ?? [];
        var shards = converted["shards"].AsConverted(ConversionsByHero) ?? [];
        return new(ReadLoot(value, "loot"), new(cards, shards), cards.Count + shards.Count > 0);
    }

    static RewardsIcons ReadRewardsIcons(JsValue value) =>
        new(value.AsEntries((kind, path) => (kind, path.AsString())).ToDictionary());

    static CurrencySettings ReadCurrencySettings(JsValue value) =>
        new(
            value["positionPriority"].AsIntegerOrDefault(),
            value["alias"].AsString(),
            value["icon"].AsString(),
            value["bigIcon"].AsString(),
            value["showInModules"].AsArrayOf(module => module.AsEnumOrDefault<ModuleName>()),
            value["color"].AsColorOrClear(),
            value["gradient"].AsOptional(ReadGradient)
        );

    static AdditionalCurrencyPurchaseResult ReadCurrencyQuote(JsValue value) =>
        new(ReadLoot(value, "Loot"), value["Price"].AsConverted(ReadCurrencies) ?? []);
}
