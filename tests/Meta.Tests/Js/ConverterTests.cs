/*
 * Runs the converters on small script literals and compares what they build. Convert pastes the
 * literal into a fresh script, reads it back through the converter and returns the result after
 * the engine is gone, so a result has to be usable without its engine. The theories pick a
 * converter by the name of its field in JsConverters, while the test of collections builds its
 * converters itself or takes shared ones. The comparisons are made on JSON text.
 */
using JSBridge;
using JsTools;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pexa.Platform.Js.Converters;

namespace Pexa.Meta.Tests;

/// <summary>Tests converters with answers that the shipped scripts happen not to give.</summary>
public class ConverterTests
{
    /// <summary>
    /// Script objects list whole-number names first and in ascending order. So the price { 2: 5, 1:
    /// 9 } starts with 1, although 2 is written first, and gives Type 1 and Amount 9. The date 2 **
    /// 40 is 1099511627776, too large for 32 bits, and must come through whole.
    /// </summary>
    [Theory]
    [InlineData(
        "ShopOffer",
        "{ id: 3, price: {}, loot: {}, sortingOrder: null }",
        "{ Id: 3, Price: null, Visual: null, PopUpSettings: null, Profit: 0.0, HasInApp: false }"
    )]
    [InlineData(
        "ShopOffer",
        "{ price: { 2: 5, 1: 9 }, in_app: ' ', popupSettings: {} }",
        "{ Price: { Type: 1, Amount: 9 }, HasInApp: false, PopUpSettings: { PopUpId: 0, PopUpTrigger: 1 } }"
    )]
    [InlineData(
        "ShopOfferVisualConverter",
        "{ ImageOffset: { x: 3, y: -7 }, BGColor: 'puce', frame: '#f00' }",
        "{ Layout: 4, Offset: { X: 3.0, Y: -7.0 }, Resolution: null, BgColor: '#00000000', Frame: '#ff0000ff', TitleColor: null }"
    )]
    [InlineData(
        "InApp",
        "{ LocalPrice: { eu: '5' }, CashPrice: '4.99', Type: '2' }",
        "{ CashPrice: 4.99, Type: 2, DefaultCashPrice: null }"
    )]
    [InlineData(
        "InApp",
        "{ LocalPrice: { default: '$1' }, CashPrice: 'free' }",
        "{ CashPrice: 0.0, Type: 1, DefaultCashPrice: '$1' }"
    )]
    [InlineData(
        "GachaModelConverter",
        "{ secondButton: null, thirdButton: { rollQuantity: 10, withAd: true }, showNotify: 1 }",
        "{ ShowNotify: false, RollButtonSettings: [{ Price: null, RollsCount: 10, Discount: null, WithAd: true, ButtonIndex: 2 }] }"
    )]
    [InlineData("RewardConverter", "{ loot: {}, chests: 5 }", "{ Chests: [], NewSeed: 0 }")]
    [InlineData(
        "AdPlacementInfoConverter",
        "{ type: 2, extraRewardInfo: null, refreshSchedule: null, currencyCost: null, withCurrencyLimit: 0 }",
        "{ DailyLimit: null, CurrencyLimit: 0 }"
    )]
    [InlineData(
        "JsLootConverter",
        "{ loot: {}, convertedData: { cards: { 4: { loot: {}, sourceAmount: 3 } }, shards: {} } }",
        "{ HasConvertedLoot: true }"
    )]
    [InlineData(
        "SCPopupConditionsConverter",
        "{ dateForEndPopup: 2 ** 40 }",
        "{ OrtellPathLvl: null, DayBeforeDate: 1099511627776 }"
    )]
    [InlineData("QuestInstanceInfoConverter", "{ SeasonId: 0 }", "{ SeasonId: 0, QuestType: 0, IsActive: false }")]
    [InlineData(
        "DialogInfoConverter",
        "{ rightPerson: { name: 'Pip' }, dialog: [{ textAlias: 'hi' }] }",
        "{ LeftPerson: null, RightPerson: { Image: null, Name: 'Pip' }, Dialog: [{ TextAlias: 'hi', IsLeftPersonSpeaking: false }] }"
    )]
    [InlineData("GetFandraPassInfiniteRewardResultConverter", "null", "{ Loot: null, Seed: 0 }")]
    [InlineData(
        "UsernameRestrictionsConverter",
        "{ ranges: [[1, 2], [3, 4, 5, 6]], exclude: ['_'] }",
        "{ Ranges: [[1, 2], [3, 4, 5, 6]], IgnoredSymbols: ['_'] }"
    )]
    public void What_is_left_out_or_of_another_kind_falls_back(string converter, string answer, string expected)
    {
        // The model is turned into JSON and compared property by property, for the names in the
        // expected text; other properties of the model may have any value. The name is part of
        // both strings, so a failure shows which property differs.
        var model = JObject.Parse(JsonConvert.SerializeObject(Convert(converter, answer)));
        foreach (var (name, value) in JObject.Parse(expected))
            Assert.Equal($"{name}: {value}", $"{name}: {model[name]}");
    }

    /// <summary>
    /// These have no sensible fallback, so the call has to throw. In the case of RewardsConvertor,
    /// '1' and '01' are two names for a script but the same whole number.
    /// </summary>
    [Theory]
    [InlineData("GradientConverter", "{ type: 0 }")]
    [InlineData("LabelWithPlaceholderConverter", "{ isAlias: true, value: 'a' }")]
    [InlineData("CurrencyArray", "{ gold: 1 }")]
    [InlineData("CurrencyMapConverter", "{ 1: 2.5 }")]
    [InlineData("RewardsConvertor", "{ 1: null, '01': null }")]
    [InlineData("Schedule", "{ Origin: 'soon', Period: 1 }")]
    public void An_answer_that_makes_no_sense_is_refused(string converter, string answer) =>
        Assert.Contains(
            "answer has the wrong shape",
            Assert.Throws<JSException>(() => Convert(converter, answer)).Message
        );

    /// <summary>
    /// Compares exact JSON text, so a changed order fails. It also pins how null differs by
    /// converter: ListJsConverter gives an empty list, CurrencyListJsConverter gives null. In the
    /// KeyValueMapConverter case A and B share the value 1, and the entry from 1 back to a name
    /// keeps the later one, B.
    /// </summary>
    [Fact]
    public void Collections_keep_the_order_of_the_scripts()
    {
        var number = CommonJsConverters.Int;
        (IJsConverter<object?> Converter, string Answer, string Expected)[] cases =
        [
            (new ListJsConverter<int>(number), "null", "[]"),
            (new StringArrayJsConverter(), "[1, 'a', true]", """["1","a","true"]"""),
            (new ToResultArrayConverter<int>(number), "[2, 1]", "[2,1]"),
            (new ToResultReadOnlyDictionaryConverter<int>(number), "{ b: 1, name: 2 }", """{"b":1,"name":2}"""),
            (new DictionaryToArrayJsConverter<string>((name, _) => name), "{ b: 1, a: 2 }", """["b","a"]"""),
            (new KeyValueMapConverter(), "{ A: 1, B: 1 }", """{"1":"B","A":1,"B":1}"""),
            (new DictionaryConverter<object>(new Names()), "{ b: 1, a: 2 }", "\"b a\""),
            (new CurrencyListJsConverter(), "null", "null"),
            (CommonJsConverters.Int2dArray, "[[1, 2], null, [3]]", "[[1,2],null,[3]]"),
        ];
        foreach (var (converter, answer, expected) in cases)
            Assert.Equal(expected, JsonConvert.SerializeObject(Convert(converter, answer)));
    }

    /// <summary>
    /// Looks up a public field by its exact name, so renaming a field of JsConverters breaks the
    /// test data at run time and not at compile time. The cast relies on variance, which works for
    /// converters whose result is a reference type.
    /// </summary>
    static object? Convert(string member, string answer) =>
        Convert((IJsConverter<object>)typeof(JsConverters).GetField(member)!.GetValue(new JsConverters())!, answer);

    static object? Convert(IJsConverter<object?> converter, string answer)
    {
        // The answer stands to the right of an assignment, so braces are read as an object and not
        // as a block. Any script expression will do, such as 2 ** 40.
        using var scripts = new Scripts($"var answer = {answer};");
        return scripts.Rules.GetValueByName("answer", converter);
    }

    sealed class Names : IJsMapConverter<object>
    {
        /// <summary>
        /// Joins the names in the order in which the map yields them, which makes that order
        /// visible in one string.
        /// </summary>
        public object Convert(JsDictionary jsMap) => string.Join(' ', jsMap.Select(entry => entry.Key));
    }
}
