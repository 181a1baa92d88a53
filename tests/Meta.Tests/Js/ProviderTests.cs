/*
 * Checks the providers that fetch constants and call functions of a script by name, and the
 * deserializers that fill a class from a script value. The tests share the text of one script, but
 * xUnit makes a new instance for each test, so each has its own engine.
 */
using JSBridge;
using JsTools;
using Pexa.Platform.Js.Converters;

namespace Pexa.Meta.Tests;

public sealed class ProviderTests : IDisposable
{
    readonly Scripts _scripts = new(
        """
        var none = null, empty = [], text = '{"a":1}', number = 5, hero = { id: 3, level: 9 };
        var maths = { base: 10, plus: function (n) { return this.base + n; } };
        function add(a, b) { return a + b; }
        """
    );

    BaseJsExecutor Executor => _scripts.Inner;

    public void Dispose() => _scripts.Dispose();

    [Fact]
    public void Functions_are_called_with_their_arguments_and_on_their_object()
    {
        Assert.Equal(5, new IntFunctionProvider(CommonJsConverters.Int, Executor).Get("add", [2, 3]));
        // The function reads this.base, so the result 10 + 2 = 12 proves that it was called on
        // maths and not on its own.
        Assert.Equal(12, new ObjFunctionProvider<int>(CommonJsConverters.Int, Executor).Get("plus", "maths", [2]));
    }

    [Fact]
    public void A_list_that_the_converter_does_not_find_is_not_an_empty_one()
    {
        // The converter gives null for anything but an array. The provider has to pass that null
        // on, so that callers can tell a missing list from an empty one.
        var lists = new ListConstantProvider<int>(
            Executor,
            new JsConverter<int[]?>(value => value.IsArray ? new IntArrayJsConverter().Convert(value) : null)
        );
        Assert.Null(lists.Get("none"));
        Assert.Empty(lists.Get("empty")!);
    }

    [Fact]
    public void A_text_is_parsed_only_when_it_holds_an_object()
    {
        var objects = new JsonConstantProvider(Executor);
        Assert.Equal(1, (int?)objects.Get("text")["a"]);
        // The value 5 is no text holding an object, so it is refused and not wrapped.
        Assert.ThrowsAny<Exception>(() => objects.Get("number"));
    }

    [Fact]
    public void A_derived_class_is_filled_after_its_base_and_from_the_same_value()
    {
        // Both readers take their part from one script value. The base reader goes first, hence id
        // before level, and reading must leave nothing in Errors.
        var hero = new ConstantProvider<Hero>(new HeroReader(), Executor).Get("hero");
        Assert.Equal(["id 3", "level 9"], hero.Read);
        Assert.Empty(_scripts.Errors);
    }

    class Thing
    {
        public List<string> Read { get; } = [];
    }

    sealed class Hero : Thing;

    sealed class ThingReader : JsDeserializer<Thing>
    {
        public override void Initialize(Thing input, JsValue value) =>
            input.Read.Add($"id {CommonJsConverters.Int.Convert(value["id"])}");
    }

    sealed class HeroReader() : JsDeserializer<Hero, Thing>(new ThingReader())
    {
        protected override void InitializeThis(Hero input, JsValue value) =>
            input.Read.Add($"level {CommonJsConverters.Int.Convert(value["level"])}");
    }
}
