using System.Text.RegularExpressions;
using JSBridge;
using JsTools;
using Quorl;

namespace Pexa.Platform.Js;

/// <summary>The game's only access to its rule scripts. Results may be shared with other callers, so clone them before
/// you change them.</summary>
public interface IJsExecutor : IDisposable, ILateTickable
{
    T CallFunction<T>(string functionName, IJsConverter<T> converter, params object?[] args);

    /// <param name="cacheValue">Whether the value is cached, so that the script is only asked once.</param>
    T GetValueByName<T>(string name, IJsConverter<T> converter, bool cacheValue = true);
}

public interface IScriptProvider
{
    string? GetScript(string scriptName);

    /// <summary>Joins the scripts in this order. Each is followed by a line break.</summary>
    string? GetScriptsAsSingleString(IEnumerable<string> scriptNames);
}

public sealed partial class JSExecutor(BaseJsExecutor executor, IScriptProvider scriptProvider, string mainScriptName)
    : IJsExecutor
{
    const string MAIN_VALUE_NAME = "main";

    readonly Dictionary<string, object?> _valueCache = [];
    List<string> _scriptNames = [];

    /// <summary>Runs the main script, and then the scripts that it lists, joined to one text. It must be called once
    /// before any other method.</summary>
    public void ExecuteScripts()
    {
        Execute(scriptProvider.GetScript(mainScriptName));
        _scriptNames = new JsObject2ScriptsProvider(new ScriptsJsConverter(), executor).Get(MAIN_VALUE_NAME);
        Execute(scriptProvider.GetScriptsAsSingleString(_scriptNames));
    }

    public T CallFunction<T>(string functionName, IJsConverter<T> converter, params object?[] args)
    {
        try
        {
            return executor.CallFunction(functionName, converter, args);
        }
        catch (JSException error) when (LineReference().IsMatch(error.Message))
        {
            throw new JSException(WithFileNames(error.Message), error);
        }
    }

    public T GetValueByName<T>(string name, IJsConverter<T> converter, bool cacheValue = true)
    {
        if (_valueCache.TryGetValue(name, out var known))
            return (T)known!;
        var value = executor.GetValueByName(name, converter);
        if (cacheValue)
            _valueCache[name] = value;
        return value;
    }

    public void LateTick() => executor.TryJsGC();

    public void Dispose() => executor.Dispose();

    /// <summary>Runs further statements in the same engine as the rules.</summary>
    public void Execute(string? script)
    {
        try
        {
            executor.ExecuteScript(script);
        }
        catch (JsScriptExecutionException error) when (error.InnerException is { } cause)
        {
            var reason =
                cause is JsScriptNullOrEmptyException
                    ? $"{mainScriptName} is missing, or lists no script."
                    : WithFileNames(cause.Message);
            throw new JsScriptExecutionException($"{error.Message}: {reason}", cause);
        }
    }

    /// <summary>Replaces line numbers in an error message by the file and its line. The engine only knows the line in
    /// the joined text.</summary>
    string WithFileNames(string message) =>
        LineReference().Replace(message, match => FileAndLine(int.Parse(match.Groups[1].Value)));

    string FileAndLine(int line)
    {
        foreach (var name in _scriptNames)
        {
            var lines = scriptProvider.GetScriptsAsSingleString([name]).AsSpan().Count('\n');
            if (line <= lines || name == _scriptNames[^1])
                return $"{name}:{line}";
            line -= lines;
        }
        return $"{mainScriptName}:{line}";
    }

    [GeneratedRegex(@"<anonymous>:(\d+)")]
    private static partial Regex LineReference();
}

/// <summary>A global value of the rule scripts.</summary>
public sealed class JsValueProvider<TResult>(string valueName, IJsExecutor jsExecutor, IJsConverter<TResult> converter)
    : IProvider<TResult>
{
    public TResult Get() => jsExecutor.GetValueByName(valueName, converter);
}
