/*
 * Connects the events of the rating request with the dialog queue. Initialize subscribes to them;
 * from then on a request enqueues the dialog, and a rating or a refusal removes it. The field with
 * the current dialog doubles as the mark that one is already waiting.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Shows the dialog that asks for a rating, and closes it when the player has rated the game or postponed it.
/// </summary>
public sealed class RateUsPresentationModel(
    IRateUsEventsProvider events,
    IRateUsStatusProvider status,
    IRateUsStatusSetter statusSetter,
    IDialogDataQueue dialogs
) : IInitializable, IDisposable
{
    readonly CompositeDisposable _subscriptions = [];
    RateUsData? _data;

    public void Initialize()
    {
        _subscriptions.Add(events.Requested.Subscribe(Ask));
        _subscriptions.Add(events.Submitted.Subscribe(OnSubmitted));
        _subscriptions.Add(events.Declined.Subscribe(_ => Remove()));
    }

    public void Dispose()
    {
        // The subscriptions go first, so no event can enqueue another dialog after the removal.
        _subscriptions.Dispose();
        Remove();
    }

    void Ask(IRateUsTrigger trigger)
    {
        // Covers the time in which the dialog is enqueued but the requested flag isn't set yet.
        var isWaitingInQueue = _data != null;
        if (isWaitingInQueue || status.WasRequested || status.WasSubmitted)
            return;
        _data = new RateUsData(trigger.TypeProvider, statusSetter);
        dialogs.Enqueue(_data);
    }

    void OnSubmitted(RateUsOutcome outcome)
    {
        outcome.Consume();
        Remove();
    }

    void Remove()
    {
        // The field is emptied before Dequeue, so a nested call finds null and doesn't remove the
        // dialog twice. Calling this without a dialog does nothing.
        var data = _data;
        _data = null;
        if (data != null)
            dialogs.Dequeue(data);
    }
}

public sealed class RateUsData(IRateUsTypeProvider typeProvider, IRateUsStatusSetter statusSetter)
    : DialogData(backgroundClose: true)
{
    public override DialogType DialogType => DialogType.RateUs;

    /// <summary>
    /// Setting the stars submits the rating at once: the status is stored, the outcome starts and
    /// this dialog is dequeued.
    /// </summary>
    public int Stars
    {
        set => statusSetter.Set(value);
    }

    public bool Requested
    {
        set => statusSetter.RequestedFlag = value;
    }

    public void AskLater()
    {
        // Cleared first because a set flag would make the next request be ignored, and AskLater
        // itself already leads to the removal of this dialog.
        Requested = false;
        statusSetter.AskLater();
    }

    public T RequestMatch<T>(Func<T> whenRewardNeeded, Func<T> whenRegular) =>
        typeProvider.Model.Match(whenRewardNeeded, whenRegular);
}
