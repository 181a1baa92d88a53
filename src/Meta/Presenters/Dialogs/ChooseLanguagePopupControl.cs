/*
 * Lists the languages and passes the left stick's directions to the data, which does the
 * navigating. A click on the buttons closes the data directly, so it doesn't go through
 * CloseOnButtonClick and its closing animation.
 */
namespace Pexa.Meta.Presenters.Dialogs;

public sealed class ChooseLanguagePopupControl : StaticDialogControl<ChooseLanguageDialogData>
{
    const float DeadZone = 0.35f;

    IVirtualPromptButtonFactory _virtualPromptButtons = null!;

    public CommonCollectionControl Languages { get; set; } = null!;
    public PoolableButtonsControl Buttons { get; set; } = null!;

    public void SetDependency(IVirtualPromptButtonFactory virtualPromptButtons) =>
        _virtualPromptButtons = virtualPromptButtons;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        var data = DialogModel;
        var stick = _virtualPromptButtons.Create(
            UiKeyCommand.LeftStickAxis,
            repeatOnHold: true,
            Object,
            BottomPanelHintInfo.BottomPanelNavigationHint,
            ClickSoundType.Common
        );
        modelBindings.Add(stick.OnClickDirection(null, DeadZone).Subscribe(data.NavigateTo));
        Languages.SetBinding(data.Languages);
        // Do binds each new row of buttons to the view, and Switch then listens to that row alone,
        // dropping the one before.
        var clicks = data.Buttons.Do(Buttons.SetBinding).Select(row => row.OnClickAsObservable).Switch();
        modelBindings.Add(clicks.Subscribe(_ => data.Close()));
    }
}
