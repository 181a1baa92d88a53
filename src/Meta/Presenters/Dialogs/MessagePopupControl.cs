namespace Pexa.Meta.Presenters.Dialogs;

/// <summary>The message box. Each of its buttons closes it.</summary>
public sealed class MessagePopupControl : BackgroundCloseDialogControl<MessagePopupData>
{
    public LabelControl Title { get; set; } = null!;
    public LabelControl Message { get; set; } = null!;
    public PoolableButtonsControl Buttons { get; set; } = null!;

    /// <summary>Background of the title, hidden together with it.</summary>
    public SceneObject? Ribbon { get; set; }
    public SceneObject? Help { get; set; }
    public SceneObject? Leave { get; set; }

    /// <summary>Picture of a hero who looks over the upper edge of the window.</summary>
    public ExtendedImage? Onlooker { get; set; }

    /// <summary>Shown if a click beside the window doesn't count as one of the buttons.</summary>
    public SceneObject? ClickExtras { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Ribbon?.Active = DialogModel.TitleLabelModel != null;
        Title.SetBindingAndSetActive(DialogModel.TitleLabelModel);
        Message.SetBinding(DialogModel.MessageLabelModel);
        Buttons.SetBinding(DialogModel.PoolableButtonsModel);
        modelBindings.Add(DialogModel.PoolableButtonsModel.OnClickAsObservable.Subscribe(_ => CloseOnButtonClick()));
        // The help button is shown when something went wrong. The picture is of Crumb then, the hero who worries
        // most.
        Onlooker?.LoadSpriteByPath(DialogModel.ShowHelpButton ? "hero/10" : "hero/1");
        if (!DialogModel.ShowHelpButton)
            Help?.Active = false;
        Leave?.Active = DialogModel.ShowLeaveButton;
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
