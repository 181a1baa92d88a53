using Engine.UI;
using Kestro.Localization;

namespace Pexa.Meta.Platform.Localization;

public interface IFontsBaker
{
    /// <summary>Prepares the fonts for the current language.</summary>
    /// <param name="depth">How many levels of fallback fonts are searched for missing letters.</param>
    void Bake(ILocalizationConfigProvider config, int depth);
}

/// <summary>Draws all letters that the texts of a language need when the language is first chosen, so that labels don't
/// have to do it later.</summary>
public sealed class FontsBaker(IRichTextFontsProvider fontsProvider, UserInterface ui) : IFontsBaker
{
    readonly HashSet<ExtSystemLanguage> _baked = [];

    public void Bake(ILocalizationConfigProvider config, int depth)
    {
        var localization = config.Localization;
        var language = localization.CurrentLanguage.Value;
        ui.Fonts.Language = localization.CurrentSettings.Value?.code ?? "";
        if (!_baked.Add(language))
            return;
        Log.Info($"[FontsBaker] Font baking for {language}");
        var letters = string.Concat(
            localization.TextsOf(language).Values.SelectMany(text => text.Value.EnumerateRunes()).Distinct()
        );
        Log.Info($"[FontsBaker] Unique chars: {letters}");
        var fonts = Enum.GetValues<PexaFontStyle>().Select(style => fontsProvider.GetLanguageFont(language, style));
        foreach (var font in fonts.OfType<TextFont>().Distinct())
            AddLetters(font, letters, depth);
    }

    /// <summary>Adds the letters to the font. The letters that it lacks are added to its fallback fonts, level by
    /// level.</summary>
    static void AddLetters(TextFont start, string letters, int maxDepth)
    {
        var visited = new HashSet<TextFont>();
        var open = new Queue<(TextFont Font, int Depth)>([(start, 0)]);
        while (letters.Length > 0 && open.TryDequeue(out var next))
        {
            if (next.Depth > maxDepth || next.Font.IsStatic || !visited.Add(next.Font))
                continue;
            letters = next.Font.AddLetters(letters);
            foreach (var fallback in next.Font.Fallbacks)
                open.Enqueue((fallback, next.Depth + 1));
        }
    }
}
