using System.Reactive;
using System.Reactive.Linq;
using Engine.Hosting;
using Quorl;

namespace Pexa.Platform;

public static class RoutedSettingsKeys
{
    /// <summary>Keys that are stored with the account: all settings but those of the screen and the quality, and whether
    /// the device allows reminders. These belong to the machine.</summary>
    public static readonly IReadOnlySet<string> ServerKeys = new HashSet<string>([
        "lang",
        "csh",
        "masv",
        "musv",
        "sfxv",
        "vov",
        "psen",
        "smse",
        "sgmp",
        "igmp",
        "dgmp",
        "stsr",
        "jmk",
        "bcmk",
        "tpi",
        "opi",
        .. Numbered("kbd"),
        .. Numbered("gmp"),
        .. Numbered("tsk"),
        .. Numbered("osk"),
    ]);

    /// <summary>The keys of a setting that each action or touch control has. Only one digit fits into the player's
    /// record.</summary>
    static IEnumerable<string> Numbered(string key) => Enumerable.Range(0, 10).Select(number => $"{number}{key}");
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

    /// <summary>Keys that are being moved. Whoever hears of the new value may read it at once.</summary>
    readonly HashSet<string> _moving = [];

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
        if (!other.HasValue(key) || !other.TryGetValue(key, out var value) || !_moving.Add(key))
            return target;
        target.SetValue(key, value);
        target.Save();
        Log.Info($"[Storage] migration - key: {key} value: {value} of type {value?.GetType().Name}");
        (other as IVariableStoragePurgeable)?.DeleteKey(key);
        _moving.Remove(key);
        return target;
    }
}
