using System.Reactive;

namespace Pexa.Platform;

/// <summary>The player's settings by key. A value that isn't there, or is of another kind, leaves the caller's own as
/// it was.</summary>
public interface IVariableStorage
{
    /// <summary>Others have changed values: those of the account, from another device.</summary>
    IObservable<Unit> StorageUpdate { get; }
    IObservable<(string Key, object? Value)> OnSetVariable { get; }

    /// <summary>What was set lasts from here on.</summary>
    void Save();
    bool TryGetValue(string key, out object? value);
    bool TryGetValueInt(string key, ref int value);
    bool TryGetValueFloat(string key, ref float value);
    bool TryGetValueBool(string key, ref bool value);
    void SetValue(string key, object? value);
    void SetValue(string key, bool value);
    bool HasValue(string key);
}

public interface IVariableStoragePurgeable
{
    void DeleteKey(string key);
}

/// <summary>The settings in the player's state, as the server keeps them.</summary>
public interface IPlayerSettingsState
{
    /// <summary>-1 until the state came.</summary>
    long StateId { get; }

    /// <summary>The present one at once, then each change.</summary>
    IObservable<long> StateIds { get; }
    IReadOnlyDictionary<string, string> Settings { get; }

    /// <summary>Puts these in place of the settings and raises the state's number by one.</summary>
    void Publish(IReadOnlyDictionary<string, string> settings);
}
