using Pexa.Meta.Models.Profile;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The card that presents a player. Values that are not observable are read when a view binds the card.
/// </summary>
public interface IHeroStatisticCardModel : IObservableAvatar
{
    NamedValuePresentationModel TopValue { get; }
    NamedValuePresentationModel MidValue { get; }
    NamedValuePresentationModel BotValue { get; }
    IObservable<LabelModel> PlayerDisplayName { get; }
    IObservable<LabelModel> RoadmapLevel { get; }
    LabelModel PlayerRank { get; }
    RoadmapRankLabelPresentationModel RoadmapRank { get; }
    IObservable<ProfileCustomization> BackgroundPath { get; }
    IObservable<ProfileCustomization> FramePath { get; }

    /// <summary>The player's toys, one at a time; null if they have none.</summary>
    IObservable<IPickupCardPresentationModel?> Pickup { get; }

    /// <summary>The toy that is being replaced by <see cref="Pickup"/>, for the animation.</summary>
    IObservable<IPickupCardPresentationModel?> SecondaryPickup { get; }
    IObservable<Unit> OnAnimatePickup { get; }
    void ScrollPickups();
}

/// <summary>A card that can preview profile items that the player doesn't wear.</summary>
public interface IModifiedHeroStatisticCard : IHeroStatisticCardModel
{
    void SetAvatar(int id);
    void SetBackground(int id);
    void SetFrame(int id);
}

public interface IHeroStatisticCardModelFactory
{
    IModifiedHeroStatisticCard CreateForPlayer();
}

public sealed class HeroStatisticCardModelFactory(
    IProfileDataProvider profile,
    ISocialProfileDataProvider items,
    IRewardPickupCardFactory pickupCards,
    IMediator mediator
) : IHeroStatisticCardModelFactory
{
    public IModifiedHeroStatisticCard CreateForPlayer() =>
        new HeroStatisticCardModel(profile, items, pickupCards, mediator);
}
