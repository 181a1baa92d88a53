using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// New items among those that the player owns of one kind. Items owned when this first runs are not new.
/// </summary>
public abstract class BaseNewNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state,
    CustomizationType customizationType
) : PersistentCollectionNotificator(storage, iconType)
{
    protected override void OnInitialize(CompositeDisposable subscriptions) =>
        subscriptions.Add(
            state
                .Observe(player => player.PlayerCustomization)
                .Subscribe(_ =>
                    SetPossibleNotificationTargets(
                        state.State.CustomizationByType(customizationType),
                        setAsConsumed: true
                    )
                )
        );
}

public sealed class NewTauntNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state
) : BaseNewNotificator(storage, iconType, state, CustomizationType.Taunt), INewTauntNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.NewTaunt;
}

public sealed class NewEmojiNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state
) : BaseNewNotificator(storage, iconType, state, CustomizationType.Emoji), INewEmojiNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.NewEmoji;
}

public sealed class NewAvatarNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state
) : BaseNewNotificator(storage, iconType, state, CustomizationType.Avatar), INewAvatarNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.NewAvatar;
}

public sealed class NewProfileFrameNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state
) : BaseNewNotificator(storage, iconType, state, CustomizationType.Frame), INewProfileFrameNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.NewProfileFrame;
}

public sealed class NewProfileBackgroundNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state
) : BaseNewNotificator(storage, iconType, state, CustomizationType.Bg), INewProfileBackgroundNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.NewProfileBackground;
}

public sealed class NewPickupNotificator(
    INotificationsKeyValueStorage storage,
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator
) : PersistentCollectionNotificator(storage, iconType), INewPickupNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.NewPickup;

    IEnumerable<int> Owned => state.State.CustomizationByType(CustomizationType.PickupSkin);

    protected override void OnInitialize(CompositeDisposable subscriptions)
    {
        var defaults = mediator.Dispatch(new CustomizationQuery.GetDefaultPickups()).Values.Select(pickup => pickup.Id);
        SetPossibleNotificationTargets(defaults.Concat(Owned), setAsConsumed: true);
        subscriptions.Add(
            state
                .Observe(player => player.PlayerCustomization)
                .Skip(1)
                .Subscribe(_ => SetPossibleNotificationTargets(Owned, setAsConsumed: true))
        );
    }
}

public sealed class NewHeroesNotificator(
    INotificationsKeyValueStorage storage,
    IHeroUnitsCollection heroUnits,
    BadgeNotificationIconType iconType
) : PersistentCollectionNotificator(storage, iconType), INewHeroesNotificator
{
    protected override NotificatorKey GetValueKey => NotificatorKey.NewHero;

    IEnumerable<int> Unlocked =>
        heroUnits.GetFilteredCollection(unlocked: true).Select(hero => hero.StaticHeroModel.Id);

    protected override void OnInitialize(CompositeDisposable subscriptions)
    {
        SetPossibleNotificationTargets(Unlocked, setAsConsumed: true);
        subscriptions.Add(
            heroUnits.OnHeroUnlocked.Subscribe(_ => SetPossibleNotificationTargets(Unlocked, setAsConsumed: false))
        );
    }
}
