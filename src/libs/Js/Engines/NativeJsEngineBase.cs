using System.Globalization;
using System.Text;
using JsTools;
using Kestro.Json;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace JSBridge;

/// <summary>One global scope of scripts. It can be used on one thread only.</summary>
public interface IJsEngine : IDisposable
{
    bool Execute(string source);
    JsValue ValueByName(string name);

    /// <summary>Adds a global function for scripts.</summary>
    /// <param name="value">Delegate whose parameters are <see cref="JsValue"/>s, which it must dispose. Parameters
    /// without an argument are null. It may return JSON.</param>
    void SetValue(string name, Delegate value);

    /// <param name="thisObject">Global object that has the function, or null for a global function.</param>
    /// <param name="args">Arguments, which are passed as JSON.</param>
    JsValue CallFunction(string functionName, string? thisObject, object?[]? args);
    JsValue ValueFromJsonString(string json);

    /// <summary>Tells the engine that this is a good moment to collect garbage.</summary>
    void MaybeGC();
}

public interface INativeJsEngine : IJsEngine, IJsCallRecorder
{
    /// <summary>Adds a converter for writing arguments. Converters that were added first are tried first.</summary>
    void AddConverter(JsonConverter converter);
    void AddConverters(IEnumerable<JsonConverter> converters);
}

/// <summary>Common part of all engines: it writes the arguments and records the last call.</summary>
public abstract class NativeJsEngineBase : INativeJsEngine
{
    readonly StringBuilder _text = new();
    readonly ArgumentConverters _converters = new(new JsonCacheableConverter(), new IntArrayWriter());
    readonly JsonSerializer _serializer;

    protected NativeJsEngineBase(IContractResolver? contractResolver) =>
        _serializer = new JsonSerializer
        {
            ContractResolver = contractResolver ?? new EnumDictionaryKeyContractResolver(),
            Converters = { _converters },
        };

    public event Action? OnJsCallFunctionWithArgs;

    public string? SavedLastFuncName { get; private set; }
    public string? SavedLastFuncArgs { get; private set; }

    public void AddConverter(JsonConverter converter) => _converters.Add(converter);

    public void AddConverters(IEnumerable<JsonConverter> converters)
    {
        foreach (var converter in converters)
            AddConverter(converter);
    }

    public abstract bool Execute(string source);
    public abstract JsValue ValueByName(string name);
    public abstract void SetValue(string name, Delegate value);
    public abstract JsValue CallFunction(string functionName, string? thisObject, object?[]? args);
    public abstract JsValue ValueFromJsonString(string json);

    public virtual void MaybeGC() { }

    public abstract void Dispose();

    /// <returns>The arguments as a JSON array.</returns>
    protected string SaveJsFunctionCallData(string functionName, object?[]? args)
    {
        SavedLastFuncName = functionName;
        _serializer.Serialize(new StringWriter(_text.Clear(), CultureInfo.InvariantCulture), args ?? []);
        var json = SavedLastFuncArgs = _text.ToString();
        OnJsCallFunctionWithArgs?.Invoke();
        return json;
    }

    protected string AboutLastCall(string message) =>
        $"Func:{SavedLastFuncName}; Args:{SavedLastFuncArgs}; Msg: {message}";

    /// <summary>Calls a delegate. Arguments for which it has no parameter are disposed.</summary>
    protected static object? Invoke(Delegate callable, IReadOnlyList<JsValue> arguments)
    {
        var parameters = new object?[callable.Method.GetParameters().Length];
        for (var i = 0; i < arguments.Count; i++)
            if (i < parameters.Length)
                parameters[i] = arguments[i];
            else
                arguments[i].Dispose();
        return callable.DynamicInvoke(parameters);
    }
}
