/*
 * Turns a counter into a badge: deriving classes write CurrentNotificationsCount, and Model maps
 * each value through BadgeOf. They subscribe to their sources in OnInitialize, which Initialize
 * calls. Notificator adds a count for growing numbers, measured against the last seen value.
 */
namespace Pexa.Meta.PresentationModels;

public abstract class NotificatorBase(BadgeNotificationIconType iconType) : INotificator
{
    readonly CompositeDisposable _subscriptions = [];

    public BadgeNotificationIconType IconType => iconType;
    public IReadOnlyReactiveProperty<int> Count => CurrentNotificationsCount;
    public IObservable<BadgeNotificationModel> Model => Count.Select(BadgeOf);

    protected ReactiveProperty<int> CurrentNotificationsCount { get; } = new();

    public virtual void Initialize()
    {
        // Clear ends earlier subscriptions but keeps the container usable, so a repeated
        // Initialize doesn't subscribe twice.
        _subscriptions.Clear();
        OnInitialize(_subscriptions);
    }

    public virtual void Dispose()
    {
        CurrentNotificationsCount.Dispose();
        _subscriptions.Dispose();
    }

    protected abstract void OnInitialize(CompositeDisposable subscriptions);

    protected BadgeNotificationModel BadgeOf(int count) =>
        count == 0 ? BadgeNotificationModel.Inactive : new(count, iconType);
}

/// <summary>Counts by how much a number has grown since the player last saw it.</summary>
public abstract class Notificator(BadgeNotificationIconType iconType)
    : NotificatorBase(iconType),
        IConsumableNotificator
{
    protected virtual int LastSeenValue { get; set; }

    /// <summary>
    /// Takes an amount, not a total: with 5 last seen and 7 now, UpdateCurrent gives 2, and
    /// Consume(2) moves the last seen value to 7 and the count to 0.
    /// </summary>
    public virtual void Consume(int value)
    {
        LastSeenValue += value;
        CurrentNotificationsCount.Value -= value;
    }

    protected virtual void UpdateCurrent(int value) =>
        CurrentNotificationsCount.Value = Math.Max(value - LastSeenValue, 0);
}
