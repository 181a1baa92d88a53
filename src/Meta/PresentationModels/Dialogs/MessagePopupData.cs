namespace Pexa.Meta.PresentationModels;

/// <summary>The message box. Its view closes it after any of its buttons has done its work.</summary>
public class MessagePopupData(
    ILabelModel? titleLabelModel,
    ILabelModel messageLabelModel,
    IPoolableButtonsPresentationModel poolableButtonsPresentationModel,
    DialogsQueuePriority dialogsQueuePriority = DialogsQueuePriority.Default,
    bool closeOnBackgroundClick = false,
    bool showHelpButton = false,
    bool useButtonsAsBackgroundClick = true
) : DialogData(dialogsQueuePriority, closeOnBackgroundClick)
{
    public override DialogType DialogType => DialogType.Message;
    public ILabelModel? TitleLabelModel => titleLabelModel;
    public ILabelModel MessageLabelModel => messageLabelModel;
    public IPoolableButtonsPresentationModel PoolableButtonsModel => poolableButtonsPresentationModel;
    public bool ShowHelpButton { get; set; } = showHelpButton;

    /// <summary>A click beside it presses the most harmless of its buttons.</summary>
    public bool UseButtonsAsBackgroundClick { get; set; } = useButtonsAsBackgroundClick;
}

/// <summary>For a long message.</summary>
public sealed class MessageScrollPopupData(
    ILabelModel? title,
    ILabelModel message,
    IPoolableButtonsPresentationModel buttons,
    DialogsQueuePriority dialogsQueuePriority = DialogsQueuePriority.Default,
    bool closeOnBackgroundClick = false,
    bool showHelpButton = false,
    bool useButtonsAsBackgroundClick = true
)
    : MessagePopupData(
        title,
        message,
        buttons,
        dialogsQueuePriority,
        closeOnBackgroundClick,
        showHelpButton,
        useButtonsAsBackgroundClick
    )
{
    public override DialogType DialogType => DialogType.MessageWithScroll;
}

/// <summary>Stays until its maker dequeues it.</summary>
public sealed class UnclosableMessagePopupData(
    ILabelModel? title,
    ILabelModel message,
    IPoolableButtonsPresentationModel buttons,
    DialogsQueuePriority dialogsQueuePriority = DialogsQueuePriority.Default,
    bool closeOnBackgroundClick = false,
    bool showHelpButton = false,
    bool useButtonsAsBackgroundClick = false
)
    : MessagePopupData(
        title,
        message,
        buttons,
        dialogsQueuePriority,
        closeOnBackgroundClick,
        showHelpButton,
        useButtonsAsBackgroundClick
    )
{
    public override void Close() { }
}

public sealed class PrestigeUnlockPopupData(
    ILabelModel? title,
    ILabelModel message,
    IPoolableButtonsPresentationModel buttons,
    DialogsQueuePriority dialogsQueuePriority = DialogsQueuePriority.Default
) : MessagePopupData(title, message, buttons, dialogsQueuePriority, closeOnBackgroundClick: true)
{
    public override DialogType DialogType => DialogType.PrestigeUnlock;
}
