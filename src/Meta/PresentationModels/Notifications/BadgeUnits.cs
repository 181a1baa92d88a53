/*
 * Ties each kind of notificator to a unit that turns it into a badge, leaving the combining and
 * consuming to the bases NotificatorUnit and CollectionNotificatorUnit. The constructor argument
 * goes to the base and, where a unit has a typed property, is returned by it too, so consuming an
 * id through that property also updates the unit's badge. Units keep no record of what was seen;
 * two units that are given the same notificator therefore show and clear the same things.
 */
namespace Pexa.Meta.PresentationModels;

// The units of the badge tree (see BadgeInterfaces.cs). Screens read the badges of single items from a unit, and mark a
// whole section as seen through it.

/// <summary>The badge of one kind of profile decoration: the avatars, the frames or the backgrounds.</summary>
public interface ICustomizationNotificatorUnit : ICollectionNotificatorUnit
{
    /// <summary>
    /// Typed as the common interface, so that code written for one kind of decoration also works
    /// for the other two.
    /// </summary>
    ICollectionNotificator NewCustomizationNotificator { get; }
}

public interface ICustomizationHeroNotificatorUnit : ICollectionNotificatorUnit
{
    INewHeroesNotificator NewHeroesNotificator { get; }
}

public sealed class CustomizationHeroNotificatorUnit(INewHeroesNotificator source)
    : CollectionNotificatorUnit(source),
        ICustomizationHeroNotificatorUnit
{
    public INewHeroesNotificator NewHeroesNotificator => source;
}

public interface ICustomizationTauntNotificatorUnit : ICollectionNotificatorUnit
{
    INewTauntNotificator NewTauntNotificator { get; }
}

public sealed class CustomizationTauntNotificatorUnit(INewTauntNotificator source)
    : CollectionNotificatorUnit(source),
        ICustomizationTauntNotificatorUnit
{
    public INewTauntNotificator NewTauntNotificator => source;
}

public interface ICustomizationPickupNotificatorUnit : ICollectionNotificatorUnit
{
    INewPickupNotificator NewPickupNotificator { get; }
}

public sealed class CustomizationPickupNotificatorUnit(INewPickupNotificator source)
    : CollectionNotificatorUnit(source),
        ICustomizationPickupNotificatorUnit
{
    public INewPickupNotificator NewPickupNotificator => source;
}

public interface ICustomizationEmojiNotificatorUnit : ICollectionNotificatorUnit
{
    INewEmojiNotificator NewEmojiNotificator { get; }
}

public sealed class CustomizationEmojiNotificatorUnit(INewEmojiNotificator source)
    : CollectionNotificatorUnit(source),
        ICustomizationEmojiNotificatorUnit
{
    public INewEmojiNotificator NewEmojiNotificator => source;
}

public sealed class ProfileAvatarNotificatorUnit(INewAvatarNotificator source)
    : CollectionNotificatorUnit(source),
        IProfileAvatarNotificatorUnit
{
    public ICollectionNotificator NewCustomizationNotificator => source;
}

public sealed class ProfileFrameNotificatorUnit(INewProfileFrameNotificator source)
    : CollectionNotificatorUnit(source),
        IProfileFrameNotificatorUnit
{
    public ICollectionNotificator NewCustomizationNotificator => source;
}

public sealed class ProfileBackgroundNotificatorUnit(INewProfileBackgroundNotificator source)
    : CollectionNotificatorUnit(source),
        IProfileBackgroundNotificatorUnit
{
    public ICollectionNotificator NewCustomizationNotificator => source;
}

/// <summary>
/// Has no typed property; the notificator is reached through Notificators or through the members of
/// the base.
/// </summary>
public sealed class RoadmapRewardNotificatorUnit(IUnclaimedRoadmapRewardNotificator source)
    : CollectionNotificatorUnit(source),
        IRoadmapRewardNotificatorUnit;

/// <summary>
/// Not a collection unit, because its notificator is consumed by value and knows no ids. It
/// therefore has no item badges and no ConsumeAll; marking as seen goes through Consume on the
/// property.
/// </summary>
public interface IFandraPassNotificatorUnit : INotificatorUnit
{
    INewFandraPassSeasonNotificator NewFandraPassSeasonNotificator { get; }
}

public sealed class FandraPassNotificatorUnit(INewFandraPassSeasonNotificator source)
    : NotificatorUnit(source),
        IFandraPassNotificatorUnit
{
    public INewFandraPassSeasonNotificator NewFandraPassSeasonNotificator => source;
}

public interface IFandraPassRewardNotificatorUnit : ICollectionNotificatorUnit
{
    IUnclaimedFandraPassRewardNotificator UnclaimedFandraPassRewardNotificator { get; }
}

public sealed class FandraPassRewardNotificatorUnit(IUnclaimedFandraPassRewardNotificator source)
    : CollectionNotificatorUnit(source),
        IFandraPassRewardNotificatorUnit
{
    public IUnclaimedFandraPassRewardNotificator UnclaimedFandraPassRewardNotificator => source;
}

public interface IShopNotificatorUnit : ICollectionNotificatorUnit
{
    IShopAdsNotificator AdsNotificator { get; }
    IFreeOfferVisitedNotificator FreeOfferVisitedNotificator { get; }
}

/// <summary>
/// Ads come first, so their icon type wins when both have counts. An item badge asks both
/// notificators about the same id, so an id that is new in both counts as 2 if the icon types
/// match. GetNotConsumedNotificationsIds merges both answers: an id seen as an ad but not as a free
/// offer is still returned.
/// </summary>
public sealed class ShopNotificatorUnit(IShopAdsNotificator ads, IFreeOfferVisitedNotificator freeOffers)
    : CollectionNotificatorUnit(ads, freeOffers),
        IShopNotificatorUnit
{
    public IShopAdsNotificator AdsNotificator => ads;
    public IFreeOfferVisitedNotificator FreeOfferVisitedNotificator => freeOffers;
}

/// <summary>
/// Covers the free offers alone. When it shares its notificator with the shop unit, ConsumeAll here
/// also clears the free offers from the shop's badge, but leaves the ads.
/// </summary>
public sealed class FreeOfferVisitedNotificatorUnit(IFreeOfferVisitedNotificator source)
    : CollectionNotificatorUnit(source),
        IFreeOfferVisitedNotificatorUnit;

public interface IGachaNotificatorUnit : ICollectionNotificatorUnit
{
    IGachaNotificator NewGachaNotificator { get; }
}

public sealed class GachaNotificatorUnit(IGachaNotificator source)
    : CollectionNotificatorUnit(source),
        IGachaNotificatorUnit
{
    public IGachaNotificator NewGachaNotificator => source;
}

public interface IStoryQuestNotificatorUnit : ICollectionNotificatorUnit
{
    IStoryQuestNotificator StoryQuestNotificator { get; }
}

/// <summary>
/// The source is a plain ICollectionNotificator, not the persistent kind that the other collection
/// units take, so its type doesn't promise that seen quests are remembered after a restart.
/// </summary>
public sealed class StoryQuestNotificatorUnit(IStoryQuestNotificator source)
    : CollectionNotificatorUnit(source),
        IStoryQuestNotificatorUnit
{
    public IStoryQuestNotificator StoryQuestNotificator => source;
}
