/*
 * Leaves storage, deletion and saving to subclasses, and builds bool and long values on their
 * methods. A bool is written through SetInt as 1 or 0 and a long through SetString, but both are
 * read through GetString, so a subclass must return its stored ints as texts too.
 */
using System.Globalization;

namespace Quorl;

/// <summary>Stores small values permanently by key.</summary>
public abstract class PlayerPrefsBase
{
    public abstract void DeleteAll();
    public abstract void DeleteKey(string key);
    public abstract float GetFloat(string key, float defaultValue = 0);
    public abstract int GetInt(string key, int defaultValue = 0);
    public abstract string? GetString(string key, string? defaultValue = null);
    public abstract bool HasKey(string key);
    public abstract void Save();
    public abstract void SetFloat(string key, float value, bool saveNow = false);
    public abstract void SetInt(string key, int value, bool saveNow = false);
    public abstract void SetString(string key, string? value, bool saveNow = false);

    /// <summary>
    /// Only 1 is true: 2 gives false, and a text that is no whole number, such as "true", gives the
    /// default.
    /// </summary>
    public bool GetBool(string key, bool defaultValue = false) =>
        int.TryParse(GetString(key), CultureInfo.InvariantCulture, out var value) ? value == 1 : defaultValue;

    public void SetBool(string key, bool value, bool saveNow = false) => SetInt(key, value ? 1 : 0, saveNow);

    public long GetLong(string key, long defaultValue = 0) =>
        long.TryParse(GetString(key, ""), CultureInfo.InvariantCulture, out var value) ? value : defaultValue;

    public void SetLong(string key, long value, bool saveNow = false) =>
        SetString(key, value.ToString(CultureInfo.InvariantCulture), saveNow);
}
