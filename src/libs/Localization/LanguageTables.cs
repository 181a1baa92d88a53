using Engine.Content;
using Engine.Hosting;
using Google.Protobuf;
using Newtonsoft.Json.Linq;

namespace Kestro.Localization;

/// <summary>Creates the language tables from their sources. There is a folder for each language, with any number of
/// flat JSON objects.</summary>
public static class LanguageTables
{
    /// <summary>Returns the tables by their names in the archive, such as "localization/en.bytes".</summary>
    public static IEnumerable<KeyValuePair<string, byte[]>> Pack(string textsFolder) =>
        from folder in Directory.Exists(textsFolder) ? Directory.GetDirectories(textsFolder) : []
        select KeyValuePair.Create($"localization/{Path.GetFileName(folder)}.bytes", Read(folder).ToByteArray());

    /// <summary>Reads the texts of a language. If a key has several texts, the one from the first file is
    /// used.</summary>
    static LocalizationDTO Read(string folder)
    {
        var table = new LocalizationDTO();
        foreach (var file in Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
        foreach (var (key, value) in AuthoredJson.Tree(File.ReadAllText(file), file))
        {
            if (value?.Type != JTokenType.String)
                throw new ContentException(
                    $"{AuthoredJson.LocationOf(file, value)}: A text in quotes is expected here."
                );
            var text = new LocaleString { Value = value.ToString() };
            if (!table.Localizations.TryAdd(key, text) && !table.Localizations[key].Equals(text))
                Log.Once(
                    LogLevel.Warning,
                    $"{AuthoredJson.LocationOf(file, value)}: another file beside it has another text for '{key}'."
                );
        }
        return table;
    }
}
