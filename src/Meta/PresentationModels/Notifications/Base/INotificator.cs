namespace Pexa.Meta.PresentationModels;

/// <summary>Counts the new things of one kind, such as new taunts.</summary>
public interface INotificator : IBaseNotificator, IInitializable, IDisposable
{
    IReadOnlyReactiveProperty<int> Count { get; }
    BadgeNotificationIconType IconType { get; }
}

public interface IConsumableNotificatorBase
{
    /// <summary>Marks the value as seen by the player.</summary>
    void Consume(int value);
}

public interface IConsumableNotificator : INotificator, IConsumableNotificatorBase;

public interface IFilterableNotificator
{
    /// <summary>
    /// The number of ids in the filter that the player has not seen, whether they have a badge at present or not.
    /// </summary>
    IObservable<BadgeNotificationModel> GetFilteredModel(IEnumerable<int> filter, bool showCount);

    /// <summary>Returns those of the ids that the player has not seen.</summary>
    HashSet<int> GetNotConsumedNotificationsIds(IEnumerable<int> ids);
}

/// <summary>A notificator that knows each new thing by its id, so that single items can have badges too.</summary>
public interface ICollectionNotificator : INotificator, IFilterableNotificator
{
    /// <summary>Marks a new thing as seen, which removes its badge. An id without a badge is ignored.</summary>
    void Consume(int id);

    /// <summary>Forgets that the id was seen, so that it gets a badge when it next turns up.</summary>
    void RemoveConsumedNotificator(int id);
    IObservable<BadgeNotificationModel> GetItemModel(int id);

    /// <summary>The ids of the new things, which have a badge.</summary>
    IReadOnlyReactiveCollection<int> Collection { get; }
    void ConsumeAllActive();
}

public interface IPersistentCollectionNotificator : ICollectionNotificator;

/// <summary>One badge that is fed by several notificators.</summary>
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
