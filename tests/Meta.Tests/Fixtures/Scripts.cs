using Engine.Hosting;
using JsTools;
using Kestro.Json;
using Pexa.Platform.Js;
using Pexa.Platform.Js.Utils;

namespace Pexa.Meta.Tests;

/// <summary>Runs a few scripts of the test's own, named 0.js, 1.js and so on, with the game's executor. Its pools are
/// as small as the game's, so a value that is not given back shows among <see cref="Errors"/>.</summary>
sealed class Scripts : IScriptProvider, IDisposable
{
    readonly string[] _texts;
    readonly int _thread = Environment.CurrentManagedThreadId;
    readonly List<LogLine> _log = [];

    public Scripts(params string[] texts)
        : this(EngineTag.PlatformDefault, null, texts) { }

    public Scripts(EngineTag engine, IJsCache? cache, params string[] texts)
    {
        _texts = texts;
        Log.Quiet = true;
        Inner = new JsExecutorFactory(new EnumDictionaryKeyContractResolver(), engine).CreateNewJsExecutor(
            cache,
            31,
            31,
            31
        );
        Rules = new JSExecutor(Inner, this, "main.js");
        Rules.ExecuteScripts();
        Log.Written += Note;
    }

    public BaseJsExecutor Inner { get; }
    public JSExecutor Rules { get; }
    public IEnumerable<string> Lines => _log.Select(line => line.Message);
    public IEnumerable<string> Errors => _log.Where(line => line.Level == LogLevel.Error).Select(line => line.Message);

    public string GetScript(string scriptName) =>
        $"var main = [{string.Join(',', _texts.Select((_, i) => $"'{i}.js'"))}];";

    public string GetScriptsAsSingleString(IEnumerable<string> scriptNames) =>
        string.Concat(scriptNames.Select(name => _texts[name[0] - '0'] + "\n"));

    public void Dispose()
    {
        Log.Written -= Note;
        Rules.Dispose();
    }

    void Note(LogLine line)
    {
        if (Environment.CurrentManagedThreadId == _thread)
            _log.Add(line);
    }
}
