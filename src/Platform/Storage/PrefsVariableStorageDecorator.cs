/*
 * Keeps settings of several types as text in the player preferences and announces changes. Setters
 * turn a value into culture-independent text and getters parse it again, so the type it was set
 * with isn't kept. A set value is announced through both observables, a deleted key through
 * StorageUpdate only.
 */
using System.Globalization;
using System.Reactive;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Quorl;

namespace Pexa.Platform;

/// <summary>Stores settings in the player's preferences. Each value is saved as soon as it is set.</summary>
public sealed class PrefsVariableStorageDecorator(PlayerPrefsBase prefs) : IVariableStorage, IVariableStoragePurgeable
{
    readonly Subject<Unit> _onUpdate = new();
    readonly Subject<(string, object?)> _onSetVariable = new();

    public IObservable<Unit> StorageUpdate => _onUpdate.Merge(_onSetVariable.Select(_ => Unit.Default));
    public IObservable<(string Key, object? Value)> OnSetVariable => _onSetVariable;

    public void Save() => prefs.Save();

    public bool HasValue(string key) => prefs.HasKey(key);

    /// <summary>Gets a value as an int, long or float if its text is one, otherwise as text.</summary>
    public bool TryGetValue(string key, out object? value)
    {
        var text = prefs.GetString(key, "");
        // The narrowest type wins: "5" gives an int, "3000000000" a long, "0.5" a float. A bool
        // comes back as the int 1 or 0.
        value =
            !HasValue(key) ? null
            : int.TryParse(text, CultureInfo.InvariantCulture, out var whole) ? whole
            : long.TryParse(text, CultureInfo.InvariantCulture, out var large) ? large
            : float.TryParse(text, CultureInfo.InvariantCulture, out var part) ? part
            : text;
        return HasValue(key);
    }

    public bool TryGetValueInt(string key, ref int value) => TryParse(key, ref value);

    public bool TryGetValueFloat(string key, ref float value) => TryParse(key, ref value);

    public bool TryGetValueBool(string key, ref bool value)
    {
        var number = 0;
        if (!TryParse(key, ref number))
            return false;
        value = number > 0;
        return true;
    }

    bool TryParse<T>(string key, ref T value)
        where T : IParsable<T>
    {
        // On a missing key or unreadable text the caller's value stays untouched, so it can serve
        // as the default.
        if (!HasValue(key) || !T.TryParse(prefs.GetString(key), CultureInfo.InvariantCulture, out var parsed))
            return false;
        value = parsed;
        return true;
    }

    /// <summary>
    /// The cast selects the object overload; without it this method would call itself endlessly.
    /// </summary>
    public void SetValue(string key, bool value) => SetValue(key, (object)value);

    public void SetValue(string key, object? value)
    {
        // Bools become "1" or "0" because TryGetValueBool reads an int and couldn't parse "True".
        // Null is stored as empty text.
        prefs.SetString(
            key,
            value is bool on
                ? on
                    ? "1"
                    : "0"
                : Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
            true
        );
        _onSetVariable.OnNext((key, value));
    }

    public void DeleteKey(string key)
    {
        prefs.DeleteKey(key);
        _onUpdate.OnNext(Unit.Default);
    }
}
