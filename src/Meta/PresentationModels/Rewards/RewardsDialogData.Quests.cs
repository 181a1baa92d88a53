using Pexa.Meta.Models;

namespace Pexa.Meta.PresentationModels;

public partial class RewardsDialogData
{
    readonly IReadOnlyDictionary<int, int>? _prevQuestProgress;
    readonly IReadOnlyDictionary<int, int>? _currentQuestProgress;

    /// <param name="previousProgress">By quest; one that is not listed has not moved.</param>
    /// <param name="currentProgress">Stands for the player's own, to try the window out.</param>
    public RewardsDialogData(
        RewardWindowServices services,
        IReadOnlyDictionary<int, int> previousProgress,
        IReadOnlyDictionary<int, int>? currentProgress = null
    )
    {
        _services = services;
        _prevQuestProgress = previousProgress;
        _currentQuestProgress = currentProgress;
    }

    /// <summary>Null in the window of a reward.</summary>
    public IObservable<IFandraPassWidgetModel?> FandraPassWidget =>
        Observable.Return(
            _rewardInfo == null
                ? new CoreFandraPassWidgetModel(
                    _services.State,
                    Mediator,
                    _services.PendingAnimation,
                    Player.FandraPassSeason.Points
                )
                : null
        );

    /// <summary>A quest that the match has finished is claimed while its row shows that.</summary>
    public IObservable<RecycleCollectionPresentationModel> QuestCollectionModel =>
        Observable.Create<RecycleCollectionPresentationModel>(observer =>
        {
            var subscriptions = new CompositeDisposable();
            if (_prevQuestProgress == null)
                return subscriptions;

            var sections = new List<QuestSectionModel>();
            foreach (var quest in Player.QuestData.GetQuests(QuestType.DAILY_QUEST))
            {
                if (quest.Premium && !Player.FandraPassSeason.Paid)
                    continue;

                var current = _currentQuestProgress?[quest.Id] ?? quest.Progress;
                var previous = _prevQuestProgress.GetValueOrDefault(quest.Id, current);
                var row = _services.Quests.CreatePostCombatQuestLabelModel(quest.Id, previous, current, quest.Premium);
                subscriptions.Add(row.OnAnimateClaim.Subscribe(_ => ClaimQuest(row.QuestId)));

                var section = new QuestSectionModel();
                section.Add(row);
                sections.Add(section);
            }
            observer.OnNext(ListOf(sections));
            return subscriptions;
        });

    void ClaimQuest(int id)
    {
        // The server knows nothing of invented progress, and would refuse the claim.
        if (_currentQuestProgress != null)
            return;

        // The rows play again when the window comes back after a more important one.
        if (Player.QuestData.HasQuest(id) && !Player.IsQuestClaimed(id))
            Mediator.Dispatch(new QuestsCommand.ClaimReward(id, LootStorageType.Queue)).Subscribe();
    }
}
