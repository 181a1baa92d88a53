using System.Reactive;
using System.Reactive.Linq;
using Engine.Hosting;
using Quorl;

namespace Pexa.Platform;

public static class RoutedSettingsKeys
{
    /// <summary>Language and camera shake follow the account.</summary>
    public static readonly IReadOnlySet<string> ServerKeys = new HashSet<string> { "lang", "csh" };
}

public interface IKeyRoutingVariableStorage : IVariableStorage;

/// <summary>Keeps some keys with the account and the others on this device. A key that is found on the wrong side moves
/// when it is first touched.</summary>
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

    public bool TryGetValue(string key, out object? value) => Of(key).TryGetValue(key, out value);

    public bool TryGetValueInt(string key, ref int value) => Of(key).TryGetValueInt(key, ref value);

    public bool TryGetValueFloat(string key, ref float value) => Of(key).TryGetValueFloat(key, ref value);

    public bool TryGetValueBool(string key, ref bool value) => Of(key).TryGetValueBool(key, ref value);

    public void SetValue(string key, object? value) => Of(key).SetValue(key, value);

    public void SetValue(string key, bool value) => Of(key).SetValue(key, value);

    public bool HasValue(string key) => Of(key).HasValue(key);

    /// <summary>The value is safe in its new place before the old one goes.</summary>
    IVariableStorage Of(string key)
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
