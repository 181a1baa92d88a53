/*
 * Tests the queue of dialogs and what runs on top of it: field validation, tutorials, error popups
 * and the notice of a deleted account. The first tests need only the small container built here,
 * while the last two start a session and use its own queue. Most record an observable first and
 * then compare the whole sequence, so a dialog or step shown too often fails as well.
 */
using Engine.Injection;
using Kestro.Localization;
using Pexa.Meta.Installers;
using Pexa.Meta.Network;
using Pexa.Meta.PresentationModels;
using Pexa.Platform;

namespace Pexa.Meta.Tests;

public sealed class DialogTests
{
    /// <summary>
    /// xUnit creates the class anew for each test case, so no dialog is left over from another one.
    /// </summary>
    readonly IDialogDataQueue _queue = new Container("Dialogs")
        .Install<ProjectContextDialogInstaller>()
        .Start()
        .Get<IDialogDataQueue>();

    [Fact]
    public void The_more_important_popup_comes_between_and_the_others_return_in_their_order()
    {
        var tutorial = new TutorialDialogData([Step()]);
        var first = Message(DialogsQueuePriority.Default);
        var second = Message(DialogsQueuePriority.Default);
        var urgent = Message(DialogsQueuePriority.System);
        // Shows when the dialog itself is disposed: being pushed aside by a more important one
        // mustn't do it, being dequeued must.
        var tiedToFirst = new System.Reactive.Disposables.BooleanDisposable().AddTo(first);
        var shown = _queue.CurrentItem.Recorded();

        _queue.Enqueue(tutorial);
        foreach (var dialog in new[] { first, second, urgent })
            _queue.Enqueue(dialog);
        _queue.Dequeue(urgent);
        Assert.False(tiedToFirst.IsDisposed);
        _queue.Dequeue(first);
        _queue.Dequeue(second);

        // The null is the empty queue at the start. Second ties with first and waits without being
        // shown; urgent comes between, and first returns after it. The tutorial gives way to the
        // messages and comes back last.
        Assert.Equal([null, tutorial, first, urgent, first, second, tutorial], shown);
        Assert.True(tiedToFirst.IsDisposed);
    }

    /// <summary>
    /// The three characters of the result are the answers of the three kinds below, in that order.
    /// A typed 'a' gives "A-a": made upper case, refused as a digit, and taken as it is. A space
    /// passes only the first kind, and not at the start.
    /// </summary>
    [Theory]
    [InlineData('a', 1, "A-a")]
    [InlineData('7', 0, "777")]
    [InlineData(' ', 0, "---")]
    [InlineData(' ', 1, " - ")]
    [InlineData('_', 1, "_--")]
    public void A_field_takes_only_the_characters_of_its_kind(char typed, int index, string taken)
    {
        Func<string, int, char, char>[] kinds =
        [
            InputValidationHelper.SimpleValidation,
            InputValidationHelper.IntegerValidation,
            InputValidationHelper.Alphanumeric,
        ];
        var inserted = kinds.Select(validate => validate("bc", index, typed));
        // The character that stands for a refusal is shown as '-', which keeps the expected
        // strings readable.
        Assert.Equal(taken, string.Concat(inserted).Replace(InputValidationHelper.Refused, '-'));
    }

    [Fact]
    public void A_tutorial_goes_on_only_by_the_button_of_its_present_step()
    {
        var data = new TutorialDialogData([Step(), Step()]);
        var steps = data.OnStepChanged.Recorded();
        var closed = data.OnClose.Recorded();

        data.Show();
        // The button of a step that isn't shown yet does nothing. Nor does the second click on
        // step 0 below, when step 1 is already showing.
        data.Steps[1].SkipButtonModel.Click();
        data.Steps[0].SkipButtonModel.Click();
        data.Steps[0].SkipButtonModel.Click();
        Assert.Empty(closed);
        data.Steps[1].SkipButtonModel.Click();

        Assert.Equal([0, 1], steps);
        Assert.Single(closed);
    }

    [Fact]
    public void Confirming_an_error_ends_that_one_and_leaves_the_next()
    {
        using var session = new Session();
        var dialogs = session.Get<IDialogDataQueue>();
        var notifier = session.Get<IErrorNotifier<int>>();
        // Both errors are raised before the click, so the second waits behind the first, and
        // confirming one mustn't answer for the other.
        var known = notifier.CreateNotify((int)quibDTO.RequestErrorCode.NotEnoughCurrency).Recorded();
        var unknown = notifier.CreateNotify((int)quibDTO.RequestErrorCode.InvalidSettings).Recorded();

        ((MessagePopupData)dialogs.CurrentItem.Value!).PoolableButtonsModel.ButtonModels[0].Click();

        Assert.Single(known);
        Assert.Empty(unknown);
        var next = (MessagePopupData)dialogs.CurrentItem.Value!;
        // This code gets the general text, which is resolved here because the model holds only a
        // label.
        Assert.Equal(
            "Something went wrong. Please try again.",
            next.MessageLabelModel.Resolve(session.Get<ILocalizationProvider>())
        );
    }

    [Fact]
    public void Any_way_out_of_the_notice_of_a_deleted_account_restarts_the_game()
    {
        using var session = new Session();
        // Kept to tell a real restart from a mere reconnection, which would bring the session
        // online with the same services.
        var before = session.Services;

        session.Get<IGameRestartScheduler>().ScheduleAccountErasedNotify();
        Assert.False(session.IsOnline);
        // Closes the notice without pressing a button, the way out that is easiest to forget.
        session.Get<IDialogDataQueue>().CurrentItem.Value!.Close();

        session.Until(() => session.IsOnline && session.Services != before);
    }

    static TutorialDialogData.StepData Step() => new(LabelModel.Default, new ButtonModel(), null, null, null);

    /// <summary>
    /// The messages differ in priority alone, so their order comes from that and from the order of
    /// enqueueing.
    /// </summary>
    static MessagePopupData Message(DialogsQueuePriority priority) =>
        new(null, LabelModel.Default, new PoolableButtonsPresentationModel(), priority);
}
