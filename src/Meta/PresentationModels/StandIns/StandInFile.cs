using Newtonsoft.Json;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Reads and writes the files in which the stand-ins for outside services keep their data. They are in a folder of
/// their own, so they remain when the game's data is deleted.
/// </summary>
static class StandInFile
{
    /// <param name="isNeeded">Whether the game must not go on without a file that can't be read now. Otherwise that is
    /// set aside like a damaged one.</param>
    public static T? Read<T>(string name, bool isNeeded = false)
    {
        var path = PathOf(name);
        try
        {
            return File.Exists(path) ? JsonConvert.DeserializeObject<T>(File.ReadAllText(path)) : default;
        }
        catch (Exception e) when (e is JsonException || !isNeeded && e is IOException or UnauthorizedAccessException)
        {
            SafeFile.SetAside(path, e.Message);
            return default;
        }
    }

    public static void Write(string name, object? value) =>
        SafeFile.Write(PathOf(name), JsonConvert.SerializeObject(value, Formatting.Indented));

    /// <summary>Returns false if nothing can be saved now.</summary>
    public static bool TryWrite(string name, object? value)
    {
        try
        {
            Write(name, value);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The stand-ins can't save their {name}: {error.Message}");
            return false;
        }
    }

    static string PathOf(string name) => Path.Combine(DataFolder.Require("outside"), $"{name}.json");
}
