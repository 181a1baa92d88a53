/*
 * Switches the game's language by setting the observable CurrentLanguage. GetLanguages also
 * presets the field, so Execute then has a valid name to parse.
 */
using Kestro.Localization;
using Pexa.Meta.Platform.Localization;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("User/Change language")]
public sealed class ChangeLanguageCheat(ILocalizationConfigProvider provider) : ConsoleCommand
{
    static readonly string[] TopLanguages = [nameof(ExtSystemLanguage.Russian), nameof(ExtSystemLanguage.English)];

    [Variable("Language", Dropdown = nameof(GetLanguages))]
    public string Language = "";

    /// <summary>Returns the languages, and selects the current one in the drop-down list.</summary>
    public string[] GetLanguages()
    {
        Language = provider.Localization.CurrentLanguage.Value.ToString();
        // Union drops repeated names and keeps the first, so Russian and English lead the list and
        // do not appear again below.
        return [.. TopLanguages.Union(Enum.GetNames<ExtSystemLanguage>())];
    }

    public override void Execute() =>
        provider.Localization.CurrentLanguage.Value = Enum.Parse<ExtSystemLanguage>(Language);
}
