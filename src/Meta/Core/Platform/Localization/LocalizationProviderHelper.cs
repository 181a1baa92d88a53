using Kestro.Localization;

namespace Pexa.Meta.Platform.Localization;

public static class LocalizationProviderHelper
{
    /// <summary>Returns the arguments for a text of the rules, one for each of its placeholders.</summary>
    /// <param name="counter">Key of the counter that is shown by placeholders of the type
    /// <see cref="TextInsertionType.Counter"/>.</param>
    public static string[] GetPlaceholderArguments(
        this ILocalizationProvider provider,
        IEnumerable<PlaceholderModel>? placeholders,
        IReadOnlyDictionary<int, string>? counters = null,
        int? counter = null
    )
    {
        return [.. placeholders?.Select(ArgumentFor) ?? []];

        string ArgumentFor(PlaceholderModel placeholder)
        {
            switch (placeholder.Type)
            {
                case TextInsertionType.Text:
                    return placeholder.Value ?? "";
                case TextInsertionType.Alias:
                    return provider.Get(placeholder.Value ?? "").Value;
                case TextInsertionType.Counter:
                    return counter is { } id ? counters?.GetValueOrDefault(id) ?? "" : "";
                default:
                    Log.Error($"Unhandled type - {placeholder.Type}");
                    return "";
            }
        }
    }
}
