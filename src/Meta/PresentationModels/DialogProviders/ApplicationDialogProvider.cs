using Pexa.Meta.Platform.Localization;

namespace Pexa.Meta.PresentationModels;

public interface IApplicationDialogProvider
{
    void ShowExitGamePopup();
    void ShowChooseLanguagePopup();
}

public sealed class ApplicationDialogProvider(
    IDialogDataQueue dialogDataQueue,
    ILocalizationProvider localizationProvider,
    ILocalizationConfigProvider localizationConfigProvider
) : IApplicationDialogProvider
{
    public void ShowExitGamePopup()
    {
        var leave = ButtonPresentationModel.Primary("leave");
        var quitting = leave.OnClick.Subscribe(_ => Pexa.Platform.ApplicationUtils.QuitApplication());
        var buttons = new PoolableButtonsPresentationModel(ButtonPresentationModel.Secondary("stay"), leave);
        var popup = new MessagePopupData(
            LabelModel.Alias("exit_game_title"),
            LabelModel.Alias("exit_game_desc"),
            buttons,
            closeOnBackgroundClick: true
        );
        quitting.AddTo(popup);
        dialogDataQueue.Enqueue(popup);
    }

    public void ShowChooseLanguagePopup() =>
        dialogDataQueue.Enqueue(new ChooseLanguageDialogData(localizationProvider, localizationConfigProvider));
}
