/*
 * Opens single dialogs straight from a button. The base page binds the button, and on each press
 * asks the subclass for new dialog data, binds it to the dialog and shows it; closing undoes this.
 * The subclasses differ only in the data they make: language choice, community link or a talk in
 * two steps.
 */
using Kestro.Localization;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.Presenters;
using Pexa.Meta.Presenters.Dialogs;

namespace Pexa.Meta.Gallery;

/// <summary>Base of pages with a button that opens one dialog, without the popup queues of the game.</summary>
abstract class DialogPage : UIElementBase
{
    public ButtonControl Open { get; set; } = null!;
    public BaseDialogControl Dialog { get; set; } = null!;

    /// <summary>
    /// Must return a new object per call, since the previous one is disposed when its dialog
    /// closes.
    /// </summary>
    protected abstract BaseDialogData NewData();

    protected override void OnStart() => Open.SetBinding(GalleryButton.Named("Open", Show));

    void Show()
    {
        var data = NewData();
        // Subscribed before the data is shown, so that no close is missed. The dialog is unbound
        // first and the data disposed after, so the view does not hold disposed data.
        data.OnClose.Subscribe(_ =>
            {
                Dialog.UnbindAndDisableSceneObject();
                data.Dispose();
            })
            .AddTo(data);
        Dialog.SetBindingAndEnableSceneObject(data);
        data.Show();
    }
}

sealed class LanguagePage : DialogPage
{
    Func<BaseDialogData> _newData = null!;

    /// <summary>
    /// Stores a factory rather than the data itself, so each opening gets its own; it must be set
    /// before the button is pressed.
    /// </summary>
    public void SetDependency(ILocalizationProvider localization, ILocalizationConfigProvider config) =>
        _newData = () => new ChooseLanguageDialogData(localization, config);

    protected override BaseDialogData NewData() => _newData();
}

sealed class CommunityPage : DialogPage
{
    protected override BaseDialogData NewData() =>
        new DiscordDialogData("http://127.0.0.1/club", new ToastShadowPublisher());
}

sealed class TalkPage : DialogPage
{
    /// <summary>
    /// The first step has a speaker on the left only; the second adds one on the right, mirrored by
    /// FlipX.
    /// </summary>
    protected override BaseDialogData NewData() =>
        new TutorialDialogData([
            Step("Psst! Over here! They say the crown is made of real biscuit.", new("hero_full/1"), null),
            Step("Then I had better get there first.", new("hero_full/1"), new("hero_full/2", FlipX: true)),
        ]);

    static TutorialDialogData.StepData Step(
        string text,
        TutorialDialogData.SpriteData? left,
        TutorialDialogData.SpriteData? right
    ) => new(LabelModel.Literal(text), new ButtonModel(UiKeyCommand.Continue, "continue"), left, right, "#25246b60");
}
