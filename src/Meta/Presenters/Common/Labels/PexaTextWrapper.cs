using Kestro.Localization;
using Pexa.Meta.Platform.Localization;

namespace Pexa.Common.Localization;

/// <summary>The label that all menus use.</summary>
public sealed class PexaTextWrapper : AsianCorrectedRichTextWrapper, IPointerClick
{
    readonly ReactiveEvent<string> _onClickUrl = new();
    ILocalizationProvider? _localizationProvider;
    IRichTextFontsProvider? _richTextFontsProvider;

    // A label that caught the pointer would take the clicks of the button below it.
    public PexaTextWrapper() => CatchesPointer = false;

    /// <summary>Raised with the id of a clicked link, if the label catches the pointer.</summary>
    public IObservable<string> OnClickUrl => _onClickUrl;
    protected override ILocalizationProvider? LocalizationProvider => _localizationProvider;
    protected override IRichTextFontsProvider? FontsProvider => _richTextFontsProvider;

    public void SetDependency(ILocalizationProvider localizationProvider, IRichTextFontsProvider richTextFontsProvider)
    {
        _localizationProvider = localizationProvider;
        _richTextFontsProvider = richTextFontsProvider;
    }

    public void OnPointerClick(PointerData pointer)
    {
        if (LinkAt(pointer.Position) is { } link)
            _onClickUrl.Raise(link);
    }
}
