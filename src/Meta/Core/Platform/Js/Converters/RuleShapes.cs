/*
 * Turns values returned by the rule scripts into DTOs and plain values. Loot arrives as an object
 * whose property names are ids, so {"5": 100} becomes one currency with Type 5 and Amount 100.
 * Readers built on ReadWholeNumber throw for a fraction, while those that call AsInteger round it.
 */
using System.Numerics;
using JSBridge;
using JsTools;
using pexaDTO;

namespace Pexa.Platform.Js.Converters;

/// <summary>Converts parts that many results of the rules have in common.</summary>
static class RuleShapes
{
    /// <summary>
    /// The property names are the levels, so "3" becomes the key 3; int.Parse throws for a name
    /// that is not a whole number.
    /// </summary>
    static readonly DictionaryJsConverter<int, RewardResult> RewardsByLevel = new(
        name => int.Parse(name),
        new RewardResultJsConverter().Convert
    );

    /// <summary>Converts a whole number. It throws an exception for a fraction or a word, while
    /// <see cref="JsValue.AsInteger"/> would round it or return 0.</summary>
    internal static int ReadWholeNumber(JsValue value) => value.ToString().AsInt();

    internal static int[] ReadInts(JsValue value) => CommonJsConverters.IntArray.Convert(value);

    internal static string ReadString(JsValue value) => value.AsString();

    /// <summary>
    /// Coordinates are rounded to whole numbers, and the result is never null, unlike that of
    /// AsVector2OrNull.
    /// </summary>
    internal static Vector2? ReadPixels(JsValue value) => new(value["x"].AsInteger(), value["y"].AsInteger());

    internal static Currency[] ReadCurrencies(JsValue value) =>
        value.AsEntries((type, amount) => new Currency { Type = type.AsInt(), Amount = amount.AsLong() });

    /// <summary>
    /// Stricter than ReadCurrencies: a fractional amount throws, and because it passes through an
    /// int, the amount can't exceed the int range.
    /// </summary>
    internal static Currency[] ReadWholeCurrencies(JsValue value) =>
        value.AsEntries((type, amount) => new Currency { Type = type.AsInt(), Amount = ReadWholeNumber(amount) });

    internal static HeroCard[] ReadCards(JsValue value) =>
        value.AsEntries((hero, count) => new HeroCard { HeroId = hero.AsInt(), Count = count.AsInteger() });

    internal static HeroShard[] ReadShards(JsValue value) =>
        value.AsEntries((hero, count) => new HeroShard { HeroId = hero.AsInt(), Count = count.AsInteger() });

    internal static LootHeroToUpgrade[] ReadHeroesToUpgrade(JsValue value) =>
        value.AsEntries(
            (hero, level) => new LootHeroToUpgrade { HeroId = hero.AsInt(), Level = ReadWholeNumber(level) }
        );

    internal static RoadmapPoints[] ReadPoints(JsValue value) =>
        value.AsEntries(
            (track, amount) => new RoadmapPoints { Type = track.AsInt(), Amount = ReadWholeNumber(amount) }
        );

    /// <summary>
    /// Each property value is a list of ids: {"2": [5, 7]} gives one entry of type 2 with the ids 5
    /// and 7.
    /// </summary>
    internal static CustomizationArray[] ReadItems(JsValue value) =>
        value.AsEntries((type, ids) => new CustomizationArray(type.AsInt(), ReadInts(ids)));

    internal static Dictionary<int, RewardResult> ReadRewardsByLevel(JsValue value) => RewardsByLevel.Convert(value);

    /// <summary>Converts the properties that emoji, pickups and taunts have in common.</summary>
    internal static BaseCustomizationModel ReadCustomization(JsValue value) =>
        new(
            value["id"].AsInteger(),
            value["image"].AsStringOrDefault(""),
            value["alias"].AsString(),
            value["rarity"].AsInteger(),
            value["isDefault"].AsBoolean()
        );
}
