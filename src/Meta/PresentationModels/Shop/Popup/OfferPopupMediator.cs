/*
 * Connects the triggers that create offer popups with the dialog queue. A new popup goes into the
 * holder, its actions are listened to, and it is queued unless the blocker is set. Hiding or
 * blocking takes it out of the queue but keeps it in the holder, so it can return; only closing
 * empties the holder and makes room for the next one.
 */
using Kestro.DataQueue;

namespace Pexa.Meta.PresentationModels;

public interface IOfferPopupBlocker
{
    IObservable<bool> IsBlocked { get; }
    void SetBlockedState(bool isBlocked);
}

/// <summary>Hides the offer popup while it is set.</summary>
public sealed class OfferPopupBlocker : IOfferPopupBlocker
{
    readonly ReactiveProperty<bool> _isBlocked = new();

    public IObservable<bool> IsBlocked => _isBlocked;

    public void SetBlockedState(bool isBlocked) => _isBlocked.Value = isBlocked;
}

/// <summary>
/// Shows the popups that the triggers create, one at a time. Those that arrive while another is open are dropped.
/// </summary>
public sealed class OfferPopupMediator(
    IEnumerable<IOfferPopupTrigger> triggers,
    IDataHolder<OfferDialogData?> holder,
    IDialogDataQueue dialogs,
    IOfferPopupBlocker blocker
) : IInitializable, IDisposable
{
    readonly CompositeDisposable _subscriptions = [];
    readonly SerialDisposable _actions = new();
    bool _isBlocked;
    /// <summary>
    /// Whether the held popup is in the dialog queue. SetQueued compares with it, so a popup isn't
    /// enqueued or dequeued twice in a row.
    /// </summary>
    bool _isQueued;

    public void Initialize()
    {
        _subscriptions.Add(_actions);
        _subscriptions.Add(blocker.IsBlocked.Subscribe(SetBlocked));
        foreach (var trigger in triggers)
            _subscriptions.Add(trigger.Offer.Subscribe(CreatePopup));
    }

    public void Dispose() => _subscriptions.Dispose();

    void CreatePopup(OfferDialogData data)
    {
        if (holder.Data != null)
            return;
        _actions.Disposable = data.Action.Subscribe(Perform);
        // Must be set before SetQueued, which does nothing while the holder is empty.
        holder.Data = data;
        SetQueued(!_isBlocked);
    }

    void SetBlocked(bool isBlocked)
    {
        _isBlocked = isBlocked;
        SetQueued(!isBlocked);
    }

    void Perform(OfferDialogData.Actions action)
    {
        // Hide and Close both dequeue. This has to happen before the holder is emptied, as
        // SetQueued takes the popup from there.
        SetQueued(action == OfferDialogData.Actions.Show);
        if (action != OfferDialogData.Actions.Close)
            return;
        holder.Data = null;
        _actions.Disposable = null;
    }

    void SetQueued(bool isQueued)
    {
        if (holder.Data is not { } data || isQueued == _isQueued)
            return;
        _isQueued = isQueued;
        if (isQueued)
            dialogs.Enqueue(data);
        else
            dialogs.Dequeue(data);
    }
}
