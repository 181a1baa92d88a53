using Kestro.Localization;
using Pexa.Meta.Platform.Localization;

namespace Pexa.Common.Localization;

/// <summary>The label of all menus.</summary>
public sealed class PexaTextWrapper : AsianCorrectedRichTextWrapper, IPointerClick
{
    readonly ReactiveEvent<string> _onClickUrl = new();
    ILocalizationProvider? _localizationProvider;
    IRichTextFontsProvider? _richTextFontsProvider;

    // It would take the clicks of the button that it stands on.
    public PexaTextWrapper() => CatchesPointer = false;

    /// <summary>The id of a link that was clicked, if the label catches pointers.</summary>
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
