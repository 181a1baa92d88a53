namespace Pexa.Meta.PresentationModels;

/// <summary>Opens the window in which a hero is styled, and asks at the end whether to keep the new style.</summary>
public interface ICustomizationApplyModel
{
    void ShowCustomizationWindow(int heroId);

    /// <summary>Asks whether to keep the changes. Either answer closes the window.</summary>
    /// <param name="closeCallback">Restores the previous style. It is
    /// called if the player discards the changes.</param>
    void ShowApplyDialog(Action closeCallback);
}

public sealed class CustomizationApplyModel(IDialogDataQueue dialogs, ICustomizeWindowDialogDataFactory factory)
    : ICustomizationApplyModel
{
    const string BUTTON_OK_ALIAS = "button_save";
    const string BUTTON_CLOSE = "button_discard";
    const string CHANGE_APPLY_HEADER = "customization_apply_header";
    const string CHANGE_APPLY_BODY = "customization_apply_body";

    CustomizeWindowDialogData _window = null!;

    public void ShowCustomizationWindow(int heroId)
    {
        _window = factory.Create(heroId, this);
        _window.SetHeroSnapshot();
        dialogs.Enqueue(_window);
    }

    public void ShowApplyDialog(Action closeCallback)
    {
        var discard = ButtonPresentationModel.Secondary(BUTTON_CLOSE);
        var save = ButtonPresentationModel.Primary(BUTTON_OK_ALIAS);
        var buttons = new PoolableButtonsPresentationModel(discard, save);
        var question = new MessagePopupData(
            LabelModel.Alias(CHANGE_APPLY_HEADER),
            LabelModel.Alias(CHANGE_APPLY_BODY),
            buttons,
            closeOnBackgroundClick: true,
            useButtonsAsBackgroundClick: false
        );
        discard.OnClick.Subscribe(_ => closeCallback()).AddTo(question);
        buttons.OnClickAsObservable.Take(1).Subscribe(_ => dialogs.Dequeue(_window)).AddTo(question);
        buttons.AddTo(question);
        dialogs.Enqueue(question);
    }
}
