using Newtonsoft.Json;

namespace Pexa.Meta.PresentationModels;

/// <summary>What a stand-in for an outside service remembers. It lies beside the game's data, and outlives a wipe of that.</summary>
static class StandInFile
{
    public static T? Read<T>(string name)
    {
        var path = PathOf(name);
        try
        {
            return File.Exists(path) ? JsonConvert.DeserializeObject<T>(File.ReadAllText(path)) : default;
        }
        catch (JsonException e)
        {
            SafeFile.SetAside(path, e.Message);
            return default;
        }
    }

    public static void Write(string name, object? value) =>
        SafeFile.Write(PathOf(name), JsonConvert.SerializeObject(value, Formatting.Indented));

    static string PathOf(string name) => Path.Combine(DataFolder.Require("outside"), $"{name}.json");
}
