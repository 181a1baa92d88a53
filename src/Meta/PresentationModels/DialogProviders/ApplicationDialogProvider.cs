/*
 * Puts two application-wide dialogs in the dialog queue: the question whether to leave the game,
 * and the choice of language. Nothing is shown directly, so when a dialog appears is up to the
 * queue and its priority.
 */
using Pexa.Meta.Platform.Localization;

namespace Pexa.Meta.PresentationModels;

public interface IApplicationDialogProvider
{
    /// <param name="priority">Must be higher than that of the dialog from which the player leaves.</param>
    void ShowExitGamePopup(DialogsQueuePriority priority = DialogsQueuePriority.Default);
    void ShowChooseLanguagePopup();
}

public sealed class ApplicationDialogProvider(
    IDialogDataQueue dialogDataQueue,
    ILocalizationProvider localizationProvider,
    ILocalizationConfigProvider localizationConfigProvider
) : IApplicationDialogProvider
{
    /// <summary>
    /// The default priority is declared on the interface, so a call through the class itself has to
    /// pass one.
    /// </summary>
    public void ShowExitGamePopup(DialogsQueuePriority priority)
    {
        var leave = ButtonPresentationModel.Primary("leave");
        var quitting = leave.OnClick.Subscribe(_ => Pexa.Platform.ApplicationUtils.QuitApplication());
        var buttons = new PoolableButtonsPresentationModel(ButtonPresentationModel.Secondary("stay"), leave);
        var popup = new MessagePopupData(
            LabelModel.Alias("exit_game_title"),
            LabelModel.Alias("exit_game_desc"),
            buttons,
            priority,
            closeOnBackgroundClick: true
        );
        // The quit handler is tied to the popup and is released with it, so it doesn't outlive the
        // question.
        quitting.AddTo(popup);
        dialogDataQueue.Enqueue(popup);
    }

    public void ShowChooseLanguagePopup() =>
        dialogDataQueue.Enqueue(new ChooseLanguageDialogData(localizationProvider, localizationConfigProvider));
}
