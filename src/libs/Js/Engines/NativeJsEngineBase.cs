using System.Globalization;
using System.Text;
using JsTools;
using Kestro.Json;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace JSBridge;

/// <summary>One global scope of scripts. For one thread only.</summary>
public interface IJsEngine : IDisposable
{
    bool Execute(string source);
    JsValue ValueByName(string name);

    /// <summary>Gives the scripts a global function.</summary>
    /// <param name="value">Takes <see cref="JsValue"/>s, which are its own; one for which the script passes nothing is
    /// null. May return JSON.</param>
    void SetValue(string name, Delegate value);

    /// <param name="thisObject">The global object whose function it is; null for a global function.</param>
    /// <param name="args">They travel as JSON.</param>
    JsValue CallFunction(string functionName, string? thisObject, object?[]? args);
    JsValue ValueFromJsonString(string json);

    /// <summary>Now is a good moment to collect garbage.</summary>
    void MaybeGC();
}

public interface INativeJsEngine : IJsEngine, IJsCallRecorder
{
    /// <summary>For writing arguments; those added first are asked first.</summary>
    void AddConverter(JsonConverter converter);
    void AddConverters(IEnumerable<JsonConverter> converters);
}

/// <summary>What all engines share: the writing of arguments, and the memory of the last call.</summary>
public abstract class NativeJsEngineBase(IContractResolver? contractResolver) : INativeJsEngine
{
    readonly StringBuilder _text = new();
    readonly JsonSerializer _serializer = new()
    {
        ContractResolver = contractResolver ?? new EnumDictionaryKeyContractResolver(),
        Converters = { new JsonCacheableConverter() },
    };

    public event Action? OnJsCallFunctionWithArgs;

    public string? SavedLastFuncName { get; private set; }
    public string? SavedLastFuncArgs { get; private set; }

    public void AddConverter(JsonConverter converter) => _serializer.Converters.Add(converter);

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

    /// <summary>Arguments that the callable has no parameter for are disposed.</summary>
    protected static object? Invoke(Delegate callable, IReadOnlyList<JsValue> arguments)
    {
        var taken = new object?[callable.Method.GetParameters().Length];
        for (var i = 0; i < arguments.Count; i++)
            if (i < taken.Length)
                taken[i] = arguments[i];
            else
                arguments[i].Dispose();
        return callable.DynamicInvoke(taken);
    }
}
