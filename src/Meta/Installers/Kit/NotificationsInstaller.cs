/*
 * Sets up the notification badges for the Meta context. The storage comes first, followed by the
 * notificators that detect something new or unclaimed, the units and the aggregators. Each type is
 * registered once, so everything in the container that asks for a notificator shares the same
 * instance and its state. BindNotificator adds the icon type that the notificators need; units and
 * aggregators go straight to the container.
 */
namespace Pexa.Meta.Installers;

/// <summary>Binds the tree of notification badges, from its sources upwards. It starts with the menus, when the player
/// is known, but before the screens.</summary>
[InstallIn(Contexts.Meta, InstallStep.PlayerState)]
public sealed class NotificationsInstaller : Installer
{
    public override void InstallBindings()
    {
        // The two interfaces serve different callers: badge code asks for the storage, and the
        // container's start-up uses IInitializable.
        Container.Single<NotificationsKeyValueStorage>().As<INotificationsKeyValueStorage, IInitializable>();

        // No call here names an icon type, so each notificator gets
        // BadgeNotificationIconType.Default.
        BindNotificator<NewHeroesNotificator>();
        BindNotificator<NewTauntNotificator>();
        BindNotificator<NewEmojiNotificator>();
        BindNotificator<NewAvatarNotificator>();
        BindNotificator<NewProfileFrameNotificator>();
        BindNotificator<NewProfileBackgroundNotificator>();
        BindNotificator<NewPickupNotificator>();
        BindNotificator<UnclaimedRoadmapRewardNotificator>();
        BindNotificator<NewFandraPassSeasonNotificator>();
        BindNotificator<UnclaimedFandraPassRewardNotificator>();
        BindNotificator<ShopAdsNotificator>();
        BindNotificator<FreeOfferVisitedNotificator>();
        BindNotificator<GachaNotificator>();
        BindNotificator<StoryQuestNotificator>();

        // There are fourteen units for the fourteen notificators above. A new kind of badge needs
        // a line in both lists.
        Container.Single<CustomizationHeroNotificatorUnit>();
        Container.Single<CustomizationTauntNotificatorUnit>();
        Container.Single<CustomizationPickupNotificatorUnit>();
        Container.Single<CustomizationEmojiNotificatorUnit>();
        Container.Single<ProfileAvatarNotificatorUnit>();
        Container.Single<ProfileFrameNotificatorUnit>();
        Container.Single<ProfileBackgroundNotificatorUnit>();
        Container.Single<RoadmapRewardNotificatorUnit>();
        Container.Single<FandraPassNotificatorUnit>();
        Container.Single<FandraPassRewardNotificatorUnit>();
        Container.Single<ShopNotificatorUnit>();
        Container.Single<FreeOfferVisitedNotificatorUnit>();
        Container.Single<GachaNotificatorUnit>();
        Container.Single<StoryQuestNotificatorUnit>();

        // There are thirteen aggregators, as some cover a whole module or profile and the roadmap
        // reward has no line here.
        Container.Single<CustomizationOrtellsNotificatorAggregator>();
        Container.Single<CustomizationTauntsNotificatorAggregator>();
        Container.Single<CustomizationPickupsNotificatorAggregator>();
        Container.Single<CustomizationEmojisNotificatorAggregator>();
        Container.Single<CustomizationModuleNotificatorAggregator>();
        Container.Single<ProfileAvatarNotificatorAggregator>();
        Container.Single<ProfileFrameNotificatorAggregator>();
        Container.Single<ProfileBackgroundNotificatorAggregator>();
        Container.Single<ProfileCustomizationNotificatorAggregator>();
        Container.Single<FandraPassAggregator>();
        Container.Single<ShopNotificatorAggregator>();
        Container.Single<GachaModuleNotificatorAggregator>();
        Container.Single<StoryModuleNotificatorAggregator>();
    }

    /// <summary>
    /// Pass another icon type to give a single notificator a different look; the parameter's
    /// default keeps the calls above short. The constraint rejects types that don't implement
    /// INotificator.
    /// </summary>
    void BindNotificator<T>(BadgeNotificationIconType badgeNotificationIconType = BadgeNotificationIconType.Default)
        where T : class, INotificator => Container.Single<T>().With(badgeNotificationIconType);
}
