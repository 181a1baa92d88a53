/*
 * Converts everything a player can be given: currencies, cards, shards, loot, reward results and
 * converted loot. LootJsConverter is the centre: most of the reward converters here pass it their
 * object and the name of its loot property, then add seeds, amounts or flags. The list formats
 * inside loot come from the shared RuleShapes readers, which the public fields also use directly.
 * Where null is a valid answer, a class gives its base a lambda that wraps Read in AsConverted.
 */
using JSBridge;
using JsTools;
using pexaDTO;
using static Pexa.Platform.Js.Converters.RuleShapes;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<Currency?> Currency = new CurrencyConverter();
    public readonly IJsConverter<IReadOnlyList<Currency>> CurrencyArray = Of(ReadCurrencies);
    public readonly IJsConverter<IReadOnlyList<Currency>> CurrencyMapConverter = Of(ReadWholeCurrencies);
    public readonly IJsConverter<IReadOnlyList<HeroCard>> HeroCards = Of(ReadCards);
    public readonly IJsConverter<IReadOnlyList<HeroShard>> HeroShards = Of(ReadShards);
    public readonly IJsConverter<IReadOnlyList<LootHeroToUpgrade>> HeroToUpgradeArray = Of(ReadHeroesToUpgrade);
    public readonly IJsConverter<IReadOnlyList<RoadmapPoints>> RoadmapPointsArray = Of(ReadPoints);
    public readonly IJsConverter<IReadOnlyList<CustomizationArray>> CustomizationArrayConverter = Of(ReadItems);
    public readonly IJsConverter<Loot> Loot = new LootJsConverter();
    public readonly IJsConverter<RewardResult?> RewardConverter = new RewardResultJsConverter();
    public readonly IJsConverter<RewardResult[]> RewardsArrayConverter = ArrayOf(new RewardResultJsConverter());
    public readonly IJsConverter<Dictionary<int, RewardResult>> RewardsConvertor = Of(ReadRewardsByLevel);
    public readonly IJsConverter<RoadmapCombinedRewardsResult> CombinedRewardResult =
        new RoadmapCombinedResultConverter();
    public readonly IJsConverter<ConvertedLootResult> JsLootConverter = new ConvertedLootResultConverter();
    public readonly IJsConverter<ConvertedLootResultItem> ConvertedLoot = new ConvertedLootResultItemConverter();
    public readonly IJsConverter<RewardsIcons> RewardsIconsConverter = new RewardsIconsConverter();
    public readonly IJsConverter<CurrencySettings?> CurrencySettingsConverter = new CurrencySettingsJsConverter();
    public readonly IJsConverter<AdditionalCurrencyPurchaseResult> AdditionalCurrencyInGame =
        new AdditionalCurrencyPurchaseResultJsConverter();
}

/// <summary>
/// The lambda lets a null currency come out as null, while Read itself expects an object with both
/// properties.
/// </summary>
public sealed class CurrencyConverter() : JsConverter<Currency?>(value => value.AsConverted(Read))
{
    internal static Currency Read(JsValue value) =>
        new() { Type = value["type"].AsInteger(), Amount = value["amount"].AsLong() };
}

/// <summary>Converts the currencies of an object; null if there is no object.</summary>
public sealed class CurrencyListJsConverter()
    : JsConverter<IReadOnlyList<Currency>?>(value => value.AsConverted(RuleShapes.ReadCurrencies));

public sealed class LootJsConverter() : JsConverter<Loot>(Read)
{
    /// <summary>
    /// The names that are present drive the work: each is looked up once and handed to Add, which
    /// fills the matching part. Anything that is not an object gives a new, empty Loot, so the
    /// caller gets an instance either way.
    /// </summary>
    internal static Loot Read(JsValue value)
    {
        var loot = new Loot();
        if (!value.IsObject)
            return loot;
        // Loot holds one or two of the eight kinds, and the shop reads two hundred at once: asking for each kind took
        // longer.
        using var names = value.GetPropertyNames();
        for (int i = 0, count = names.GetArrayLength(); i < count; i++)
        {
            var name = names.GetArrayElement(i).AsString();
            // The handle lives for one round of the loop only, so Add must copy what it needs out
            // of it before it returns.
            using var part = value[name];
            // A kind that is present but null or undefined is treated like a missing one, and the
            // loot keeps the initial value for it.
            if (!part.IsNullOrUndefined)
                Add(loot, name, part);
        }
        return loot;
    }

    /// <summary>
    /// Puts one property into the loot. Names are matched exactly, including case, and an unknown
    /// name is ignored without an error, so a new kind of loot has no effect until it has a case
    /// here.
    /// </summary>
    static void Add(Loot loot, string name, JsValue part)
    {
        switch (name)
        {
            case "PrestigeTokenPoints":
                loot.PrestigeTokenPoints = part.AsIntegerOrDefault();
                break;
            case "AdObject":
                loot.AdObject = part.AsEnumOrDefault<AdPlace>();
                break;
            case "Currencies":
                // The list is appended to the collection that the new Loot already holds, not
                // assigned. The other list kinds below work the same way.
                loot.Currencies.Add(ReadCurrencies(part));
                break;
            case "Cards":
                loot.Cards.Add(ReadCards(part));
                break;
            case "Shards":
                loot.Shards.Add(ReadShards(part));
                break;
            case "HeroesToUpgrade":
                loot.HeroesToUpgrade.Add(ReadHeroesToUpgrade(part));
                break;
            case "Points":
                loot.Points.Add(ReadPoints(part));
                break;
            case "Customizations":
                // Each entry becomes one Customization, and the inner braces add its ids to the
                // existing Ids collection. An entry of type 2 with ids 5 and 7 gives one item with
                // Type 2 and Ids 5, 7.
                foreach (var items in ReadItems(part))
                    loot.Customizations.Add(new Customization { Type = items.Type, Ids = { items.Ids } });
                break;
        }
    }

    /// <summary>Converts loot that is always expected. If it is null or undefined, the result is empty loot.</summary>
    internal static Loot Read(JsValue value, string property) => value[property].AsConverted(Read) ?? new();
}

/// <summary>
/// A null reward passes through as null in spite of the non-nullable type argument, because the !
/// is not checked at run time. Elements converted through RewardsArrayConverter follow the same
/// path.
/// </summary>
public sealed class RewardResultJsConverter() : JsConverter<RewardResult>(value => value.AsConverted(Read)!)
{
    /// <summary>
    /// Chests are read only if the value is an array. A missing value, or another shape such as {},
    /// ends as an empty list, so users of the result need no null check for it.
    /// </summary>
    internal static RewardResult Read(JsValue value) =>
        new(
            LootJsConverter.Read(value, "loot"),
            value["chests"].AsOptional(chests => chests.IsArray ? ReadInts(chests) : null) ?? [],
            value["newSeed"].AsIntegerOrDefault(),
            value["isHidden"].AsBooleanOrDefault()
        );
}

public sealed class RoadmapCombinedResultConverter() : JsConverter<RoadmapCombinedRewardsResult>(Read)
{
    /// <summary>
    /// The seed is named "seed" here and has no default, while a RewardResult reads "newSeed" and
    /// accepts its absence.
    /// </summary>
    internal static RoadmapCombinedRewardsResult Read(JsValue value) =>
        new(LootJsConverter.Read(value, "loot"), value["seed"].AsInteger());
}

public sealed class ConvertedLootResultItemConverter() : JsConverter<ConvertedLootResultItem>(Read)
{
    internal static ConvertedLootResultItem Read(JsValue value) =>
        new(LootJsConverter.Read(value, "loot"), value["sourceAmount"].AsLong());
}

public sealed class ConvertedLootResultConverter() : JsConverter<ConvertedLootResult>(Read)
{
    /// <summary>
    /// The property name is parsed as the integer key, so "12" gives key 12. A name that is not a
    /// number throws.
    /// </summary>
    static readonly DictionaryJsConverter<int, ConvertedLootResultItem> ItemsByHero = new(
        name => int.Parse(name),
        ConvertedLootResultItemConverter.Read
    );

    /// <summary>
    /// The null fallbacks must come before the counts, which need real dictionaries. The last
    /// argument tells whether anything was converted: 2 cards and 0 shards give 2 + 0 &gt; 0, so
    /// true, and two empty dictionaries give false.
    /// </summary>
    internal static ConvertedLootResult Read(JsValue value)
    {
        using var converted = value["convertedData"];
        var cards = converted["cards"].AsConverted(ItemsByHero) ?? [];
        var shards = converted["shards"].AsConverted(ItemsByHero) ?? [];
        return new(LootJsConverter.Read(value, "loot"), new(cards, shards), cards.Count + shards.Count > 0);
    }
}

public sealed class RewardsIconsConverter() : JsConverter<RewardsIcons>(Read)
{
    /// <summary>
    /// ToDictionary throws on a repeated key, but the property names of one object are unique, so
    /// each kind appears once.
    /// </summary>
    internal static RewardsIcons Read(JsValue value) =>
        new(value.AsEntries((kind, path) => (kind, path.AsString())).ToDictionary());
}

public sealed class CurrencySettingsJsConverter() : JsConverter<CurrencySettings?>(value => value.AsConverted(Read))
{
    /// <summary>
    /// A module entry that is not a known screen becomes the lobby instead of failing the settings.
    /// The gradient may be missing, and an absent one is not replaced by a default.
    /// </summary>
    internal static CurrencySettings Read(JsValue value) =>
        new(
            value["positionPriority"].AsIntegerOrDefault(),
            value["alias"].AsString(),
            value["icon"].AsString(),
            value["bigIcon"].AsString(),
            value["showInModules"].AsArrayOf(new ModuleNamesJsConverter().Convert),
            value["color"].AsColorOrClear(),
            value["gradient"].AsOptional(GradientConverter.Read)
        );
}

public sealed class AdditionalCurrencyPurchaseResultJsConverter() : JsConverter<AdditionalCurrencyPurchaseResult>(Read)
{
    /// <summary>
    /// "Loot" and "Price" start with a capital here, unlike "loot" in the other results. Script
    /// property names are case-sensitive, so they cannot be unified on this side alone.
    /// </summary>
    internal static AdditionalCurrencyPurchaseResult Read(JsValue value) =>
        new(LootJsConverter.Read(value, "Loot"), value["Price"].AsConverted(ReadCurrencies) ?? []);
}
