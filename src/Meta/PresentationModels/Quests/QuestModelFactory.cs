/*
 * Builds the quest labels and passes the shared services on to them, so callers supply only the
 * data of the quest. Labels for the widget and labels shown after combat are separate classes
 * behind one interface. The helper at the end tells whether a quest may be skipped for an
 * advertisement, and its answer is meant for the canClaimWithAds argument.
 */
using Pexa.Meta.Platform.Advertising;

namespace Pexa.Meta.PresentationModels;

public interface IQuestModelFactory
{
    IQuestLabelModel CreateQuestLabelModel(
        int id,
        int progress,
        bool done,
        bool canClaimWithAds,
        bool isPremium,
        bool isPremiumPaid,
        QuestLabelOrder order
    );
    IQuestLabelModel CreatePostCombatQuestLabelModel(int id, int prevProgress, int currentProgress, bool isPremium);
}

/// <summary>
/// The advertisement service is optional. A null is handed on to the labels as it is.
/// </summary>
public sealed class QuestModelFactory(
    IMediator mediator,
    ILocalizationProvider localization,
    IPendingCurrencyAnimation pendingAnimation,
    IAdvertisement? advertisement = null
) : IQuestModelFactory
{
    public IQuestLabelModel CreateQuestLabelModel(
        int id,
        int progress,
        bool done,
        bool canClaimWithAds,
        bool isPremium,
        bool isPremiumPaid,
        QuestLabelOrder order
    )
    {
        // Whether the pass is paid matters only for a premium quest: a free quest gets Default
        // even when isPremiumPaid is true.
        var premium =
            !isPremium ? QuestLabelPremium.Default
            : isPremiumPaid ? QuestLabelPremium.PremiumPaid
            : QuestLabelPremium.PremiumUnpaid;
        return new QuestLabelModel(
            id,
            progress,
            done,
            canClaimWithAds,
            premium,
            order,
            mediator,
            localization,
            advertisement,
            pendingAnimation
        );
    }

    public IQuestLabelModel CreatePostCombatQuestLabelModel(
        int id,
        int prevProgress,
        int currentProgress,
        bool isPremium
    ) =>
        new PostCombatQuestLabelModel(
            id,
            prevProgress,
            currentProgress,
            isPremium,
            mediator,
            localization,
            advertisement
        );
}

public static class QuestModelHelper
{
    /// <summary>
    /// Asks about the placement for skipping a quest, which is a different one from the placement
    /// that refreshes the whole list.
    /// </summary>
    public static bool CanClaimWithAds(IMediator mediator, IReadOnlyStateContainer<Player> container) =>
        mediator.CanWatchAd(container.State, pexaDTO.AdPlace.AdQuestSkip);
}
