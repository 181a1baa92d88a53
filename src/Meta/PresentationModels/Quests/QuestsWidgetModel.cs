/*
 * Feeds the lobby panel with daily quests, season progress and the buttons' actions. The streams
 * read the player's state container, and a change of the quests, of the paid pass or the end of a
 * reward animation rebuilds the whole list of labels. Clicks on the labels lead back to the
 * navigator, which opens the reward or the offer of the pass. A quest skipped for an advertisement
 * is claimed in a later rebuild, once its progress has reached the goal.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Platform.Advertising;

namespace Pexa.Meta.PresentationModels;

public sealed partial class QuestsWidgetModel(
    IReadOnlyStateContainer<Player> container,
    IMediator mediator,
    IMetaNavigator navigator,
    IDialogDataQueue dialogs,
    IQuestModelFactory labels,
    IFandraPassAggregator passBadge,
    ICharacterRenderer characterRenderer,
    IHeroRendererParamsFactory heroParams,
    IPendingCurrencyAnimation pendingAnimation,
    IAdvertisement? advertisement = null
) : IQuestsWidgetModel
{
    public const string DISABLE = "Disable";
    public const string ENABLE = "Enable";
    public const string SEASON_ALIAS = "season_number_label";

    /// <summary>
    /// Each subscriber runs ObserveQuests anew and so has its own labels and its own memory of a
    /// skipped quest.
    /// </summary>
    public IObservable<IReadOnlyList<IQuestLabelModel>> Quests =>
        Observable.Create<IReadOnlyList<IQuestLabelModel>>(ObserveQuests);

    public IObservable<IProgressBarPresentationModel> ProgressBar =>
        container.Observe(player => player.FandraPassSeason.Points).Select(BarAt);

    /// <summary>
    /// Defer evaluates the quests at the moment of subscription. The stream then gives that one
    /// answer and completes, so a later change needs a new subscription.
    /// </summary>
    public IObservable<string> QuestCompleted =>
        Observable.Defer(() => Observable.Return(IsAllDone() ? ENABLE : DISABLE));

    /// <summary>
    /// The season's change serves only as a signal; the number itself comes from a query. Invariant
    /// formatting keeps the digits independent of the player's culture.
    /// </summary>
    public IObservable<LabelModel> SeasonLabel =>
        Season
            .Select(_ => mediator.Dispatch(new FandraPassQuery.GetFandraPassVisualInfo()).SeasonNumber)
            .Select(number => LabelModel.Alias(SEASON_ALIAS, FormattableString.Invariant($"{number}")));

    public IObservable<LabelModel> LevelLabel => Season.Select(season => new LabelModel(season.Level));
    public IObservable<BadgeNotificationModel> Notification => passBadge.Model;

    /// <summary>
    /// Other sources of the animation are ignored; only a claim in the reward window counts.
    /// </summary>
    public IObservable<Unit> OnTriggerSwitch =>
        pendingAnimation
            .OnTrigger.Where(source => source == CurrencyAnimationSourceType.AfterRewardWindowClaim)
            .AsSignal();

    IObservable<FandraPassPlayerSeason> Season => container.Observe(player => player.FandraPassSeason);
    IEnumerable<Quest> DailyQuests => GetFilteredQuests(container.State.QuestData);

    public static IEnumerable<Quest> GetFilteredQuests(QuestData questData) =>
        questData.GetQuests(QuestType.DAILY_QUEST);

    public void AllQuestsClick() => navigator.ChangeModule(ModuleName.QuestsFandraPass);

    public void FandraPassClick() => navigator.ChangeModule(ModuleName.FandraPass);

    public void ClaimQuest(int id) => navigator.OpenQuestReward(id);

    /// <summary>
    /// An empty list counts as all done, because All is true when there is nothing to check.
    /// </summary>
    public bool IsAllDone() => DailyQuests.All(quest => quest.Done);

    /// <summary>
    /// Compares each set of done quests with the one before and reports the newcomers. With {1}
    /// followed by {1, 3} it emits (3, 0). The first set serves only as a baseline, so quests that
    /// were done before the subscription don't fly. The amount is 0 in every case.
    /// </summary>
    public IObservable<(int QuestId, int Amount)> TriggerFlyAnimation() =>
        container
            .Observe(player => player.QuestData)
            .Select(data => GetFilteredQuests(data).Where(quest => quest.Done).Select(quest => quest.Id).ToArray())
            .Pairwise()
            .SelectMany(done => done.New.Except(done.Old))
            .Select(id => (id, 0));

    CompositeDisposable ObserveQuests(IObserver<IReadOnlyList<IQuestLabelModel>> observer)
    {
        var subscriptions = new CompositeDisposable();
        // Lives outside Rebuild so that it survives from the click on the advertisement until the
        // rebuild that sees the finished quest.
        int? skippedQuestId = null;
        // Skip(1) drops the first value of Paid, so that only a later change of the pass causes a
        // rebuild.
        var changes = Observable.Merge(
            container.Observe(player => player.QuestData).AsSignal(),
            container.Observe(player => player.FandraPassSeason.Paid).Skip(1).AsSignal(),
            OnTriggerSwitch
        );
        // The result owns both the label subscriptions and the one to the changes, so disposing it
        // stops everything.
        return [subscriptions, changes.Subscribe(_ => Rebuild())];

        void Rebuild()
        {
            // Claims the quest that the player has skipped by watching an advertisement. This comes first, since the
            // claim may change the state, which calls this method again.
            if (skippedQuestId is { } id && DailyQuests.Any(quest => quest.Id == id && IsFinished(quest)))
            {
                // Reset before the claim: a nested call of this method then finds no id and can't
                // claim the same quest twice.
                skippedQuestId = null;
                ClaimQuest(id);
            }

            // Clear, unlike Dispose, leaves the container usable for the new labels. Without it
            // the labels of earlier rebuilds would still react to clicks.
            subscriptions.Clear();
            var questLabels = CreateLabels();
            foreach (var label in questLabels)
            {
                // Only remembers the id. The claim waits for a rebuild in which the progress meets
                // the quest's condition.
                subscriptions.Add(label.OnClaimWithAds.Subscribe(_ => skippedQuestId = label.QuestId));
                subscriptions.Add(label.OnClaim.Subscribe(_ => ClaimQuest(label.QuestId)));
                // ReloadHero is passed as a callback, since the lobby's hero has to be restored
                // after the offer of the pass.
                subscriptions.Add(label.OnClaimFandraPassNotPaid.Subscribe(_ => navigator.BuyBattlePass(ReloadHero)));
            }
            // Reverses the list in place: it was built top first, but observers receive the bottom
            // label first. The order value inside each label still counts from the top.
            questLabels.Reverse();
            observer.OnNext(questLabels);
        }
    }

    /// <summary>
    /// Creates the labels from the top of the panel to its bottom. Only the first unfinished quest can be skipped for
    /// an advertisement.
    /// </summary>
    List<IQuestLabelModel> CreateLabels()
    {
        var isPaid = container.State.FandraPassSeason.Paid;
        var canSkip = QuestModelHelper.CanClaimWithAds(mediator, container);
        var created = new List<IQuestLabelModel>();
        // OrderBy is stable, so quests with the same key keep the order of the player's data.
        // Without the pass, an unfinished premium quest (3) lands below a done free one (2); with
        // the pass it has key 1 and lands above it.
        foreach (var quest in DailyQuests.OrderBy(quest => SortKeyOf(quest, isPaid)))
        {
            // The number of labels made so far is the position of this one. Later positions are
            // capped at Fourth, so a longer list repeats that value.
            var order = (QuestLabelOrder)Math.Min(created.Count, (int)QuestLabelOrder.Fourth);
            created.Add(
                labels.CreateQuestLabelModel(
                    quest.Id,
                    quest.Progress,
                    quest.Done,
                    canSkip,
                    quest.Premium,
                    isPaid,
                    order
                )
            );
            // Stays true through finished quests and turns false after the first unfinished one.
            // For finished, unfinished, unfinished the labels get true, true, false.
            canSkip &= IsFinished(quest);
        }
        return created;
    }

    /// <summary>
    /// The sort key of a quest: unfinished quests come before done ones, except that premium quests the player can't do
    /// without the pass come after the done free quests.
    /// </summary>
    static int SortKeyOf(Quest quest, bool isPaid) =>
        quest switch
        {
            { Done: false, Premium: false } => 0,
            { Done: false } => isPaid ? 1 : 3,
            { Premium: false } => 2,
            _ => 4,
        };

    /// <summary>
    /// Compares progress with the goal and ignores the Done flag, so a quest can be finished here
    /// while Done is still false.
    /// </summary>
    bool IsFinished(Quest quest) => quest.Progress >= mediator.Dispatch(new QuestsQuery.GetQuestCondition(quest.Id));

    IProgressBarPresentationModel BarAt(int points)
    {
        var level = container.State.FandraPassSeason.Level;
        var costs = mediator.Dispatch(new FandraPassQuery.GetFandraPassLevelUpCost());
        // The goal is the cost of the next level. At the top level there is no such entry, so the
        // current level's cost is used instead.
        var goal = costs.GetValueOrDefault(level + 1, costs.GetValueOrDefault(level));
        // Surplus points are cut off: 130 points with a goal of 100 show as 100 of 100.
        return new ProgressBarPresentationModel(Math.Min(points, goal), goal, state: "Default");
    }

    /// <summary>
    /// Shows the player's own hero again. The dialog of the season pass has replaced it by the season's hero.
    /// </summary>
    void ReloadHero() =>
        characterRenderer.SetAndLoadCharacter(heroParams.Create(container.State.Formations.ActiveHeroId));
}
