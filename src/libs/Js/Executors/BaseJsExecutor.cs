using System.Collections.Concurrent;
using Engine.Hosting;
using JSBridge;
using Kestro.Utils;

namespace JsTools;

public sealed class JsScriptExecutionException(string? message = null, Exception? inner = null)
    : Exception(message, inner);

public sealed class JsScriptNullOrEmptyException(string? message = null, Exception? inner = null)
    : Exception(message, inner);

public sealed class JsMagicException(string? message = null, Exception? inner = null) : Exception(message, inner);

/// <summary>Owns a script engine and converts the results of its scripts to typed values. It can be used only on the
/// thread that created it.</summary>
public abstract class BaseJsExecutor : IDisposable
{
    /// <summary>Engines whose executors were disposed on another thread. The next executor disposes them.</summary>
    static readonly ConcurrentQueue<IJsEngine> JsEnginesToDispose = new();

    readonly int _threadId = Environment.CurrentManagedThreadId;
    EngineTag _engineTag;
    Action<string, JsValue, object?[]?>? _callFunctionCallback;

    protected BaseJsExecutor() { }

    protected BaseJsExecutor(
        EngineTag engineTag,
        IJsEngineFactory engineFactory,
        int jsValuePoolSize,
        int jsListPoolSize,
        int jsDictionaryPoolSize
    ) =>
        SetEngine(
            engineFactory.CreateJsEngine(engineTag, jsValuePoolSize, jsListPoolSize, jsDictionaryPoolSize),
            engineTag
        );

    ~BaseJsExecutor() => Dispose(false);

    /// <summary>The engine; null before <see cref="SetEngine"/> and after the executor was disposed.</summary>
    public IJsEngine? Engine { get; private set; }

    IJsEngine LiveEngine => Engine ?? throw new ObjectDisposedException(GetType().Name, "The executor has no engine.");
    bool IsOnOwnThread => Environment.CurrentManagedThreadId == _threadId;

    /// <summary>Sets a callback that is called after each call of the engine, with the function's name, the result
    /// before conversion, and the arguments.</summary>
    public void SetCallbackAction(Action<string, JsValue, object?[]?>? callback) => _callFunctionCallback = callback;

    public void SetEngine(IJsEngine engine, EngineTag engineTag)
    {
        _engineTag = engineTag;
        ClearBrokenJSEngines();
        if (Engine != null)
            Log.Error("JSEngine trying to override exist Engine!");
        Engine = engine;
    }

    /// <summary>Creates another executor that uses the same engine. The engine is disposed with the first of the two
    /// executors.</summary>
    public T CreateFromThis<T>()
        where T : BaseJsExecutor, new()
    {
        var executor = new T();
        executor.SetEngine(LiveEngine, _engineTag);
        return executor;
    }

    public T CallFunction<T>(string functionName, IJsConverter<T> converter, object?[]? args) =>
        CallFunction(functionName, converter, null, args);

    public T CallFunction<T>(string functionName, IJsConverter<T> converter, string? thisObject, object?[]? args) =>
        CallFunction(functionName, converter, thisObject, args, dispose: true);

    /// <summary>Calls a function without releasing its result, for converters whose result refers to the script's
    /// value.</summary>
    public T CallFunctionWithoutPooling<T>(
        string functionName,
        IJsConverter<T> converter,
        string? thisObject,
        object?[]? args
    ) => CallFunction(functionName, converter, thisObject, args, dispose: false);

    public T GetValueByName<T>(string name, IJsConverter<T> converter) =>
        ConvertJsValue(name, converter, LiveEngine.ValueByName(name), dispose: true);

    public void ExecuteScript(string? script)
    {
        bool succeeded;
        try
        {
            succeeded = string.IsNullOrEmpty(script)
                ? throw new JsScriptNullOrEmptyException()
                : LiveEngine.Execute(script);
        }
        catch (Exception error)
        {
            throw new JsScriptExecutionException("Execution failed", error);
        }
        if (!succeeded)
            throw new JsScriptExecutionException();
    }

    public void TryJsGC() => Engine?.MaybeGC();

    /// <inheritdoc cref="IJsEngine.SetValue"/>
    public void SetValue(string name, Delegate value) => LiveEngine.SetValue(name, value);

    public void ClearBrokenJSEngines()
    {
        if (!IsOnOwnThread)
        {
            Log.Error("JSEngine calling clear() not in main thread!");
            return;
        }
        while (JsEnginesToDispose.TryDequeue(out var engine))
            engine.Dispose();
    }

    public void Dispose()
    {
        Dispose(true);
        GC.SuppressFinalize(this);
    }

    protected virtual void Dispose(bool disposing)
    {
        if (Engine is not { } engine)
            return;
        Engine = null;
        if (IsOnOwnThread)
        {
            LogExtensions.CLogBlue($"{_engineTag} disposing");
            engine.Dispose();
        }
        else
            JsEnginesToDispose.Enqueue(engine);
    }

    protected abstract T CallFunction<T>(
        string functionName,
        IJsConverter<T> converter,
        string? thisObject,
        object?[]? args,
        bool dispose
    );

    protected T CallEngine<T>(
        string functionName,
        IJsConverter<T> converter,
        string? thisObject,
        object?[]? args,
        bool dispose
    )
    {
        var raw = LiveEngine.CallFunction(functionName, thisObject, args);
        _callFunctionCallback?.Invoke(functionName, raw, args);
        return ConvertJsValue(functionName, converter, raw, dispose);
    }

    /// <summary>Converts a value. The converter does not know which function or constant the value came from, so the
    /// name is added to errors here.</summary>
    static T ConvertJsValue<T>(string name, IJsConverter<T> converter, JsValue raw, bool dispose)
    {
        raw.Protect();
        try
        {
            return converter.Convert(raw);
        }
        catch (Exception error)
        {
            dispose = true;
            throw new JSException($"The scripts' {name} has the wrong shape: {error.Message}", error);
        }
        finally
        {
            raw.Unprotect();
            if (dispose)
                raw.Dispose();
        }
    }
}
