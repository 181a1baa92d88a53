/*
 * Tests the two managed bridges at the level of raw handles, below the executors. Both run the
 * same Rules script. The V8 bridge reports through callbacks and copies text into a buffer of the
 * caller, and its handles are given back with DisposeJsValue. The JavaScriptCore bridge works with
 * contexts in a group, where a value that must outlast the next script is protected and later
 * unprotected.
 */
using System.Text;
using JSBridge.Managed;
using JSBridge.V8;

namespace Pexa.Meta.Tests;

public class ScriptBridgeTests
{
    /// <summary>
    /// The function price needs Shop as its this, for the tax. The function talks needs a console
    /// and a function named tell, which each test supplies in its own way.
    /// </summary>
    const string Rules = """
        var Shop = { tax: 2, price(offer, count) { return { b: [offer.cost * count + this.tax, 'é'], 10: null, 2: true }; } };
        function broken() { throw new Error('no such offer'); }
        function endless() { return endless() + 1; }
        function talks() { console.warn('careful', 1); return tell('hello', 2); }
        """;

    [Fact]
    public void Handles_give_a_result_piece_by_piece_until_they_are_given_back()
    {
        var bridge = new ManagedV8Bridge();
        var buffer = new byte[64];
        var heard = new List<string>();
        // Script errors arrive here as log entries. Throwing from the callback carries them out of
        // the bridge call, which is what the assertions on FormatException rely on.
        bridge.SetLogCallback(
            (type, text) => heard.Add(type == LogType.Exception ? throw new FormatException(text) : $"{type} {text}")
        );
        bridge.SetNativeCallback((name, count, first) => heard.Add($"{name} {count} {Json(first)}"));
        bridge.InitializeIsolate();
        Assert.True(bridge.ExecuteScript(Rules) && bridge.SetManagedDelegateProperty("tell"));

        // The first element of b is 5 * 3 + 2 = 17, with the tax taken from Shop.
        var result = bridge.CallFunction("price", "Shop", """[{ "cost": 5 }, 3]""");
        // Whole-number names come first in ascending order, so 2 and 10 precede b, although the
        // script writes them the other way round.
        Assert.Equal("""["2","10","b"]""", Json(bridge.JSValueGetPropertyNames(result)));
        var list = bridge.JSValueGetProperty(result, "b");
        Assert.Equal(
            (2, 17.0),
            (bridge.JSValueGetArrayLength(list), bridge.JSValueAsNumber(bridge.JSValueGetArrayElement(list, 0)))
        );
        // The result is the length in UTF-8 bytes, not in characters: é takes two.
        Assert.Equal(2, bridge.JSValueAsString(bridge.JSValueGetElement(list, 1), buffer));
        Assert.True(
            bridge.JSValueIsUndefined(bridge.JSValueGetProperty(result, "missing"))
                && bridge.JSValueIsNull(bridge.JSValueGetElement(result, 10))
        );
        // A handle that was given back is refused from then on.
        bridge.DisposeJsValue(list);
        Assert.Throws<ArgumentException>(() => bridge.JSValueIsArray(list));

        foreach (
            var (function, told) in new[]
            {
                ("broken", "no such offer"),
                ("endless", "recursion"),
                ("absent", "absent is not a function"),
            }
        )
            Assert.Contains(
                told,
                Assert.Throws<FormatException>(() => bridge.CallFunction(function, null, "[]")).Message
            );
        Assert.Throws<FormatException>(() => bridge.ExecuteScript("var = ;"));
        Assert.Throws<FormatException>(() => bridge.GetValueFromJson("{"));
        bridge.CallFunction("talks", null, "[]");
        Assert.Equal(["Warning careful 1", "tell 2 \"hello\""], heard);

        // The buffer is shared and overwritten by the next read, so the text is decoded at once,
        // and just the bytes that were written.
        string Json(ulong value) => Encoding.UTF8.GetString(buffer, 0, bridge.JSValueToJson(value, buffer));
    }

    [Fact]
    public void Scopes_keep_apart_and_hold_nothing_once_their_values_are_let_go()
    {
        var bridge = new ManagedJavaScriptCoreBridge();
        var group = bridge.JSContextGroupCreate();
        var ctx = bridge.JSGlobalContextCreateInGroup(group);
        var other = bridge.JSGlobalContextCreateInGroup(group);
        bridge.setOnJsExceptionCallback(message => throw new FormatException(message));
        // The script calls console.warn, so this context gets a console that does nothing.
        bridge.executeScript(ctx, Rules + "var console = { warn() {} };");
        bridge.setFunctionCallback(
            ctx,
            "tell",
            (context, function, _, count, arguments) =>
            {
                // Puts the function's own name before the arguments and reads them in order, which
                // gives tell hello 2. That text becomes the property name of the returned object,
                // so the test can read it back from the result.
                var texts = Enumerable
                    .Range(0, count)
                    .Select(i => bridge.JSValueRefCArrayGetValueAtIndex(arguments, i))
                    .Prepend(bridge.JSObjectPropertyByName(context, function, "name"))
                    .Select(UseUp);
                return bridge.JSValueMakeFromJSONUTF8CString(context, $$"""{ "{{string.Join(' ', texts)}}": 1 }""");
            }
        );
        // The other context is in the same group but never ran the script, so it does not know
        // talks.
        Assert.Throws<FormatException>(() => bridge.callFunction(other, "talks", null, "[]"));

        var result = bridge.callFunction(ctx, "talks", null, "[]");
        // Protection keeps the result alive across the next script run, which would otherwise be
        // free to let it go.
        bridge.JSValueProtect(ctx, result);
        bridge.executeScript(ctx, "");
        var names = bridge.JSObjectCopyPropertyNames(ctx, bridge.valueAsObject(ctx, result));
        Assert.Equal(
            "tell hello 2",
            bridge.JSStringGetUTF8CStringCopy(ctx, bridge.JSPropertyNameArrayGetNameAtIndex(names, 0))
        );
        bridge.JSPropertyNameArrayRelease(names);
        bridge.JSValueUnprotect(ctx, result);
        bridge.executeScript(ctx, "");
        // The result is unprotected and another script has run, so its share is gone from the
        // count. Releasing the group then brings the count to 0, without releasing the contexts
        // one by one.
        Assert.Equal(3, bridge.Held);
        Assert.True(
            bridge.JSValueIsEqual(
                ctx,
                bridge.JSValueMakeFromJSONUTF8CString(ctx, "\"1\""),
                bridge.JSValueMakeFromJSONUTF8CString(ctx, "1")
            )
        );
        bridge.JSContextGroupRelease(group);
        Assert.Equal(0, bridge.Held);

        string UseUp(nint value)
        {
            var text = bridge.valueAsString(ctx, value);
            bridge.JSValueUnprotect(ctx, value);
            return text;
        }
    }
}
