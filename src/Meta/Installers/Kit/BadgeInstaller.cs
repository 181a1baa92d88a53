/*
 * Registers the badges of the menus in three layers: notificators, which are the sources, then
 * units, then aggregators. All are single instances in the Meta container, next to the key-value
 * storage. Source gives the notificators their icon type, while the other two layers are bound
 * without arguments.
 */
using Engine.Injection;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Installers;

/// <summary>The badge tree, from its sources up. It starts with the menus, when the player is known, and before their screens.</summary>
[InstallIn(Contexts.Meta, InstallStep.PlayerState)]
public sealed class BadgeInstaller : Installer
{
    public override void InstallBindings()
    {
        // Exposed under two interfaces: the one through which values are stored, and
        // IInitializable for its start-up step.
        Container.Single<NotificationsKeyValueStorage>().As<INotificationsKeyValueStorage, IInitializable>();

        // A type listed here must implement INotificator and take a BadgeNotificationIconType,
        // because Source hands one over.
        Source<NewHeroesNotificator>();
        Source<NewTauntNotificator>();
        Source<NewEmojiNotificator>();
        Source<NewAvatarNotificator>();
        Source<NewProfileFrameNotificator>();
        Source<NewProfileBackgroundNotificator>();
        Source<NewPickupNotificator>();
        Source<UnclaimedRoadmapRewardNotificator>();
        Source<NewFandraPassSeasonNotificator>();
        Source<UnclaimedFandraPassRewardNotificator>();
        Source<ShopAdsNotificator>();
        Source<FreeOfferVisitedNotificator>();
        Source<GachaNotificator>();
        Source<StoryQuestNotificator>();

        // By name, each source above has one unit here: NewHeroesNotificator, for example, goes
        // with CustomizationHeroNotificatorUnit.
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

        // This layer isn't one to one. Customization and profile each have an aggregator besides
        // those for their kinds of item, and the roadmap reward has none of its own.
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
    /// The icon type is passed as an explicit argument, so the container needs no binding for the
    /// enum.
    /// </summary>
    void Source<T>()
        where T : class, INotificator => Container.Single<T>().With(BadgeNotificationIconType.Default);
}
