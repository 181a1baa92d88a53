using Pexa.Meta.Platform.Common;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Identifies a notificator in the file of seen things. The names are written to that file, so they must not change.
/// </summary>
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

/// <summary>The file that records which new things the player has seen.</summary>
public sealed class NotificationsKeyValueStorage() : KeyValueStorage("notifications.dat"), INotificationsKeyValueStorage
{
    /// <summary>Reads a value. One that can't be parsed is removed and counts as missing.</summary>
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

/// <summary>
/// A collection notificator that records in a file what the player has seen, so that it is still known at the next
/// start.
/// </summary>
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

    /// <summary>
    /// Marks the id as seen in memory only. It is written to the file when any notificator next saves.
    /// </summary>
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
        var isFirstTime = Consumed == null;
        base.SetPossibleNotificationTargets(ids, setAsConsumed);
        if (isFirstTime && setAsConsumed)
            Save();
    }
}

/// <summary>
/// Shows a badge when a single value, such as the season's id, has changed, until the player has seen the change.
/// </summary>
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

    /// <param name="value">The value to record as seen if none was recorded before; otherwise it is ignored.</param>
    public virtual void Consume(int value) => Store(new PersistentValue(LastValue?.Hashcode ?? value, Consumed: true));

    protected void UpdateCurrent(int value)
    {
        if (LastValue?.Hashcode != value)
            Store(new PersistentValue(value, Consumed: false));
    }

    /// <summary>Records the value. The very first one counts as seen, each later change gets a badge.</summary>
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
