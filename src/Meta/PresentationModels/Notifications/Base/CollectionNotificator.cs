namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Keeps the ids of new things. "Consumed" ids are those that the player has seen. They are remembered only until the
/// game is closed; see <see cref="PersistentCollectionNotificator"/>.
/// </summary>
public abstract class CollectionNotificator(BadgeNotificationIconType iconType)
    : NotificatorBase(iconType),
        ICollectionNotificator
{
    readonly ReactiveCollection<int> _newIds = [];
    readonly ReactiveEvent<Unit> _onConsumedItemRemoved = new();

    public IReadOnlyReactiveCollection<int> Collection => _newIds;

    /// <summary>
    /// Ids that the player has seen; null until the first is. The set is replaced on each change, never modified, so
    /// that a deriving class can store it in the setter.
    /// </summary>
    protected virtual HashSet<int>? Consumed { get; set; }

    /// <summary>Fires at once, and whenever an id becomes new, seen or unseen.</summary>
    IObservable<Unit> Changes => _newIds.Counts.AsSignal().Merge(_onConsumedItemRemoved);

    public IObservable<BadgeNotificationModel> GetItemModel(int id) =>
        Changes.Select(_ => BadgeOf(_newIds.Contains(id) && !IsConsumed(id) ? 1 : 0));

    public IObservable<BadgeNotificationModel> GetFilteredModel(IEnumerable<int> filter, bool showCount) =>
        Changes.Select(_ => BadgeOf(filter.Count(id => !IsConsumed(id))).Numbered(showCount));

    public HashSet<int> GetNotConsumedNotificationsIds(IEnumerable<int> ids) => [.. ids.Where(id => !IsConsumed(id))];

    public virtual void Consume(int id)
    {
        if (!_newIds.Contains(id))
            return;
        Consumed = [.. Consumed ?? [], id];
        Remove(id);
    }

    public void ConsumeAllActive()
    {
        foreach (var id in _newIds.ToArray())
            Consume(id);
    }

    public void RemoveConsumedNotificator(int id) => RemoveConsumedNotificators([id]);

    public virtual void RemoveConsumedNotificators(IReadOnlyCollection<int> ids)
    {
        if (Consumed is not { } consumed || !consumed.Overlaps(ids))
            return;
        Consumed = [.. consumed.Except(ids)];
        _onConsumedItemRemoved.Raise();
    }

    public override void Dispose()
    {
        base.Dispose();
        _onConsumedItemRemoved.Complete();
    }

    /// <summary>
    /// Sets which ids exist. Those that the player has not seen get a badge, and ids that are missing here lose theirs.
    /// </summary>
    /// <param name="setAsConsumed">
    /// Whether all ids count as seen when nothing has been recorded yet, so that a new player starts without badges.
    /// </param>
    protected virtual void SetPossibleNotificationTargets(IEnumerable<int> ids, bool setAsConsumed)
    {
        var existingIds = ids.Distinct().ToArray();
        if (setAsConsumed && Consumed == null)
            Consumed = [.. existingIds];
        var unseenIds = GetNotConsumedNotificationsIds(existingIds);
        foreach (var id in existingIds.Where(id => unseenIds.Contains(id) && !_newIds.Contains(id)))
        {
            CurrentNotificationsCount.Value = _newIds.Count + 1;
            _newIds.Add(id);
        }
        foreach (var id in _newIds.Except(unseenIds).Reverse().ToArray())
            Remove(id);
    }

    bool IsConsumed(int id) => Consumed?.Contains(id) == true;

    void Remove(int id)
    {
        CurrentNotificationsCount.Value = _newIds.Count - 1;
        _newIds.Remove(id);
    }
}
