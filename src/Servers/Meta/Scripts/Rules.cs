using JSBridge.Managed;
using Newtonsoft.Json;

namespace Pexa.Servers;

/// <summary>A rule script is missing, has thrown an error, or has run for too long.</summary>
sealed class RuleException(string message) : Exception(message);

/// <summary>Runs the rule scripts in a script engine that belongs to the server. Arguments and results are passed as
/// JSON. The scripts are loaded at the first call.</summary>
sealed class Rules(Func<string, string?> readScript) : IDisposable
{
    static readonly JsonSerializerSettings Json = new()
    {
        Converters = { new LootJson() },
        DateParseHandling = DateParseHandling.None,
    };

    ScriptRealm? _realm;
    string _running = "";

    /// <summary>Calls a rule that always returns a result.</summary>
    public T Call<T>(string function, object? argument = null) =>
        Find<T>(function, argument) ?? throw new RuleException($"The rule {function} gave no answer.");

    /// <summary>Calls a rule that returns null when it is asked for something that doesn't exist.</summary>
    public T? Find<T>(string function, object? argument = null)
    {
        var realm = _realm ??= Load();
        _running = function;
        var result = realm.Call(function, null, JsonConvert.SerializeObject(new[] { argument }, Json))!;
        return JsonConvert.DeserializeObject<T>(realm.Stringify(result), Json);
    }

    ScriptRealm Load()
    {
        var realm = new ScriptRealm(message => throw new RuleException($"{_running} failed: {message}"));
        Execute(realm, "main.js");
        foreach (var name in JsonConvert.DeserializeObject<string[]>(realm.Stringify(realm.Global("main"))) ?? [])
            Execute(realm, name);
        return realm;
    }

    void Execute(ScriptRealm realm, string name)
    {
        _running = name;
        realm.Execute(readScript(name) ?? throw new RuleException($"The script {name} is missing."));
    }

    public void Dispose() => _realm?.Dispose();
}
