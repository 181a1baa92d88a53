/*
 * Tests how scripts are run and called from .NET: passing values in and out, pooling of values,
 * errors, logging, caching and matching of enumerations. Most tests load short scripts into a
 * Scripts fixture, call them through its Rules or Inner executor, and look at the result and at
 * what the fixture collected in Errors or Lines. Values wrap engine objects and go back to a pool,
 * so the order of reading and disposing matters. Tests that take Engines run once for V8 and once
 * for JavaScriptCore.
 */
using JSBridge;
using JSBridge.Managed;
using JsTools;
using Kestro.Json;
using Pexa.Platform.Js;
using Pexa.Platform.Js.Converters;
using Pexa.Platform.Js.Utils;
using pexaDTO;

namespace Pexa.Meta.Tests;

public class ExecutorTests
{
    public static readonly TheoryData<EngineTag> Engines = [EngineTag.V8, EngineTag.JavaScriptCore];

    static readonly JsConverters Converters = new();
    /// <summary>
    /// Renders a value with the type of each part, so that null, undefined and text can be told
    /// apart in one string.
    /// </summary>
    static readonly JsConverter<string> Rendering = new(JsValue.LogJsValue);

    [Theory, MemberData(nameof(Engines))]
    public void A_loot_comes_back_from_a_script_as_it_went_in_and_no_value_stays_out_of_its_pool(EngineTag engine)
    {
        using var scripts = new Scripts(engine, null, "function echo(value) { return value; }");
        // Fills many kinds of content at once, so that a field lost on the way in or out breaks
        // the equality. The amount of 5,000,000,000 does not fit into 32 bits.
        var loot = new Loot
        {
            Currencies =
            {
                new Currency { Type = 1, Amount = 5_000_000_000 },
                new Currency { Type = 3, Amount = 7 },
            },
            Cards =
            {
                new HeroCard { HeroId = 2, Count = 4 },
            },
            Shards =
            {
                new HeroShard { HeroId = 9, Count = 5 },
            },
            Points =
            {
                new RoadmapPoints { Type = 2, Amount = 15 },
            },
            HeroesToUpgrade =
            {
                new LootHeroToUpgrade { HeroId = 1, Level = 2 },
            },
            Customizations =
            {
                new Customization { Type = 4, Ids = { 7, 9 } },
            },
            PrestigeTokenPoints = 30,
            AdObject = AdPlace.AdBattleReward,
        };

        // A value lost in one call could go unnoticed. Forty rounds of one call that succeeds and
        // one whose conversion throws let losses on either path add up before Errors is checked.
        for (var i = 0; i < 40; i++)
        {
            Assert.Equal(loot, scripts.Rules.CallFunction("echo", Converters.Loot, loot));
            Assert.Throws<JSException>(() => scripts.Rules.CallFunction("echo", Converters.Shop, new { Shop = 1 }));
        }
        Assert.Empty(scripts.Errors);
    }

    [Theory, MemberData(nameof(Engines))]
    public void A_value_is_used_up_by_reading_it(EngineTag engine)
    {
        using var scripts = new Scripts(engine, null, "var thing = { a: [1.5, 'é', true], b: null, c: undefined };");
        Assert.Equal(
            "Object [a: Array [Number 1.5, String é, Boolean True], b: Null, c: Undefined]",
            scripts.Rules.GetValueByName("thing", Rendering)
        );

        // This thing is fetched by hand and belongs to the test, unlike the one that
        // GetValueByName read and converted above.
        using var thing = scripts.Inner.Engine!.ValueByName("thing");
        var list = thing["a"];
        Assert.Equal("""[1.5,"é",true]""", list.ToString());
        list.Dispose();
        // The wrapper is back in the pool after ToString and Dispose. Touching it has to throw,
        // because the pool may hand the same object out again for another value.
        Assert.Equal("Value in pool", Assert.Throws<InvalidOperationException>(() => list.IsArray).Message);
    }

    [Fact]
    public void What_is_added_to_the_view_of_an_object_goes_before_its_properties_and_with_the_view()
    {
        using var scripts = new Scripts("var thing = { a: 1, b: [] };");
        var engine = scripts.Inner.Engine!;
        var added = engine.ValueFromJsonString("\"mine\"");
        using (var thing = engine.ValueByName("thing").AsDictionary())
        {
            // The name a is already a property of the object. Adding does not replace it: the
            // enumeration yields both, the added one first, while a lookup by name finds the added
            // one.
            thing.Add("a", added);
            // Reads without pooling, because the same values are looked up again below.
            Assert.Equal(
                ["a mine", "a 1", "b []"],
                thing.Select(entry => $"{entry.Key} {entry.Value.ToStringWithoutPooling()}")
            );
            // Count is 2 although the enumeration gave three entries, since a appears there twice.
            Assert.Equal((2, true, false), (thing.Count, thing["a"] == added, thing.TryGetValue("c", out _)));
            using var list = thing["b"].AsArray();
            Assert.Throws<NotSupportedException>(() => list.Add(added));
        }
        // The test does not dispose the added value itself. The view takes it over and returns it
        // to the pool when the view is disposed.
        Assert.True(added.IsInPool);
    }

    [Fact]
    public void Values_of_two_engines_are_never_equal()
    {
        // Both engines share one bridge, so the bridge cannot be what tells their values apart.
        var bridge = new ManagedJavaScriptCoreBridge();
        using JSCEngine one = new(bridge: bridge),
            other = new(bridge: bridge);
        using var number = one.ValueFromJsonString("1");
        using var text = one.ValueFromJsonString("\"1\"");
        using var stranger = other.ValueFromJsonString("1");
        // Within one engine the comparison is loose, as with == in a script: the number 1 equals
        // the text 1. The same number from the other engine does not.
        Assert.Equal((true, false), (number.Equals(text), number.Equals(stranger)));
    }

    [Fact]
    public void An_observer_sees_the_calls_of_its_own_executor()
    {
        using var scripts = new Scripts("function echo(value) { return value; }");
        // The second executor can call echo too, without loading the script again. The callback is
        // set on this one alone.
        using var other = scripts.Inner.CreateFromThis<SimpleJsExecutor>();
        var seen = new List<string>();
        other.SetCallbackAction((name, result, args) => seen.Add($"{name} {args!.Length} {result.IsString}"));

        scripts.Rules.CallFunction("echo", CommonJsConverters.String, "shoe");
        // The result is kept out of the pool so that it can still be read after the observer has
        // seen it.
        var kept = other.CallFunctionWithoutPooling("echo", new ConverterToJSValue(), null, ["hat"]);

        Assert.Equal("hat", kept.AsString());
        // One entry, for the call with hat: the name, one argument, and a text as the result. The
        // call with shoe went through the other executor and left no trace.
        Assert.Equal(["echo 1 True"], seen);
    }

    /// <summary>
    /// With NULLJS even text that is no script is accepted, and a call returns a value that reading
    /// does not use up, hence the same text twice. Viewed as a dictionary it finds no name, yet
    /// indexing it gives the very same object back, so chains of lookups do not fail.
    /// </summary>
    [Fact]
    public void Without_scripts_every_answer_is_the_one_empty_value()
    {
        using var rules = new JsExecutorFactory(
            new EnumDictionaryKeyContractResolver(),
            EngineTag.NULLJS
        ).CreateNewJsExecutor(null, 0, 0, 0);
        rules.ExecuteScript("this is no script");
        var value = rules.CallFunction("price", new ConverterToJSValue(), [1]);
        Assert.Equal(["nullvalue", "nullvalue", ""], [value.ToString(), value.ToString(), JsValue.LogJsValue(value)]);
        Assert.False(value.AsDictionary().TryGetValue("cost", out _));
        Assert.Same(value, value.AsDictionary()["cost"]);
        Assert.Null(((INativeJsEngine)rules.Engine!).SavedLastFuncName);
    }

    /// <summary>
    /// The words have to appear in the message of the error. The nested loop case checks that a
    /// script cannot catch its own time limit and carry on. The last three cases check that scripts
    /// reach neither .NET types nor modules.
    /// </summary>
    [Theory]
    [InlineData(EngineTag.V8, "throw new Error('sold out');", "sold out", "1.js:2")]
    [InlineData(EngineTag.JavaScriptCore, "throw new Error('sold out');", "sold out", "1.js:2")]
    [InlineData(EngineTag.V8, "for (;;) {}", "did not end")]
    [InlineData(EngineTag.V8, "for (;;) try { for (;;) {} } catch (error) {}", "did not end")]
    [InlineData(EngineTag.V8, "return price();", "recursion")]
    [InlineData(EngineTag.V8, "return 'free';", "wrong shape")]
    [InlineData(EngineTag.V8, "return System.IO.File.ReadAllText('x');", "System is not defined")]
    [InlineData(EngineTag.V8, "return importNamespace('System');", "importNamespace is not defined")]
    [InlineData(EngineTag.V8, "return require('fs');", "require is not defined")]
    public void A_rule_that_fails_is_named_and_the_others_go_on(EngineTag engine, string body, params string[] words)
    {
        // Scripts are numbered from zero, so price is in 1.js. Its body starts on the second line,
        // after the opening brace, which gives 1.js:2.
        using var scripts = new Scripts(
            engine,
            null,
            "function sum(a, b) {\n  return a + b;\n}",
            $"function price() {{\n{body}\n}}"
        );

        var error = Assert.Throws<JSException>(() => scripts.Rules.CallFunction("price", CommonJsConverters.IntArray));

        Assert.All([.. words, "price"], word => Assert.Contains(word, error.Message));
        // The failure must leave the engine usable: a function from another script still answers.
        Assert.Equal(5, scripts.Rules.CallFunction("sum", CommonJsConverters.Int, 2, 3));
    }

    [Theory]
    [InlineData("var b = 1;\nvar c = ;")]
    [InlineData("var b = 1;\nvar c = missing.price;")]
    public void A_script_that_does_not_load_is_named_with_its_line(string faulty)
    {
        // The first script spans several lines so that a line counted across all scripts would
        // come out wrong; the expected 2 counts within the faulty script. One case fails while
        // parsing, the other while running.
        var error = Assert.Throws<JsScriptExecutionException>(() => new Scripts("var a = 1;\n\n", faulty, "var d;"));
        Assert.Contains("1.js:2", error.Message);
    }

    [Theory, MemberData(nameof(Engines))]
    public void Scripts_write_their_collected_lines_as_one_entry(EngineTag engine)
    {
        // Three log calls and one flush give a single entry. It holds the text client, which
        // initCallBackAPI received as its argument, and none of the numbers.
        using var scripts = new Scripts(
            engine,
            null,
            "function initCallBackAPI(who) { clientLog(who, 2); clientLog(3); clientLog(); clientFlush(); }"
        );
        new JsLoggerBridge(scripts.Inner).Initialize();
        Assert.Equal(["JS CLIENT LOG OUTPUT : \n\nclient\n"], scripts.Lines);
    }

    [Fact]
    public void Equal_arguments_have_one_hash_and_their_order_counts()
    {
        // The two arrays are separate objects, so the hash has to come from their contents. The
        // order counts inside an array as well as among the arguments.
        Assert.Equal(Hash("a", new[] { 1, 2 }), Hash("a", new[] { 1, 2 }));
        Assert.NotEqual(Hash("a", new[] { 1, 2 }), Hash("a", new[] { 2, 1 }));
        Assert.NotEqual(Hash("a", "b"), Hash("b", "a"));

        static int Hash(params object?[] args) => JsCacheUtils.CalculateArrayArgHash(1, args);
    }

    [Fact]
    public void A_call_is_answered_from_memory_only_for_equal_arguments_and_only_for_a_while()
    {
        var clock = new Clock();
        var cache = new JsCache(new JsDefaultCachingPolicy(["fresh"]), null, clock);
        // Both names share one function and one counter. A repeated number therefore means an
        // answer from memory, and a new number means that the script ran.
        using var scripts = new Scripts(EngineTag.V8, cache, "var calls = 0; var kept = () => ++calls, fresh = kept;");
        int Call(string name, object argument) => scripts.Rules.CallFunction(name, CommonJsConverters.Int, argument);

        Assert.Equal(
            [1, 1, 2],
            [
                Call("kept", new JsList<int> { 1, 2 }),
                Call("kept", new JsList<int> { 1, 2 }),
                Call("kept", new JsList<int> { 2, 1 }),
            ]
        );
        // The policy was given the name fresh, so its calls run again even with equal arguments.
        Assert.Equal([3, 4], [Call("fresh", 0), Call("fresh", 0)]);

        // Only the last eight are hashed.
        int[] Starting(int first) => [first, 1, 2, 3, 4, 5, 6, 7, 8];
        // The two arrays differ in their first element, which is outside the hashed eight, so
        // their hashes collide. The result 6 shows that the arguments are compared as well, and
        // the second 5 that the colliding entry did not push out the first.
        Assert.Equal([5, 6, 5], [Call("kept", Starting(0)), Call("kept", Starting(9)), Call("kept", Starting(0))]);

        // After an hour the array that gave 5 is computed anew and gives 8. The count of 2 shows
        // that the entries from before are gone and just these two calls are held.
        clock.Now += TimeSpan.FromHours(1);
        Assert.Equal([7, 8], [Call("kept", "new"), Call("kept", Starting(0))]);
        Assert.Contains("JSCacheArgsObjectsCount: 2;", cache.GetDebugData());
    }

    [Fact]
    public void Enumerations_of_the_scripts_are_matched_by_name()
    {
        using var scripts = new Scripts("var Days = { Friday: 1, Someday: 2 };");
        var enums = new JsEnumsCompliancer(scripts.Inner);

        // The script's 1 is called Friday, and the name decides: DayOfWeek.Friday is 5 in .NET.
        // Someday has no counterpart, so 2 gives the default, Sunday.
        Assert.Equal(DayOfWeek.Friday, enums.GetEnumerator<DayOfWeek>("Days", 1));
        Assert.Equal(default, enums.GetEnumerator<DayOfWeek>("Days", 2));
        Assert.Throws<NullReferenceException>(() => enums.GetEnumerator<DayOfWeek>("Days", "Monday"));
    }

    /// <summary>
    /// Stands still at the Unix epoch until a test moves it, so expiry does not depend on how fast
    /// the test runs.
    /// </summary>
    sealed class Clock : TimeProvider
    {
        public DateTimeOffset Now = DateTimeOffset.UnixEpoch;

        public override DateTimeOffset GetUtcNow() => Now;
    }
}
