using Engine.Content;
using Engine.Hosting;
using Google.Protobuf;
using Newtonsoft.Json.Linq;

namespace Kestro.Localization;

/// <summary>Makes the tables from their sources: a folder for each language, and in it any number of flat JSON
/// objects.</summary>
public static class LanguageTables
{
    /// <summary>The tables by their names in the archive, such as "localization/en.bytes".</summary>
    public static IEnumerable<KeyValuePair<string, byte[]>> Pack(string textsFolder) =>
        from folder in Directory.Exists(textsFolder) ? Directory.GetDirectories(textsFolder) : []
        select KeyValuePair.Create($"localization/{Path.GetFileName(folder)}.bytes", Read(folder).ToByteArray());

    /// <summary>Of two texts for one key, that of the first file counts.</summary>
    static LocalizationDTO Read(string folder)
    {
        var table = new LocalizationDTO();
        foreach (var file in Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
        foreach (var (key, value) in AuthoredJson.Tree(File.ReadAllText(file), file))
        {
            if (value?.Type != JTokenType.String)
                throw new ContentException($"{AuthoredJson.Place(file, value)}: A text in quotes is expected here.");
            var text = new LocaleString { Value = value.ToString() };
            if (!table.Localizations.TryAdd(key, text) && !table.Localizations[key].Equals(text))
                Log.Once(
                    LogLevel.Warning,
                    $"{AuthoredJson.Place(file, value)}: another file beside it has another text for '{key}'."
                );
        }
        return table;
    }
}
