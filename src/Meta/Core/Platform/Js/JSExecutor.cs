using System.Text.RegularExpressions;
using JSBridge;
using JsTools;
using Quorl;

namespace Pexa.Platform.Js;

/// <summary>The game's one way to its rules. Results may be shared with other callers: clone what you want to change.</summary>
public interface IJsExecutor : IDisposable, ILateTickable
{
    T CallFunction<T>(string functionName, IJsConverter<T> converter, params object?[] args);

    /// <param name="cacheValue">The script is asked only the first time.</param>
    T GetValueByName<T>(string name, IJsConverter<T> converter, bool cacheValue = true);
}

public interface IScriptProvider
{
    string? GetScript(string scriptName);

    /// <summary>In this order, each followed by a line break.</summary>
    string? GetScriptsAsSingleString(IEnumerable<string> scriptNames);
}

public sealed partial class JSExecutor(BaseJsExecutor executor, IScriptProvider scriptProvider, string mainScriptName)
    : IJsExecutor
{
    const string MAIN_VALUE_NAME = "main";

    readonly Dictionary<string, object?> _valueCache = [];
    List<string> _scriptNames = [];

    /// <summary>Runs the main script, then those that it lists, as one text. Once, before any call.</summary>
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
        catch (JSException error) when (Place().IsMatch(error.Message))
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

    /// <summary>Runs further statements among the rules.</summary>
    public void Execute(string? script)
    {
        try
        {
            executor.ExecuteScript(script);
        }
        catch (JsScriptExecutionException error) when (error.InnerException is { } cause)
        {
            var why =
                cause is JsScriptNullOrEmptyException
                    ? $"{mainScriptName} is missing, or lists no script."
                    : WithFileNames(cause.Message);
            throw new JsScriptExecutionException($"{error.Message}: {why}", cause);
        }
    }

    /// <summary>The engine counts the lines of the joined text; whoever mends the script needs the file and its line.</summary>
    string WithFileNames(string message) =>
        Place().Replace(message, place => FileAndLine(int.Parse(place.Groups[1].Value)));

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
    private static partial Regex Place();
}

/// <summary>One global value of the rules, read once.</summary>
public sealed class JsValueProvider<TResult>(string valueName, IJsExecutor jsExecutor, IJsConverter<TResult> converter)
    : IProvider<TResult>
{
    public TResult Get() => jsExecutor.GetValueByName(valueName, converter);
}
