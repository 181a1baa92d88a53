/*
 * Runs popups through a whole session: queued by priority, shown by the modal widget, answered by
 * button or key, and closed over some frames. The constructor opens the menus once and the tests
 * then put data into the queue, let frames pass and look at the control, the input block or the
 * recorded clicks. Keys count only after a new window has stood for AMoment, so tests that tap
 * wait that long first, while Press goes straight to the buttons and needs no wait.
 */
using System.Reactive.Linq;
using Engine.Input;
using Engine.Scenes;
using Engine.UI;
using Kestro.UIBlocker;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Dialogs;

namespace Pexa.Meta.Tests;

public sealed class DialogViewTests : IDisposable
{
    /// <summary>Frames after which a new window accepts presses.</summary>
    const int AMoment = 32;

    readonly Session _session = new();
    readonly IDialogDataQueue _queue;
    readonly ModalDialogWidget _widget;

    public DialogViewTests()
    {
        // The tutorial has blocks of its own.
        var tutorials = _session.Services.Make<MetaTutorialProgressProvider>();
        // The ids start at 1 and LastId is included. This comes before the menus open, so that no
        // tutorial is pending when they do.
        for (var id = 1; id <= MetaTutorialPremadeConditionsProvider.LastId; id++)
            tutorials.SetTutorialState(id, true);
        _widget = _session.OpenMenus().Get<ModalDialogWidget>();
        _queue = _session.Get<IDialogDataQueue>();
        _session.Settle();
    }

    /// <summary>
    /// Searches the widget again at each use, so it follows the popup that is there now. It finds
    /// message popups only: an input popup gives null here, and a popup that is still closing is
    /// found.
    /// </summary>
    MessagePopupControl? Shown => _widget.Object.Find<MessagePopupControl>();
    UIBlockData? Block => _session.Get<IUIBlockerDataProvider>().CurrentItem.Value;

    public void Dispose() => _session.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void One_that_is_pushed_aside_comes_back_unless_it_was_answered(bool isAnswered)
    {
        var question = Enqueue(DialogsQueuePriority.Default);
        // Recording begins after the question was queued, so its first showing is not counted. A
        // count of 1 below therefore means that it was shown a second time.
        var showings = question.OnShow.Recorded();
        if (isAnswered)
            Press();

        // No frame runs between the answer and this notice, so an answered question is pushed
        // aside while it is still on its way out and must not return.
        Enqueue(DialogsQueuePriority.System);
        Assert.Equal(130, _widget.Canvas.SortingOrder);
        Press();
        _session.Frames(30);

        Assert.Equal(isAnswered ? null : question, _queue.CurrentItem.Value);
        Assert.Equal(isAnswered ? 0 : 1, showings.Count);
        Assert.Equal(isAnswered, Shown == null);
        Assert.Equal(isAnswered, Block == null);
    }

    [Theory]
    [InlineData(DialogsQueuePriority.System, UIBlockQueuePriority.Preloader)]
    [InlineData(DialogsQueuePriority.Network, UIBlockQueuePriority.Network)]
    [InlineData(DialogsQueuePriority.Input, UIBlockQueuePriority.FullscreenDialog)]
    public void What_is_drawn_on_top_can_be_answered_with_all_that_it_comes_to_hold(
        DialogsQueuePriority priority,
        UIBlockQueuePriority below
    )
    {
        // This block covers everything and is queued first, so the dialog can be answered only if
        // its own block takes over as the current one.
        _session.Get<IUIBlockerDataQueue>().Enqueue(new UIBlockerBuilder().BlockAll().Build("Below"), below);
        Enqueue(priority);
        // The cell is made after the block was put up. The block has to let through what is added
        // under the popup later, not just the objects it found at the start.
        var lateCell = _session.UI.Stage.Create("Cell", Shown!.Object);

        Assert.False(Block!.Blocks(lateCell), Block.BlockReason);
        // The widget around the popup stays blocked, so the exception covers the popup and not its
        // surroundings.
        Assert.True(Block.Blocks(_widget.Object));
    }

    [Fact]
    public void One_that_refuses_to_close_is_seen_again()
    {
        _queue.Enqueue(new UnclosableMessagePopupData(null, LabelModel.Literal("Update!"), Buttons()));
        Press();
        // The press starts the closing, and the frames leave time for it to be turned back. Full
        // alpha shows that the popup did not stay half faded.
        _session.Frames(60);
        Assert.Equal(1, Shown!.Object.Get<CanvasGroup>()!.Alpha);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_key_that_is_tapped_twice_answers_once(bool byFocus)
    {
        var yes = ButtonPresentationModel.YesButton;
        var answers = yes.OnClick.Recorded();
        if (byFocus)
            Tap(Key.RightArrow);
        // With byFocus something behind the window holds the focus before it opens, otherwise this
        // is null. Both must be restored at the end.
        var behind = _session.UI.Focus.Selected;
        Assert.Equal(byFocus, behind != null);
        _queue.Enqueue(
            new MessagePopupData(null, LabelModel.Literal("Buy it?"), new PoolableButtonsPresentationModel(yes))
        );
        _session.Frames(AMoment);

        // The focus has to move onto the window's button, so that Space presses it by focus and
        // not by the key it is bound to.
        if (byFocus)
            Tap(Key.RightArrow);
        Tap(Key.Space);
        // The popup is still there after the first tap, because closing takes frames. The second
        // tap thus reaches a button that has already answered.
        Assert.NotNull(Shown);
        Tap(Key.Space);
        _session.Frames(60);

        Assert.Single(answers);
        Assert.Null(Shown);
        Assert.Equal(behind, _session.UI.Focus.Selected);
    }

    [Theory]
    [InlineData(UiKeyCommand.Continue, Key.Space, Key.Enter)]
    [InlineData(UiKeyCommand.Confirm, Key.Enter, Key.Space)]
    public void Only_the_key_that_is_shown_says_yes_and_not_to_who_hammers_it(
        UiKeyCommand named,
        Key pressed,
        Key other
    )
    {
        var yes = new ButtonPresentationModel(ButtonType.Primary, LabelModel.Literal("Yes"), named);
        var answers = yes.OnClick.Recorded();
        var row = new PoolableButtonsPresentationModel(yes, ButtonPresentationModel.CancelButton);
        Tap(pressed);
        _queue.Enqueue(new MessagePopupData(null, LabelModel.Literal("Buy it?"), row));

        // The 20 rounds last over 80 frames, far more than AMoment, yet give no answer. The wait
        // must therefore be for a calm stretch that each press starts anew, not for the age of the
        // window.
        for (var i = 0; i < 20; i++)
        {
            Tap(pressed);
            _session.Frames(4);
        }
        Assert.Empty(answers);

        _session.Frames(AMoment);
        // The key that is not shown gives no answer and costs no new wait: the right one works
        // directly after it.
        Tap(other);
        Assert.Empty(answers);
        Tap(pressed);
        Assert.Single(answers);
    }

    [Fact]
    public void What_cannot_be_undone_takes_a_click()
    {
        // An empty key command leaves this button without a key, so Space finds nothing to press,
        // while Escape still reaches the cancel button.
        var yes = new ButtonPresentationModel(ButtonType.Red, LabelModel.Literal("Erase"), UiKeyCommand.Empty);
        var no = ButtonPresentationModel.CancelButton;
        var (answers, refusals) = (yes.OnClick.Recorded(), no.OnClick.Recorded());
        _queue.Enqueue(new MessagePopupData(null, LabelModel.Default, new PoolableButtonsPresentationModel(yes, no)));
        _session.Frames(AMoment);

        Tap(Key.Space);
        _session.Frames(60);
        Assert.NotNull(Shown);
        Tap(Key.Escape);
        _session.Frames(60);
        Assert.Equal((0, 1, null), (answers.Count, refusals.Count, Shown));
    }

    [Fact]
    public void After_a_text_that_is_not_valid_each_enter_explains_the_rules_and_typing_goes_on()
    {
        var yes = ButtonPresentationModel.YesButton;
        _queue.Enqueue(
            new InputPopupData(
                new(LabelModel.Literal("Your name?"), null),
                new(10, "W", TextContent.Any, null),
                new PoolableButtonsPresentationModel(yes),
                yes,
                new(OnValidateInput: text => text.Length > 1)
            )
        );
        _session.Frames(AMoment);
        var dialog = _widget.Object.Find<InputPopupControl>()!;

        // The second round proves that the first Enter neither ended the editing nor used up the
        // explanation.
        for (var i = 0; i < 2; i++)
        {
            Assert.True(dialog.Field.InputField.IsEditing);
            Tap(Key.Enter);
            _session.Frames(60);
            // Not being clickable is the sign that the rules are out. Switching the object off and
            // on puts them away, which makes the next round start from the same state.
            Assert.False(dialog.Rules!.IsClickable);
            dialog.Rules.Object.Active = false;
            dialog.Rules.Object.Active = true;
            Assert.True(dialog.Rules.IsClickable);
        }

        // The letters land behind the "W" only if the field is still being edited and its text was
        // not selected.
        _session.Devices.Typed = "obble";
        _session.Frames();
        Assert.Equal("Wobble", dialog.Field.InputField.Text);
    }

    [Fact]
    public void Enter_accepts_the_letters_that_were_typed_right_before_it()
    {
        var accept = new ButtonPresentationModel(ButtonType.Primary, LabelModel.Literal("OK"), UiKeyCommand.Confirm);
        var accepted = "";
        var data = new InputPopupData(
            new(LabelModel.Literal("Your name?"), null),
            new(10, "Wob", TextContent.Any, null),
            new PoolableButtonsPresentationModel(accept),
            accept,
            new(OnAccept: text => Observable.Return(new InputPopupData.AcceptResult((accepted = text) != "")))
        );
        // The button does not accept the text by itself here; the click has to be passed on to the
        // data.
        accept.OnClick.Subscribe(_ => data.Accept());
        _queue.Enqueue(data);
        _session.Frames(AMoment);

        _widget.Object.Find<InputPopupControl>()!.Field.InputField.Activate(selectsAll: false);
        // The cursor goes to the end without a selection, so that "ble" is added to "Wob" instead
        // of replacing or splitting it.
        Tap(Key.End);
        // No frame runs before the Enter below, so letters and key arrive together and the letters
        // have to be taken in first.
        _session.Devices.Typed = "ble";
        Tap(Key.Enter);
        _session.Frames(60);
        Assert.Equal("Wobble", accepted);
    }

    [Fact]
    public void A_refusal_is_shown_until_the_field_is_clicked()
    {
        var yes = ButtonPresentationModel.YesButton;
        var data = new InputPopupData(
            new(LabelModel.Literal("Your name?"), null, LabelModel.Literal("Be brief"), LabelModel.Literal("Taken")),
            new(10, "Wobble", TextContent.Any, null),
            new PoolableButtonsPresentationModel(yes),
            yes,
            new()
        );
        _queue.Enqueue(data);
        _session.Frames(AMoment);
        var dialog = _widget.Object.Find<InputPopupControl>()!;
        // The label is looked up on each call, since the hint may be shown by another one after a
        // change.
        string Hint() => dialog.SubMessage.Object.Find<Label>()!.Text;

        // No callbacks were given, and accepting then ends in the refusal text.
        data.Accept();
        _session.Frames();
        Assert.Equal("Taken", Hint());
        dialog.Field.InputField.OnPointerClick(new(default));
        _session.Frames();
        Assert.Equal("Be brief", Hint());
    }

    [Fact]
    public void What_was_typed_is_still_there_after_an_urgent_notice()
    {
        var yes = ButtonPresentationModel.YesButton;
        _queue.Enqueue(
            new InputPopupData(
                new(LabelModel.Literal("Your name?"), null),
                new(10, "", TextContent.Any, null),
                new PoolableButtonsPresentationModel(yes),
                yes,
                new()
            )
        );
        _session.Frames(AMoment);
        // Found again on each call, because the popup may be a new control after it was pushed
        // aside.
        InputField Field() => _widget.Object.Find<InputPopupControl>()!.Field.InputField;
        Field().Text = "Wob";

        Enqueue(DialogsQueuePriority.System);
        _session.Frames(AMoment);
        // Press looks for a message popup, so it answers the notice and can't touch the input
        // popup beneath.
        Press();
        _session.Frames(AMoment);
        Assert.Equal("Wob", Field().Text);
    }

    void Tap(Key key)
    {
        // Press and release get frames of their own, so that two taps in a row count as two
        // presses.
        _session.Devices.Set(key, true);
        _session.Frames();
        _session.Devices.Set(key, false);
        _session.Frames();
    }

    static PoolableButtonsPresentationModel Buttons() => new(ButtonPresentationModel.YesButton);

    MessagePopupData Enqueue(DialogsQueuePriority priority)
    {
        var data = new MessagePopupData(null, LabelModel.Literal("Well?"), Buttons(), priority);
        _queue.Enqueue(data);
        return data;
    }

    /// <summary>
    /// Throws if no message popup is shown. It bypasses keys and pointer, so neither the wait nor
    /// the blocks apply.
    /// </summary>
    void Press() => Shown!.Buttons.ClickCloseButtonWithPriority();
}
