using Pexa.Meta.Models.Profile;

namespace Pexa.Meta.PresentationModels;

/// <summary>A player's visiting card. What is no stream is read when a view binds it.</summary>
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

    /// <summary>His toys, one at a time; null when there is none.</summary>
    IObservable<IPickupCardPresentationModel?> Pickup { get; }

    /// <summary>The toy that is being replaced.</summary>
    IObservable<IPickupCardPresentationModel?> SecondaryPickup { get; }
    IObservable<Unit> OnAnimatePickup { get; }
    void ScrollPickups();
}

/// <summary>A card on which other items can be tried.</summary>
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
