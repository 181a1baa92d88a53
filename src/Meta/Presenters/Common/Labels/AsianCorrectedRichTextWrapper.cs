using Kestro.Localization;
using Pexa.Meta.Platform.Localization;

namespace Pexa.Common.Localization;

/// <summary>Base of labels that take their font from the game's table, if the table has one for the language.</summary>
public abstract class AsianCorrectedRichTextWrapper : RichTextWrapperBase
{
    public PexaFontStyle FontStyle { get; set; }

    /// <summary>Source of the fonts; null in a template.</summary>
    protected abstract IRichTextFontsProvider? FontsProvider { get; }

    protected override TextFont? FontFor(ExtSystemLanguage language) =>
        FontsProvider?.GetLanguageFont(language, FontStyle);
}
