using Pexa.Meta.Platform.Common;

namespace Pexa.Meta.PresentationModels;

/// <summary>Their names are the keys in the file.</summary>
public enum NotificatorKey
{
    NewHero,
    NewTaunt,
    NewPickup,
    NewEmoji,
    NewAvatar,
    NewProfileFrame,
    NewProfileBackground,
    UnclaimedRoadmapReward,
    NewFandraPassSeason,
    UnclaimedFandraPassRewards,
    NewQuest,
    ShopAdsCard,
    CompletedQuest,
    FreeOffer,
    NewGacha,
}

public interface INotificationsKeyValueStorage : IKeyValueStorage;

/// <summary>What the player has seen.</summary>
public sealed class NotificationsKeyValueStorage() : KeyValueStorage("notifications.dat"), INotificationsKeyValueStorage
{
    /// <summary>A damaged value counts as none.</summary>
    public override bool TryGetValue<T>(string key, out T? value)
        where T : default
    {
        try
        {
            return base.TryGetValue(key, out value);
        }
        catch (Newtonsoft.Json.JsonException error)
        {
            Log.Warning($"What was seen of '{key}' is forgotten: {error.Message}");
            Remove(key);
            value = default;
            return false;
        }
    }

    public override void Clear() => throw new InvalidOperationException("Attempt to clear notifications");
}

/// <summary>Remembers what was seen from one start to the next.</summary>
public abstract class PersistentCollectionNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType
) : CollectionNotificator(iconType), IPersistentCollectionNotificator
{
    protected abstract NotificatorKey GetValueKey { get; }
    protected INotificationsKeyValueStorage KeyValueStorage => storage;

    protected override HashSet<int>? Consumed
    {
        get => storage.Get<HashSet<int>>(GetValueKey.ToString());
        set => storage.Add(GetValueKey.ToString(), value);
    }

    public override void Consume(int id)
    {
        if (!Collection.Contains(id))
            return;
        ConsumeWithoutSave(id);
        Save();
    }

    /// <summary>It reaches the file with the next save of any badge.</summary>
    public void ConsumeWithoutSave(int id) => base.Consume(id);

    public override void RemoveConsumedNotificators(IReadOnlyCollection<int> ids)
    {
        base.RemoveConsumedNotificators(ids);
        if (Consumed != null)
            Save();
    }

    public void Save() => storage.Save();

    protected override void SetPossibleNotificationTargets(IEnumerable<int> ids, bool setAsConsumed)
    {
        var isFirstSight = Consumed == null;
        base.SetPossibleNotificationTargets(ids, setAsConsumed);
        if (isFirstSight && setAsConsumed)
            Save();
    }
}

/// <summary>Notifies when one value, such as the season, has become another, until that is seen.</summary>
public abstract class PersistentNotificator(INotificationsKeyValueStorage storage, BadgeNotificationIconType iconType)
    : NotificatorBase(iconType),
        IConsumableNotificator
{
    protected abstract NotificatorKey GetValueKey { get; }

    protected PersistentValue? LastValue => storage.Get<PersistentValue>(GetValueKey.ToString());

    public override void Initialize()
    {
        if (LastValue is { Consumed: false })
            CurrentNotificationsCount.Value = 1;
        base.Initialize();
    }

    /// <param name="value">Counts only when none is known yet.</param>
    public virtual void Consume(int value) => Store(new PersistentValue(LastValue?.Hashcode ?? value, Consumed: true));

    protected void UpdateCurrent(int value)
    {
        if (LastValue?.Hashcode != value)
            Store(new PersistentValue(value, Consumed: false));
    }

    /// <summary>The first value of all counts as seen.</summary>
    protected void InitOrUpdate(int value)
    {
        if (LastValue == null)
            Consume(value);
        else
            UpdateCurrent(value);
    }

    void Store(PersistentValue value)
    {
        storage.Add(GetValueKey.ToString(), value);
        CurrentNotificationsCount.Value = value.Consumed ? 0 : 1;
        storage.Save();
    }

    public sealed record PersistentValue(int Hashcode, bool Consumed);
}
