namespace Pexa.Meta.Presenters.Dialogs;

/// <summary>The message box. Any of its buttons closes it.</summary>
public sealed class MessagePopupControl : BackgroundCloseDialogControl<MessagePopupData>
{
    public LabelControl Title { get; set; } = null!;
    public LabelControl Message { get; set; } = null!;
    public PoolableButtonsControl Buttons { get; set; } = null!;

    /// <summary>What the title stands on; it goes with it.</summary>
    public SceneObject? Ribbon { get; set; }
    public SceneObject? Help { get; set; }

    /// <summary>The hero who looks over the upper edge.</summary>
    public ExtendedImage? Onlooker { get; set; }

    /// <summary>Shown while a click beside the window presses none of the buttons.</summary>
    public SceneObject? ClickExtras { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Ribbon?.Active = DialogModel.TitleLabelModel != null;
        Title.SetBindingAndSetActive(DialogModel.TitleLabelModel);
        Message.SetBinding(DialogModel.MessageLabelModel);
        Buttons.SetBinding(DialogModel.PoolableButtonsModel);
        modelBindings.Add(DialogModel.PoolableButtonsModel.OnClickAsObservable.Subscribe(_ => CloseOnButtonClick()));
        // Help is offered when something went wrong. Then it is Crumb who looks on, since nobody worries like Crumb.
        Onlooker?.LoadSpriteByPath(DialogModel.ShowHelpButton ? "hero/10" : "hero/1");
        if (!DialogModel.ShowHelpButton)
            Help?.Active = false;
        ClickExtras?.Active = !DialogModel.UseButtonsAsBackgroundClick;
    }

    protected override void BackgroudnCloseClick()
    {
        if (DialogModel.UseButtonsAsBackgroundClick)
            Buttons.ClickCloseButtonWithPriority();
        else
            base.BackgroudnCloseClick();
    }
}
