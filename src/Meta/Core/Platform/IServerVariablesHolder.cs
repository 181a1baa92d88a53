using System.Reactive;

namespace Pexa.Meta.Platform;

/// <summary>Flags and counters that the server stores for the client. A name has at most 4 characters, a value at most
/// 16.</summary>
public interface IServerVariablesHolder
{
    IObservable<pexaDTO.SetVar> OnSetVariable { get; }

    /// <summary>Fires when all variables were replaced by those of the server.</summary>
    IObservable<Unit> HolderUpdate { get; }
    void SetVariable(string name, string value);
    void SetVariableBool(string name, bool value);
    string GetVariable(string name, string defaultValue = "");

    /// <summary>Returns a flag. If it was never set, an error is logged.</summary>
    bool GetVariableBool(string name);

    /// <summary>Returns a counter; 0 if it was never set.</summary>
    int GetVariableInt(string name);
    bool HasKey(string name);
    void Update(IEnumerable<KeyValuePair<string, string>> vars);
}
