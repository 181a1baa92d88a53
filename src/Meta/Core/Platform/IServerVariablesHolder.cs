using System.Reactive;

namespace Pexa.Meta.Platform;

/// <summary>Flags and counters that the server keeps for the client. A name has at most 4 characters, a value 16.</summary>
public interface IServerVariablesHolder
{
    IObservable<pexaDTO.SetVar> OnSetVariable { get; }

    /// <summary>The server's copy has replaced all.</summary>
    IObservable<Unit> HolderUpdate { get; }
    void SetVariable(string name, string value);
    void SetVariableBool(string name, bool value);
    string GetVariable(string name, string defaultValue = "");

    /// <summary>Logs an error for one that was never set.</summary>
    bool GetVariableBool(string name);

    /// <summary>0 for one that was never set.</summary>
    int GetVariableInt(string name);
    bool HasKey(string name);
    void Update(IEnumerable<KeyValuePair<string, string>> vars);
}
