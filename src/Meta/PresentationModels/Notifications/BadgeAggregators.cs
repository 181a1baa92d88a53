/*
 * Declares which notificators feed the badge of each tab or button, while
 * NotificatorUnitAggregator does the counting. The classes here only pass their units and
 * showCount to it, so a badge is changed through its constructor arguments. An aggregator is
 * itself a unit, which lets the customization module and profile badges be built from other
 * aggregators. The base flattens such levels to distinct notificators and subscribes to those, so
 * a child's own Model and showCount have no effect on its parent.
 */
namespace Pexa.Meta.PresentationModels;

// Each aggregator is the badge of one tab or button. It adds up the badges of the units below it.

public sealed class CustomizationOrtellsNotificatorAggregator(ICustomizationHeroNotificatorUnit heroes)
    : NotificatorUnitAggregator(showCount: true, heroes),
        ICustomizationOrtellsNotificatorAggregator;

public sealed class CustomizationTauntsNotificatorAggregator(ICustomizationTauntNotificatorUnit taunts)
    : NotificatorUnitAggregator(showCount: true, taunts),
        ICustomizationTauntsNotificatorAggregator;

public sealed class CustomizationPickupsNotificatorAggregator(ICustomizationPickupNotificatorUnit pickups)
    : NotificatorUnitAggregator(showCount: true, pickups),
        ICustomizationPickupsNotificatorAggregator;

public sealed class CustomizationEmojisNotificatorAggregator(ICustomizationEmojiNotificatorUnit emojis)
    : NotificatorUnitAggregator(showCount: true, emojis),
        ICustomizationEmojisNotificatorAggregator;

/// <summary>
/// The order of the arguments matters: the first notificator with a count sets the icon type, and
/// only counts of that type are added. Three new heroes and two new taunts of the same type give 5.
/// </summary>
public sealed class CustomizationModuleNotificatorAggregator(
    ICustomizationOrtellsNotificatorAggregator heroes,
    ICustomizationTauntsNotificatorAggregator taunts,
    ICustomizationPickupsNotificatorAggregator pickups,
    ICustomizationEmojisNotificatorAggregator emojis
)
    : NotificatorUnitAggregator(showCount: true, heroes, taunts, pickups, emojis),
        ICustomizationModuleNotificatorAggregator;

public sealed class ProfileAvatarNotificatorAggregator(IProfileAvatarNotificatorUnit avatars)
    : NotificatorUnitAggregator(showCount: true, avatars),
        IProfileAvatarNotificatorAggregator;

public sealed class ProfileFrameNotificatorAggregator(IProfileFrameNotificatorUnit frames)
    : NotificatorUnitAggregator(showCount: true, frames),
        IProfileFrameNotificatorAggregator;

public sealed class ProfileBackgroundNotificatorAggregator(IProfileBackgroundNotificatorUnit backgrounds)
    : NotificatorUnitAggregator(showCount: true, backgrounds),
        IProfileBackgroundNotificatorAggregator;

public sealed class ProfileCustomizationNotificatorAggregator(
    IProfileAvatarNotificatorAggregator avatars,
    IProfileFrameNotificatorAggregator frames,
    IProfileBackgroundNotificatorAggregator backgrounds
)
    : NotificatorUnitAggregator(showCount: true, avatars, frames, backgrounds),
        IProfileCustomizationNotificatorAggregator;

/// <summary>
/// With showCount false, a Default icon stays a plain dot, though the count is still summed
/// underneath.
/// </summary>
public sealed class FandraPassAggregator(IFandraPassNotificatorUnit season, IFandraPassRewardNotificatorUnit rewards)
    : NotificatorUnitAggregator(showCount: false, season, rewards),
        IFandraPassAggregator;

/// <summary>
/// The shop unit already contains a free offer notificator. When both units hold the same instance,
/// it is counted once: one ad and two free offers of the same icon type give 3, not 5.
/// </summary>
public sealed class ShopNotificatorAggregator(IShopNotificatorUnit shop, IFreeOfferVisitedNotificatorUnit freeOffers)
    : NotificatorUnitAggregator(showCount: true, shop, freeOffers),
        IShopNotificatorAggregator;

public sealed class GachaModuleNotificatorAggregator(IGachaNotificatorUnit gacha)
    : NotificatorUnitAggregator(showCount: true, gacha),
        IGachaModuleNotificatorAggregator;

public sealed class StoryModuleNotificatorAggregator(IStoryQuestNotificatorUnit quests)
    : NotificatorUnitAggregator(showCount: true, quests),
        IStoryModuleNotificatorAggregator;
