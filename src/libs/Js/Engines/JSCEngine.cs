/*
 * Runs scripts in one JavaScriptCore context through a bridge that deals in raw references. The
 * constructor creates a context group and then a context inside it, and Dispose releases them in
 * the reverse order. References that come back are wrapped as pooled values, while call arguments
 * and callback results travel as JSON text. Script calls, registrations and protection changes ask
 * IsAlive first, so after disposal they no longer reach the bridge.
 */
using Engine.Hosting;
using JSBridge.Managed;
using Kestro.Utils;
using Newtonsoft.Json.Serialization;

namespace JSBridge;

/// <summary>An alternative engine. Its values live as long as they are protected, and its functions accept any number
/// of arguments and may return a result. After it was disposed it logs a warning for each call and returns empty
/// results.</summary>
public sealed class JSCEngine : NativeJsEngineBase
{
    readonly ValuePools _pools;
    readonly nint _group;
    readonly HashSet<string> _functions = [];
    bool _disposed;

    public JSCEngine(
        int jsListPoolSize = 8,
        int jsDictionaryPoolSize = 7,
        int jsValuePoolSize = 31,
        IContractResolver? contractResolver = null,
        IJavaScriptCoreBridge? bridge = null
    )
        : base(contractResolver)
    {
        // Must be set before the pools create a value, because each JSCJsValue copies the bridge
        // from its engine when it is constructed.
        Bridge = bridge ?? new ManagedJavaScriptCoreBridge();
        _pools = new(jsListPoolSize, jsDictionaryPoolSize, jsValuePoolSize, pools => new JSCJsValue(this, pools));
        LogExtensions.CLogBlue("JSCEngine.ctor");
        _group = Bridge.JSContextGroupCreate();
        // AboutLastCall reports the last CallFunction, so an error raised during Execute carries
        // the name and arguments of an earlier call, if there was one.
        Bridge.setOnJsExceptionCallback(message =>
            throw new JSException($"[JSC Native exception] {AboutLastCall(message)}")
        );
        CurrentContext = Bridge.JSGlobalContextCreateInGroup(_group);
    }

    public nint CurrentContext { get; private set; }

    internal IJavaScriptCoreBridge Bridge { get; }

    public override bool Execute(string source) => IsAlive() && Bridge.executeScript(CurrentContext, source);

    public override JsValue ValueByName(string name) =>
        IsAlive() ? Wrap(Bridge.objectForKeyedSubscript(CurrentContext, name)) : NullJsValue.nullValue;

    public override JsValue CallFunction(string functionName, string? thisObject, object?[]? args) =>
        IsAlive()
            ? Wrap(
                Bridge.callFunction(
                    CurrentContext,
                    functionName,
                    thisObject,
                    SaveJsFunctionCallData(functionName, args)
                )
            )
            : NullJsValue.nullValue;

    public override JsValue ValueFromJsonString(string json) =>
        IsAlive() ? Wrap(Bridge.JSValueMakeFromJSONUTF8CString(CurrentContext, json)) : NullJsValue.nullValue;

    public override void SetValue(string name, Delegate value)
    {
        if (!IsAlive())
            return;
        // A name stays taken for the life of the engine, as nothing removes it from the set.
        if (!_functions.Add(name))
            throw new ArgumentException($"The scripts have a function '{name}' already.", nameof(name));
        Bridge.setFunctionCallback(
            CurrentContext,
            name,
            (_, _, _, count, arguments) => InvokeCallback(value, count, arguments)
        );
    }

    public void Protect(nint valueRef)
    {
        if (IsAlive())
            Bridge.JSValueProtect(CurrentContext, valueRef);
    }

    public void Unprotect(nint valueRef)
    {
        if (IsAlive())
            Bridge.JSValueUnprotect(CurrentContext, valueRef);
    }

    public override void Dispose()
    {
        if (_disposed)
            return;
        // Set before the release, so that values disposed later skip their native unprotect and
        // only log a warning.
        _disposed = true;
        LogExtensions.CLogBlue("JSCEngine.Dispose");
        Bridge.JSGlobalContextRelease(CurrentContext);
        Bridge.JSContextGroupRelease(_group);
        CurrentContext = 0;
    }

    internal JsValue Wrap(nint valueRef) => _pools.Wrap((ulong)valueRef);

    /// <summary>
    /// Invoke fits the arguments to the delegate: with two parameters, a single argument leaves the
    /// second null, and a third argument is disposed. A null result, also that of a void delegate,
    /// becomes undefined; any other result must be a string of JSON, or the cast throws.
    /// </summary>
    nint InvokeCallback(Delegate callable, int count, nint arguments)
    {
        var values = new JsValue[count];
        for (var i = 0; i < count; i++)
            values[i] = Wrap(Bridge.JSValueRefCArrayGetValueAtIndex(arguments, i));
        return Invoke(callable, values) is { } json
            ? Bridge.JSValueMakeFromJSONUTF8CString(CurrentContext, (string)json)
            : Bridge.JSValueMakeUndefined(CurrentContext);
    }

    bool IsAlive()
    {
        if (_disposed)
            Log.Warning("JS Engine is disposed!");
        return !_disposed;
    }
}
