namespace Pexa.Meta.PresentationModels;

// The container hands an object out by the interfaces of its class. Each part of the badge tree has one of its own, so
// that a screen can ask for the badge that it means. Those that add nothing to what they extend are listed here.

// Sources.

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
