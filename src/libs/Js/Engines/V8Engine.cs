/*
 * Runs scripts through a bridge that names each script value by a numeric handle, and wraps these
 * handles in pooled V8JsValue objects. Calls go out through the bridge, and the bridge comes back
 * through OnLog with messages and through OnCalled for functions registered with SetValue. A
 * handle of 0 from a call or lookup means failure and becomes a JSException. Handles of values
 * that were never disposed wait in Abandoned until MaybeGC releases them.
 */
using System.Collections.Concurrent;
using System.Text;
using Engine.Hosting;
using JSBridge.Managed;
using Newtonsoft.Json.Serialization;

namespace JSBridge.V8;

/// <summary>The default engine. Each instance has its own bridge and pools, so several sessions can run in one
/// program.</summary>
public sealed class V8Engine : NativeJsEngineBase
{
    /// <summary>
    /// Counts UTF-8 bytes, not characters: a text of two-byte characters fills the buffer after
    /// 15360 of them.
    /// </summary>
    public const int MaxStringLength = 30720;

    readonly ValuePools _pools;
    readonly Dictionary<string, Delegate> _callbacks = [];
    /// <summary>
    /// Shared by all reads of text, so each read overwrites the one before.
    /// </summary>
    readonly byte[] _stringBuffer = new byte[MaxStringLength];

    public V8Engine(
        int listPoolSize = 8,
        int dictionaryPoolSize = 7,
        int jsValuePoolSize = 31,
        IContractResolver? contractResolver = null,
        IV8Bridge? bridge = null
    )
        : base(contractResolver)
    {
        // The bridge must be set before the pools create values, because each V8JsValue copies it
        // from the engine on construction.
        Bridge = bridge ?? new ManagedV8Bridge();
        _pools = new(listPoolSize, dictionaryPoolSize, jsValuePoolSize, pools => new V8JsValue(this, pools));
        Bridge.SetLogCallback(OnLog);
        Bridge.SetNativeCallback(OnCalled);
        Bridge.InitializeIsolate();
    }

    internal IV8Bridge Bridge { get; }

    /// <summary>Handles of values that were not disposed. Finalisers add them here because the bridge can be used on
    /// one thread only.</summary>
    internal ConcurrentQueue<ulong> Abandoned { get; } = new();

    public override bool Execute(string source) => Bridge.ExecuteScript(source);

    public override JsValue CallFunction(string functionName, string? thisObject, object?[]? args)
    {
        // The arguments are evaluated first, so the call data is saved before the script runs and
        // can log or fail.
        var handle = Bridge.CallFunction(functionName, thisObject, SaveJsFunctionCallData(functionName, args));
        return handle != 0 ? _pools.Wrap(handle) : throw new JSException($"Error in function {functionName}");
    }

    public override JsValue ValueByName(string name) =>
        Bridge.GetValueByName(name) is not 0 and var handle
            ? _pools.Wrap(handle)
            : throw new JSException($"Cant get {name}");

    public override JsValue ValueFromJsonString(string json) =>
        Bridge.GetValueFromJson(json) is not 0 and var handle
            ? _pools.Wrap(handle)
            : throw new JSException($"Cant get value from json {json}");

    /// <summary>Adds a global function. The delegate receives only the first argument, and its result is not returned
    /// to the script.</summary>
    public override void SetValue(string name, Delegate value)
    {
        Bridge.SetManagedDelegateProperty(name);
        // Setting the same name again replaces the delegate, because OnCalled finds it by name at
        // the time of the call.
        _callbacks[name] = value;
    }

    public override void MaybeGC()
    {
        // Call this on the engine's thread. Handles that finalisers add during the loop are
        // released too.
        while (Abandoned.TryDequeue(out var handle))
            Bridge.DisposeJsValue(handle);
    }

    public override void Dispose()
    {
        Bridge.DisposeIsolate();
        _callbacks.Clear();
    }

    internal string ReadString(ulong handle) => Decode(Bridge.JSValueAsString(handle, _stringBuffer));

    internal string ReadJson(ulong handle) => Decode(Bridge.JSValueToJson(handle, _stringBuffer));

    /// <summary>
    /// The length is the byte count reported by the bridge. The result is a new string, so the
    /// buffer can be reused at once.
    /// </summary>
    string Decode(int length) => Encoding.UTF8.GetString(_stringBuffer, 0, length);

    void OnCalled(string name, ulong count, ulong first)
    {
        // Names without a delegate are ignored. With a count of 0 there is no handle to wrap, so
        // the delegate gets an empty array.
        if (_callbacks.TryGetValue(name, out var callable))
            Invoke(callable, count == 0 ? [] : [_pools.Wrap(first)]);
    }

    void OnLog(LogType type, string text)
    {
        if (text.Length == 0)
            return;
        var line = $"[V8 JS] {AboutLastCall(text)}";
        switch (type)
        {
            case LogType.Log:
                Log.Info(line);
                break;
            case LogType.Warning:
                Log.Warning(line);
                break;
            case LogType.Error:
                Log.Error(line);
                break;
            case LogType.Exception:
                // The exception leaves through the bridge that made the callback, and nothing is
                // logged here.
                throw new JSException(line);
        }
    }
}
