namespace Pexa.Meta.PresentationModels;

/// <summary>A message box. Its view closes it after a click on any of its buttons.</summary>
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

    /// <summary>True if the box has a way out of the game, because its other buttons only lead back to it.</summary>
    public bool ShowLeaveButton { get; init; }

    /// <summary>True if a click outside the box acts like a click on the least harmful of its buttons.</summary>
    public bool UseButtonsAsBackgroundClick { get; set; } = useButtonsAsBackgroundClick;
}

/// <summary>A message box whose text can be scrolled.</summary>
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

/// <summary>A message box that stays open until code removes it from its queue.</summary>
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
