/*
 * Compares the packed language tables with the English one and lists the texts that don't fit it.
 * A text is a stray if English lacks its key or if its arguments or tags differ; a key missing
 * from a translation passes.
 */
using System.Text.RegularExpressions;
using Engine.Content;
using Kestro.Localization;

namespace Pexa.Meta.Tests;

public sealed class TranslationTests
{
    /// <summary>Translations may lack keys, which are then shown in English.</summary>
    [Fact]
    public void Each_translation_is_of_an_English_text_and_keeps_its_arguments_and_tags()
    {
        var tables = LanguageTables
            .Pack(ContentFolder.Find(null).PathOf("texts"))
            .ToDictionary(table => table.Key, table => LocalizationDTO.Parser.ParseFrom(table.Value).Localizations);
        var english = tables["localization/en.bytes"];

        var strays =
            from table in tables
            from text in table.Value
            where !english.TryGetValue(text.Key, out var source) || MarksOf(source) != MarksOf(text.Value)
            select $"{table.Key}: {text.Key}";

        Assert.Empty(strays);
    }

    /// <summary>
    /// Sorting lets a translation reorder its marks, but their number still counts: "{0} {0}"
    /// doesn't match "{0}".
    /// </summary>
    static string MarksOf(LocaleString text) =>
        string.Concat(Regex.Matches(text.Value, "{[^}]*}|<[^>]*>").Select(mark => mark.Value).Order());
}
