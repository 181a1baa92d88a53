namespace Pexa.Meta.PresentationModels;

// Badges form a tree: a notificator counts the new things of one kind, a unit joins notificators, and an aggregator
// joins units into the badge of a tab or button. The container finds an object by the interfaces of its class, so each
// node has an interface of its own, by which a screen asks for that badge. This file lists the interfaces that add no
// members.

// Notificators.

public interface INewTauntNotificator : IPersistentCollectionNotificator;

public interface INewEmojiNotificator : IPersistentCollectionNotificator;

public interface INewAvatarNotificator : IPersistentCollectionNotificator;

public interface INewProfileFrameNotificator : IPersistentCollectionNotificator;

public interface INewProfileBackgroundNotificator : IPersistentCollectionNotificator;

public interface INewPickupNotificator : IPersistentCollectionNotificator;

public interface INewHeroesNotificator : IPersistentCollectionNotificator;

public interface IUnclaimedRoadmapRewardNotificator : IPersistentCollectionNotificator;

public interface INewFandraPassSeasonNotificator : IConsumableNotificator;

public interface IUnclaimedFandraPassRewardNotificator : IPersistentCollectionNotificator;

public interface IShopAdsNotificator : IPersistentCollectionNotificator;

public interface IFreeOfferVisitedNotificator : IPersistentCollectionNotificator;

public interface IGachaNotificator : IPersistentCollectionNotificator;

public interface IStoryQuestNotificator : ICollectionNotificator;

// Units.

public interface IProfileAvatarNotificatorUnit : ICustomizationNotificatorUnit;

public interface IProfileFrameNotificatorUnit : ICustomizationNotificatorUnit;

public interface IProfileBackgroundNotificatorUnit : ICustomizationNotificatorUnit;

public interface IRoadmapRewardNotificatorUnit : ICollectionNotificatorUnit;

public interface IFreeOfferVisitedNotificatorUnit : ICollectionNotificatorUnit;

// Aggregators.

public interface ICustomizationOrtellsNotificatorAggregator : INotificatorUnitAggregator;

public interface ICustomizationTauntsNotificatorAggregator : INotificatorUnitAggregator;

public interface ICustomizationPickupsNotificatorAggregator : INotificatorUnitAggregator;

public interface ICustomizationEmojisNotificatorAggregator : INotificatorUnitAggregator;

public interface ICustomizationModuleNotificatorAggregator : INotificatorUnitAggregator;

public interface IProfileAvatarNotificatorAggregator : INotificatorUnitAggregator;

public interface IProfileFrameNotificatorAggregator : INotificatorUnitAggregator;

public interface IProfileBackgroundNotificatorAggregator : INotificatorUnitAggregator;

public interface IProfileCustomizationNotificatorAggregator : INotificatorUnitAggregator;

public interface IFandraPassAggregator : INotificatorUnitAggregator;

public interface IShopNotificatorAggregator : INotificatorUnitAggregator;

public interface IGachaModuleNotificatorAggregator : INotificatorUnitAggregator;

public interface IStoryModuleNotificatorAggregator : INotificatorUnitAggregator;
