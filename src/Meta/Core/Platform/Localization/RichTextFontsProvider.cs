using Engine.UI;
using Kestro.Localization;
using static Kestro.Localization.ExtSystemLanguage;

namespace Pexa.Meta.Platform.Localization;

public enum PexaFontStyle
{
    Black,
    Bold,
    Extrabold,
}

public interface IRichTextFontsProvider
{
    /// <summary>Returns the font for a language. If there is none, it logs an error and returns null, and labels keep
    /// their current font.</summary>
    TextFont? GetLanguageFont(ExtSystemLanguage language, PexaFontStyle style);
}

/// <summary>Chooses among the fonts of <c>content/fonts.json</c>.</summary>
public sealed class RichTextFontsProvider(IAssetsProvider assetsProvider) : IRichTextFontsProvider
{
    public TextFont? GetLanguageFont(ExtSystemLanguage language, PexaFontStyle style)
    {
        if (PathOf(language, style) is { } path)
            return assetsProvider.LoadAsset<TextFont>(path);
        Log.Once(LogLevel.Error, $"Font not found for language={language}");
        return null;
    }

    static string? PathOf(ExtSystemLanguage language, PexaFontStyle style) =>
        language switch
        {
            Dutch
            or English
            or French
            or German
            or Indonesian
            or Italian
            or Portuguese
            or Russian
            or Spanish
            or Turkish
            or Vietnamese
            or Hindi => style == PexaFontStyle.Bold ? "Fonts/Text" : "Fonts/Title",
            Thai => "Fonts/Thai",
            Japanese => "Fonts/Japanese",
            Korean => "Fonts/Korean",
            Chinese or ChineseTraditional or ChineseSimplified => "Fonts/Chinese",
            _ => null,
        };
}

public sealed record RichTextFallbackFontsConfig(string[] FallbackFonts);

/// <summary>Sets the fonts that are used for letters which the font of a label lacks.</summary>
public sealed class RichTextFallbackFontsLoader(
    UserInterface ui,
    IAssetsProvider assetsProvider,
    RichTextFallbackFontsConfig config
) : IInitializable
{
    public void Initialize() =>
        ui.Fonts.Fallbacks = [.. config.FallbackFonts.Select(assetsProvider.LoadAsset<TextFont>).OfType<TextFont>()];
}
