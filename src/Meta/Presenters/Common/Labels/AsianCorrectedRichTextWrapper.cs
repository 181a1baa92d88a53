using Kestro.Localization;
using Pexa.Meta.Platform.Localization;

namespace Pexa.Common.Localization;

/// <summary>Takes the font of its language, where it takes one, from the game's table.</summary>
public abstract class AsianCorrectedRichTextWrapper : RichTextWrapperBase
{
    public PexaFontStyle FontStyle { get; set; }

    /// <summary>Null in a template.</summary>
    protected abstract IRichTextFontsProvider? FontsProvider { get; }

    protected override TextFont? FontFor(ExtSystemLanguage language) =>
        FontsProvider?.GetLanguageFont(language, FontStyle);
}
