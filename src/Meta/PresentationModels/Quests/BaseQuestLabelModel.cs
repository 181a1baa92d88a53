/*
 * Shared base of the quest labels in the lobby and after a match. Text, goal and reward are not
 * stored: each read of a property sends a query through the mediator. Subclasses hold the progress
 * and the state, draw them with BarAt, and decide when to subscribe to OfferSkip, which runs the
 * path from button to video to confirmed skip.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Platform.Advertising;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Reads a quest's text, goal and reward from the rules, and lets the player skip the quest by watching an
/// advertisement.
/// </summary>
public abstract class BaseQuestLabelModel(
    int questId,
    IMediator mediator,
    ILocalizationProvider localization,
    IAdvertisement? advertisement
) : IPoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.QuestLobbyLabel;
    public int QuestId => questId;
    public LabelModel? RubyReward => AmountOf(CurrencyConstants.RUBY);
    public LabelModel? CoinReward => AmountOf(CurrencyConstants.GOLD);
    public int FandraPassPointsCount => Reward?.GetPoints(RoadmapType.RM_FANDRA_PASS) ?? 0;
    /// <summary>
    /// Null for zero points, so that no reward of 0 is shown.
    /// </summary>
    public LabelModel? FandraPassPointsReward => FandraPassPointsCount is > 0 and var points ? new(points) : null;

    public LabelModel? Description =>
        LabelModel.FromLabelWithPlaceholderModel(
            mediator.Dispatch(new QuestsQuery.GetQuestDescription(questId)),
            localization
        );

    /// <summary>The progress at which the quest is completed.</summary>
    protected int Condition => mediator.Dispatch(new QuestsQuery.GetQuestCondition(questId));

    pexaDTO.Loot? Reward => mediator.Dispatch(new QuestsQuery.GetQuestVisualReward(questId))?.Loot;

    /// <summary>
    /// Progress beyond the goal is capped: 7 of 5 gives a full bar of 5 of 5.
    /// </summary>
    protected IProgressBarPresentationModel BarAt(int progress) =>
        new ProgressBarPresentationModel(Math.Min(progress, Condition), Condition, state: "Default");

    /// <summary>
    /// Each subscription creates its own button, and disposing it stops listening for clicks.
    /// Without an advertisement it emits null and stays open. The callbacks mark two moments:
    /// onWatched runs after the video but before the skip is confirmed, onConfirmed when the
    /// confirmation arrives.
    /// </summary>
    protected IObservable<IButtonModel?> OfferSkip(Action? onWatched = null, Action? onConfirmed = null) =>
        Observable.Create<IButtonModel?>(observer =>
        {
            if (advertisement == null)
            {
                observer.OnNext(null);
                return Disposable.Empty;
            }

            var button = new ButtonModel(alias: "skip_with_ads");
            observer.OnNext(button);
            return advertisement
                .ShowVideoOn(button.OnClick, AdPlace.AdQuestSkip)
                .Subscribe(_ =>
                {
                    onWatched?.Invoke();
                    // This subscription is not part of the returned one, so a confirmation under
                    // way still finishes if the button goes away in the meantime.
                    ConfirmSkip().Subscribe(_ => onConfirmed?.Invoke());
                });
        });

    IObservable<Unit> ConfirmSkip()
    {
        // The loot is generated first because the confirmation command carries it along with the
        // quest's id.
        var loot = mediator.Dispatch(new AdvertisementQuery.GenerateAdvertisingLoot(AdPlace.AdQuestSkip));
        return mediator.Dispatch(
            new AdvertisementCommand.ConfirmAdvertisement(AdPlace.AdQuestSkip, loot, LootStorageType.Queue, questId)
        );
    }

    /// <summary>
    /// Takes the first entry of the given type and does not add up several: entries of 10 and 5
    /// give 10. Null if there is no reward at all.
    /// </summary>
    LabelModel? AmountOf(int type) =>
        Reward?.Currencies.FirstOrDefault(currency => currency.Type == type) is { } found
            ? new((int)found.Amount)
            : null;
}
