using Pexa.Meta.Models;

namespace Pexa.Meta.PresentationModels;

public partial class RewardsDialogData
{
    readonly IReadOnlyDictionary<int, int>? _prevQuestProgress;
    readonly IReadOnlyDictionary<int, int>? _currentQuestProgress;

    /// <param name="previousProgress">
    /// The progress before the match, by quest id. A quest that isn't listed has made no progress.
    /// </param>
    /// <param name="currentProgress">Replaces the player's real progress, to test the window.</param>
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

    /// <summary>The points of the season pass; null if the window shows a reward.</summary>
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

    /// <summary>The daily quests. A quest that was completed in the match is claimed while its row animates.</summary>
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
            observer.OnNext(CreateList(sections));
            return subscriptions;
        });

    void ClaimQuest(int id)
    {
        // In a test with made-up progress the server would refuse the claim.
        if (_currentQuestProgress != null)
            return;

        // The rows are animated again when the window reopens after a more important one, so the quest may be claimed
        // already.
        if (Player.QuestData.HasQuest(id) && !Player.IsQuestClaimed(id))
            Mediator.Dispatch(new QuestsCommand.ClaimReward(id, LootStorageType.Queue)).Subscribe();
    }
}
