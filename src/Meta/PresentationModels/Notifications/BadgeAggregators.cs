namespace Pexa.Meta.PresentationModels;

// The top of the badge tree: one for each tab and button that wears a badge.

public interface ICustomizationOrtellsNotificatorAggregator : INotificatorUnitAggregator;

public sealed class CustomizationOrtellsNotificatorAggregator(ICustomizationHeroNotificatorUnit heroes)
    : NotificatorUnitAggregator(showCount: true, heroes),
        ICustomizationOrtellsNotificatorAggregator;

public interface ICustomizationTauntsNotificatorAggregator : INotificatorUnitAggregator;

public sealed class CustomizationTauntsNotificatorAggregator(ICustomizationTauntNotificatorUnit taunts)
    : NotificatorUnitAggregator(showCount: true, taunts),
        ICustomizationTauntsNotificatorAggregator;

public interface ICustomizationPickupsNotificatorAggregator : INotificatorUnitAggregator;

public sealed class CustomizationPickupsNotificatorAggregator(ICustomizationPickupNotificatorUnit pickups)
    : NotificatorUnitAggregator(showCount: true, pickups),
        ICustomizationPickupsNotificatorAggregator;

public interface ICustomizationEmojisNotificatorAggregator : INotificatorUnitAggregator;

public sealed class CustomizationEmojisNotificatorAggregator(ICustomizationEmojiNotificatorUnit emojis)
    : NotificatorUnitAggregator(showCount: true, emojis),
        ICustomizationEmojisNotificatorAggregator;

public interface ICustomizationModuleNotificatorAggregator : INotificatorUnitAggregator;

public sealed class CustomizationModuleNotificatorAggregator(
    ICustomizationOrtellsNotificatorAggregator heroes,
    ICustomizationTauntsNotificatorAggregator taunts,
    ICustomizationPickupsNotificatorAggregator pickups,
    ICustomizationEmojisNotificatorAggregator emojis
)
    : NotificatorUnitAggregator(showCount: true, heroes, taunts, pickups, emojis),
        ICustomizationModuleNotificatorAggregator;

public interface IProfileAvatarNotificatorAggregator : INotificatorUnitAggregator;

public sealed class ProfileAvatarNotificatorAggregator(IProfileAvatarNotificatorUnit avatars)
    : NotificatorUnitAggregator(showCount: true, avatars),
        IProfileAvatarNotificatorAggregator;

public interface IProfileFrameNotificatorAggregator : INotificatorUnitAggregator;

public sealed class ProfileFrameNotificatorAggregator(IProfileFrameNotificatorUnit frames)
    : NotificatorUnitAggregator(showCount: true, frames),
        IProfileFrameNotificatorAggregator;

public interface IProfileBackgroundNotificatorAggregator : INotificatorUnitAggregator;

public sealed class ProfileBackgroundNotificatorAggregator(IProfileBackgroundNotificatorUnit backgrounds)
    : NotificatorUnitAggregator(showCount: true, backgrounds),
        IProfileBackgroundNotificatorAggregator;

public interface IProfileCustomizationNotificatorAggregator : INotificatorUnitAggregator;

public sealed class ProfileCustomizationNotificatorAggregator(
    IProfileAvatarNotificatorAggregator avatars,
    IProfileFrameNotificatorAggregator frames,
    IProfileBackgroundNotificatorAggregator backgrounds
)
    : NotificatorUnitAggregator(showCount: true, avatars, frames, backgrounds),
        IProfileCustomizationNotificatorAggregator;

public interface IFandraPassAggregator : INotificatorUnitAggregator;

public sealed class FandraPassAggregator(IFandraPassNotificatorUnit season, IFandraPassRewardNotificatorUnit rewards)
    : NotificatorUnitAggregator(showCount: false, season, rewards),
        IFandraPassAggregator;

public interface IShopNotificatorAggregator : INotificatorUnitAggregator;

public sealed class ShopNotificatorAggregator(IShopNotificatorUnit shop, IFreeOfferVisitedNotificatorUnit freeOffers)
    : NotificatorUnitAggregator(showCount: true, shop, freeOffers),
        IShopNotificatorAggregator;

public interface IGachaModuleNotificatorAggregator : INotificatorUnitAggregator;

public sealed class GachaModuleNotificatorAggregator(IGachaNotificatorUnit gacha)
    : NotificatorUnitAggregator(showCount: true, gacha),
        IGachaModuleNotificatorAggregator;

public interface IStoryModuleNotificatorAggregator : INotificatorUnitAggregator;

public sealed class StoryModuleNotificatorAggregator(IStoryQuestNotificatorUnit quests)
    : NotificatorUnitAggregator(showCount: true, quests),
        IStoryModuleNotificatorAggregator;
