using Kestro.Localization;

namespace Pexa.Common.Localization;

/// <summary>The label of all menus.</summary>
public sealed class PexaTextWrapper : RichTextWrapperBase, IPointerClick
{
    readonly ReactiveEvent<string> _onClickUrl = new();
    ILocalizationProvider? _localizationProvider;

    // It would take the clicks of the button that it stands on.
    public PexaTextWrapper() => CatchesPointer = false;

    /// <summary>The id of a link that was clicked, if the label catches pointers.</summary>
    public IObservable<string> OnClickUrl => _onClickUrl;
    protected override ILocalizationProvider? LocalizationProvider => _localizationProvider;

    public void SetDependency(ILocalizationProvider localizationProvider) =>
        _localizationProvider = localizationProvider;

    public void OnPointerClick(PointerData pointer)
    {
        if (LinkAt(pointer.Position) is { } link)
            _onClickUrl.Raise(link);
    }
}
