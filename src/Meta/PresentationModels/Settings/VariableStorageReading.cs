/*
 * Wraps the storage's TryGet methods, which take the value by reference: the default goes in, and
 * comes back out unless a stored value replaces it.
 */
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>Reads stored settings. Each method returns the given default if nothing usable is stored.</summary>
public static class VariableStorageReading
{
    public static int GetInt(this IVariableStorage storage, string key, int defaultValue)
    {
        storage.TryGetValueInt(key, ref defaultValue);
        return defaultValue;
    }

    public static bool GetBool(this IVariableStorage storage, string key, bool defaultValue)
    {
        storage.TryGetValueBool(key, ref defaultValue);
        return defaultValue;
    }

    public static float GetFloat(this IVariableStorage storage, string key, float defaultValue)
    {
        // Reads into a copy, so that the default is still at hand when the stored number is NaN or
        // infinite.
        var value = defaultValue;
        storage.TryGetValueFloat(key, ref value);
        return float.IsFinite(value) ? value : defaultValue;
    }
}
