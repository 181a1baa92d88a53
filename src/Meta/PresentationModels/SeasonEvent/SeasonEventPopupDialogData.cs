/*
 * Wraps the info of an event's popup in dialog data and puts it in the dialog queue. Labels,
 * images and layout values are read from the info on each access, while the link is chosen once,
 * on construction.
 */
using Pexa.Meta.Models.SeasonEvent;

namespace Pexa.Meta.PresentationModels;

/// <summary>The popup that announces a seasonal event, with a picture and optionally a link.</summary>
public sealed class SeasonEventPopupDialogData(EventPopupInfo info, ILocalizationProvider localization)
    : FullScreenPopupData
{
    public override FullScreenDialogType DialogType => FullScreenDialogType.SeasonEvent;
    public LabelModel Title => LabelModel.Alias(info.Title);
    public LabelModel Description => LabelModel.Alias(info.Description);
    public string? ImagePath => info.Image;
    public string? BgImage => info.BgImage;
    public Vector2? Offset => info.Offset;
    public Vector2? Resolution => info.Resolution;
    public LabelModel? OkButtonAlias => LabelOf(info.RightButtonAlias);
    public LabelModel? CancelButtonAlias => LabelOf(info.LeftButtonAlias);
    /// <summary>
    /// The language is read only here, so switching it while the popup waits in the queue leaves
    /// the link unchanged.
    /// </summary>
    public string? Url { get; } = localization.Language == ExtSystemLanguage.Russian ? info.AltUrl : info.Url;

    /// <summary>
    /// A null or empty alias gives null instead of a label, so a button without an alias has no
    /// caption.
    /// </summary>
    static LabelModel? LabelOf(string? alias) => string.IsNullOrEmpty(alias) ? null : LabelModel.Alias(alias);
}

public interface ISeasonEventPopupProvider
{
    void ShowSeasonEventPopup(EventPopupInfo eventPopupInfo);
}

public sealed class SeasonEventPopupProvider(IDialogDataQueue dialogs, ILocalizationProvider localization)
    : ISeasonEventPopupProvider
{
    public void ShowSeasonEventPopup(EventPopupInfo eventPopupInfo) =>
        dialogs.Enqueue(new SeasonEventPopupDialogData(eventPopupInfo, localization));
}
