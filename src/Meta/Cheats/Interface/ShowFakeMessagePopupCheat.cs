/*
 * Builds a message popup from the console's variables and puts it in the dialog queue. Up to three
 * buttons are made, one for each label that isn't empty. Every run collects the click
 * subscriptions of its popup in a group of its own, and all groups are kept in one container. The
 * first click is logged and ends its group, and Dispose ends whatever is left.
 */
using Pexa.Meta.Platform.MetaInputService;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("Dialogs/ShowFakeMessagePopup")]
public sealed class ShowFakeMessagePopupCheat(IDialogDataQueue dialogs) : ConsoleCommand
{
    /// <summary>
    /// Passed to the popup's data, not to Enqueue.
    /// </summary>
    [Variable("Dialog Priority")]
    public DialogsQueuePriority DialogPriority = DialogsQueuePriority.System;

    [Variable("Title Label")]
    public string TitleLabel = "Lorem ipsum";

    [Variable("Is Title Label Alias")]
    public bool IsTitleLabelAlias;

    [Variable("Body Label")]
    public string BodyLabel =
        "Lorem ipsum dolor sit amet, consectetur adipiscing elit, sed do eiusmod tempor incididunt ut labore et dolore "
        + "magna aliqua. Ut enim ad minim veniam, quis nostrud exercitation ullamco laboris nisi ut aliquip ex ea "
        + "commodo consequat.";

    [Variable("Is Body Label Alias")]
    public bool IsBodyLabelAlias;

    [Variable("Close on background tap")]
    public bool CloseOnBackground;

    [Variable("Button 1 Label")]
    public string Button1Label = "Cancel";

    [Variable("Is Button 1 Label Alias")]
    public bool IsButton1LabelAlias;

    [Variable("Button 1 Type")]
    public ButtonType Button1Type = ButtonType.Undefined;

    [Variable("Is Button 1 Enabled")]
    public bool IsButton1Enabled = true;

    [Variable("Button 2 Label")]
    public string Button2Label = "Confirm";

    [Variable("Is Button 2 Label Alias")]
    public bool IsButton2LabelAlias;

    [Variable("Button 2 Type")]
    public ButtonType Button2Type = ButtonType.Primary;

    [Variable("Is Button 2 Enabled")]
    public bool IsButton2Enabled = true;

    /// <summary>
    /// Empty, so the popup has two buttons by default.
    /// </summary>
    [Variable("Button 3 Label")]
    public string Button3Label = "";

    [Variable("Is Button 3 Label Alias")]
    public bool IsButton3LabelAlias;

    [Variable("Button 3 Type")]
    public ButtonType Button3Type = ButtonType.Undefined;

    /// <summary>
    /// Starts as false, unlike the other two, so a third button needs both a label and this flag
    /// before it can be pressed.
    /// </summary>
    [Variable("Is Button 3 Enabled")]
    public bool IsButton3Enabled;

    /// <summary>
    /// Holds one group of subscriptions for each popup that hasn't been clicked yet. A popup that
    /// closes without a click keeps its group here until Dispose.
    /// </summary>
    readonly CompositeDisposable _popups = [];

    public override void Execute()
    {
        var clicks = new CompositeDisposable();
        var buttons = new List<ICompleteButtonPresentationModel>();
        // The group is registered before the buttons subscribe, so Dispose reaches each
        // subscription from the start.
        _popups.Add(clicks);
        // The key belongs to the position and not to the label: Continue for the first button,
        // Back for the second. If the first label is empty, the second button still has Back and
        // is still logged as number 2.
        Add(1, new(Button1Label, IsButton1LabelAlias), Button1Type, UiKeyCommand.Continue, IsButton1Enabled);
        Add(2, new(Button2Label, IsButton2LabelAlias), Button2Type, UiKeyCommand.Back, IsButton2Enabled);
        Add(3, new(Button3Label, IsButton3LabelAlias), Button3Type, UiKeyCommand.Empty, IsButton3Enabled);
        dialogs.Enqueue(
            new MessagePopupData(
                new LabelModel(TitleLabel, IsTitleLabelAlias),
                new LabelModel(BodyLabel, IsBodyLabelAlias),
                new PoolableButtonsPresentationModel([.. buttons]),
                DialogPriority,
                CloseOnBackground
            )
        );

        void Add(int number, LabelModel label, ButtonType type, UiKeyCommand key, bool isEnabled)
        {
            // An empty label leaves the button out. If all three are empty, the popup is queued
            // without buttons.
            if (label.LabelValue == "")
                return;
            var button = new ButtonPresentationModel(type, label, key, isEnabled);
            buttons.Add(button);
            clicks.Add(button.OnClick.Subscribe(_ => Report(number, clicks)));
        }
    }

    public override void Dispose() => _popups.Dispose();

    void Report(int button, CompositeDisposable clicks)
    {
        Log.Info($"Button {button} pressed");
        // Remove also disposes the group, so one click ends the subscriptions of all buttons of
        // this popup. Other popups that are still queued keep theirs.
        _popups.Remove(clicks);
    }
}
