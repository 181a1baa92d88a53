using System.Reactive;
using System.Reactive.Linq;
using Engine.Hosting;
using Quorl;

namespace Pexa.Platform;

public static class RoutedSettingsKeys
{
    /// <summary>Keys that are stored with the account: those of language, camera shake and the four volumes.</summary>
    public static readonly IReadOnlySet<string> ServerKeys = new HashSet<string>
    {
        "lang",
        "csh",
        "masv",
        "musv",
        "sfxv",
        "vov",
    };
}

public interface IKeyRoutingVariableStorage : IVariableStorage;

/// <summary>Stores some keys with the account and all others on this device. A key that is found in the wrong storage
/// is moved when it is first used.</summary>
public sealed class KeyRoutingVariableStorage(
    IVariableStorage remoteStorage,
    PlayerPrefsBase prefs,
    IReadOnlySet<string> serverKeys
) : IKeyRoutingVariableStorage
{
    readonly IVariableStorage _localStorage = new PrefsVariableStorageDecorator(prefs);

    public IObservable<Unit> StorageUpdate => remoteStorage.StorageUpdate.Merge(_localStorage.StorageUpdate);
    public IObservable<(string Key, object? Value)> OnSetVariable =>
        remoteStorage.OnSetVariable.Merge(_localStorage.OnSetVariable);

    public void Save()
    {
        _localStorage.Save();
        remoteStorage.Save();
    }

    public bool TryGetValue(string key, out object? value) => StorageOf(key).TryGetValue(key, out value);

    public bool TryGetValueInt(string key, ref int value) => StorageOf(key).TryGetValueInt(key, ref value);

    public bool TryGetValueFloat(string key, ref float value) => StorageOf(key).TryGetValueFloat(key, ref value);

    public bool TryGetValueBool(string key, ref bool value) => StorageOf(key).TryGetValueBool(key, ref value);

    public void SetValue(string key, object? value) => StorageOf(key).SetValue(key, value);

    public void SetValue(string key, bool value) => StorageOf(key).SetValue(key, value);

    public bool HasValue(string key) => StorageOf(key).HasValue(key);

    /// <summary>Returns the storage of a key, after moving the value there if it is in the other storage. The old value
    /// is only deleted once the new one is saved.</summary>
    IVariableStorage StorageOf(string key)
    {
        var (target, other) = serverKeys.Contains(key)
            ? (remoteStorage, _localStorage)
            : (_localStorage, remoteStorage);
        if (!other.HasValue(key) || !other.TryGetValue(key, out var value))
            return target;
        target.SetValue(key, value);
        target.Save();
        Log.Info($"[Storage] migration - key: {key} value: {value} of type {value?.GetType().Name}");
        (other as IVariableStoragePurgeable)?.DeleteKey(key);
        return target;
    }
}
