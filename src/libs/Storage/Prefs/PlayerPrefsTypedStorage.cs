/*
 * Gives typed access to single preference values. CreateAccessor chooses by T: int, float, bool,
 * long and string bind the store's matching getter and setter, while other types travel as JSON
 * text in a string value. Accessors keep no copy of the value, so reads and writes go to the store
 * each time.
 */
using Kestro.Utils;
using Newtonsoft.Json;

namespace Quorl;

/// <summary>Typed access to one value of a store.</summary>
public interface IValueAccessor<T>
{
    void SetValue(T value, bool saveNow);
    T? GetValue();
}

public interface ITypedStorage
{
    IValueAccessor<T> CreateAccessor<T>(string key);
}

/// <summary>Creates typed accessors for the values of a store. Types that the store doesn't support are stored as
/// JSON.</summary>
public sealed class PlayerPrefsTypedStorage(PlayerPrefsBase prefs) : ITypedStorage
{
    public IValueAccessor<T> CreateAccessor<T>(string key)
    {
        // The default of a reference or nullable type is null, which no type pattern matches;
        // hence the typeof test for string, and hence int? is stored as JSON.
        object known = default(T) switch
        {
            int => new DefaultTypesAccessor<int>(key, prefs.SetInt, prefs.GetInt, 0),
            float => new DefaultTypesAccessor<float>(key, prefs.SetFloat, prefs.GetFloat, 0),
            bool => new DefaultTypesAccessor<bool>(key, prefs.SetBool, prefs.GetBool, false),
            long => new DefaultTypesAccessor<long>(key, prefs.SetLong, prefs.GetLong, 0),
            _ when typeof(T) == typeof(string) => new DefaultTypesAccessor<string>(
                key,
                prefs.SetString,
                prefs.GetString,
                ""
            ),
            _ => new TypeAccessor<T>(prefs, key),
        };
        // The detour through object is needed because the compiler can't see that T is int in the
        // int arm.
        return (IValueAccessor<T>)known;
    }
}

public sealed class DefaultTypesAccessor<T>(
    string key,
    Action<string, T, bool> setter,
    Func<string, T, T?> getter,
    T defaultValue
) : IValueAccessor<T>
{
    public void SetValue(T value, bool saveNow) => setter(key, value, saveNow);

    public T? GetValue() => getter(key, defaultValue);
}

public sealed class TypeAccessor<T>(PlayerPrefsBase prefs, string key) : IValueAccessor<T>
{
    public void SetValue(T value, bool saveNow) => prefs.SetString(key, JsonConvert.SerializeObject(value), saveNow);

    public T? GetValue()
    {
        try
        {
            return JsonConvert.DeserializeObject<T>(prefs.GetString(key, "")!);
        }
        catch (JsonException error)
        {
            // Text that doesn't parse as T is logged and read as the default, so callers can't
            // tell it from a stored default.
            LogExtensions.LogEx(error);
            return default;
        }
    }
}
