namespace Pexa.Meta.PresentationModels;

/// <summary>Counts one kind of thing that is new.</summary>
public interface INotificator : IBaseNotificator, IInitializable, IDisposable
{
    IReadOnlyReactiveProperty<int> Count { get; }
    BadgeNotificationIconType IconType { get; }
}

public interface IConsumableNotificatorBase
{
    /// <summary>The player has seen it.</summary>
    void Consume(int value);
}

public interface IConsumableNotificator : INotificator, IConsumableNotificatorBase;

public interface IFilterableNotificator
{
    /// <summary>Counts those of the ids that have not been seen, whether they notify or not.</summary>
    IObservable<BadgeNotificationModel> GetFilteredModel(IEnumerable<int> filter, bool showCount);
    HashSet<int> GetNotConsumedNotificationsIds(IEnumerable<int> ids);
}

/// <summary>Knows the new things by their ids.</summary>
public interface ICollectionNotificator : INotificator, IFilterableNotificator
{
    /// <summary>An id that does not notify is not marked as seen.</summary>
    void Consume(int id);

    /// <summary>The id notifies again when it is next offered.</summary>
    void RemoveConsumedNotificator(int id);
    IObservable<BadgeNotificationModel> GetItemModel(int id);

    /// <summary>The ids that notify.</summary>
    IReadOnlyReactiveCollection<int> Collection { get; }
    void ConsumeAllActive();
}

public interface IPersistentCollectionNotificator : ICollectionNotificator;

/// <summary>Several sources behind one badge.</summary>
public interface INotificatorUnit : IBaseNotificator
{
    IReadOnlyList<INotificator> Notificators { get; }
}

public interface INotificatorUnitAggregator : INotificatorUnit;

public interface ICollectionNotificatorUnit : INotificatorUnit, IFilterableNotificator
{
    IObservable<BadgeNotificationModel> GetItemModel(int id);
    void ConsumeAll();
}
