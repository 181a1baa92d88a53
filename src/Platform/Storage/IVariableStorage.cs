using System.Reactive;

namespace Pexa.Platform;

/// <summary>The player's settings by key. If a value is missing or has another type, the TryGet methods don't change
/// the caller's variable.</summary>
public interface IVariableStorage
{
    /// <summary>Raised when values were changed from outside, such as account settings on another device.</summary>
    IObservable<Unit> StorageUpdate { get; }
    IObservable<(string Key, object? Value)> OnSetVariable { get; }

    /// <summary>Saves all values that were set.</summary>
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

/// <summary>The settings in the player's state, as the server stores them.</summary>
public interface IPlayerSettingsState
{
    /// <summary>Number of the state; -1 until the state was received.</summary>
    long StateId { get; }

    /// <summary>Reports the current state id at once, then each change.</summary>
    IObservable<long> StateIds { get; }
    IReadOnlyDictionary<string, string> Settings { get; }

    /// <summary>Replaces the settings and raises the number of the state by one.</summary>
    void Publish(IReadOnlyDictionary<string, string> settings);
}
