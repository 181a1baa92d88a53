/*
 * Holds the parsed texts of one language, either loaded through a getter or parsed from given
 * bytes. Both ways go through LocalizationDTO.MergeFrom, which parses the bytes and then lets each
 * text find its sections. Load can be called again to replace the table, but it has an effect only
 * on an import that was made with a getter.
 */
using Engine.Hosting;
using Google.Protobuf;
using Google.Protobuf.Collections;

namespace Kestro.Localization;

/// <summary>Returns the bytes of a language table.</summary>
public delegate ArraySegment<byte> LocalizationGetter(ExtSystemLanguage language, string fileName);

/// <summary>Parsed table of one language. Throws if the bytes are no valid table.</summary>
public sealed class LocaleImport
{
    /// <summary>
    /// Null if the import was made from bytes; Load then returns at once.
    /// </summary>
    readonly LocalizationGetter? _getter;

    public LocaleImport(
        ExtSystemLanguage language,
        IReadOnlyDictionary<ExtSystemLanguage, LocalizationSettings>? settings,
        LocalizationGetter getter
    )
    {
        Language = language;
        _getter = getter;
        Load(settings);
    }

    public LocaleImport(ExtSystemLanguage language, ArraySegment<byte> table)
    {
        Language = language;
        Data.MergeFrom(table);
    }

    public ExtSystemLanguage Language { get; }
    public LocalizationDTO Data { get; private set; } = new();

    public static implicit operator ExtSystemLanguage(LocaleImport import) => import.Language;

    /// <summary>
    /// Hands out the current table's own map, so a map taken before a successful Load keeps the old
    /// texts.
    /// </summary>
    public static implicit operator MapField<string, LocaleString>(LocaleImport import) => import.Data.Localizations;

    public void Load(IReadOnlyDictionary<ExtSystemLanguage, LocalizationSettings>? settings)
    {
        if (settings == null || _getter == null)
            return;
        if (!settings.TryGetValue(Language, out var entry))
        {
            Log.Warning(
                $"An attempt was made to load an unsupported language ({Language}). Add the language to the localizationSetings.json"
            );
            return;
        }
        // Merging adds to existing entries, so without a new object, texts that the new bytes lack
        // would remain.
        Data = new LocalizationDTO();
        Data.MergeFrom(_getter(Language, entry.fileName));
    }
}

public sealed partial class LocalizationDTO
{
    public void MergeFrom(ArraySegment<byte> table)
    {
        MessageExtensions.MergeFrom(this, (ReadOnlySpan<byte>)table.AsSpan());
        Initialize();
    }

    /// <summary>Finds the sections of all texts, which aren't part of the serialised data.</summary>
    public void Initialize()
    {
        // Parsing sets Value without the constructor that finds the sections.
        foreach (var text in Localizations.Values)
            text.Initialize();
    }
}
