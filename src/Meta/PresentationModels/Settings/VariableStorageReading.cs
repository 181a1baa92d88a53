using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>Stored settings, with what counts where nothing sensible is stored.</summary>
public static class VariableStorageReading
{
    public static int GetInt(this IVariableStorage storage, string key, int otherwise)
    {
        storage.TryGetValueInt(key, ref otherwise);
        return otherwise;
    }

    public static bool GetBool(this IVariableStorage storage, string key, bool otherwise)
    {
        storage.TryGetValueBool(key, ref otherwise);
        return otherwise;
    }

    public static float GetFloat(this IVariableStorage storage, string key, float otherwise)
    {
        var value = otherwise;
        storage.TryGetValueFloat(key, ref value);
        return float.IsFinite(value) ? value : otherwise;
    }
}
