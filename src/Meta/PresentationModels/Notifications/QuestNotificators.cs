namespace Pexa.Meta.PresentationModels;

/// <summary>Completed story tasks whose reward has not been claimed. The badge stays until it is.</summary>
public sealed class StoryQuestNotificator(
    BadgeNotificationIconType iconType,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator
) : CollectionNotificator(iconType), IStoryQuestNotificator
{
    protected override void OnInitialize(CompositeDisposable subscriptions) =>
        subscriptions.Add(
            state
                .Observe(player => player.QuestData)
                .Subscribe(quests => SetPossibleNotificationTargets(UnclaimedIds(quests), setAsConsumed: false))
        );

    IEnumerable<int> UnclaimedIds(QuestData quests) =>
        quests
            .GetQuests(QuestType.STORY_QUEST)
            .Where(quest => !quest.Done && BaseCompletedQuestNotificator.IsCompleted(quest, mediator))
            .Select(quest => quest.Id);
}

/// <summary>
/// New quests of one type that match a predicate. Quests that match when this first runs count as seen.
/// </summary>
public abstract class BaseQuestNotificator(
    INotificationsKeyValueStorage storage,
    IReadOnlyStateContainer<Player> state,
    BadgeNotificationIconType iconType,
    QuestType questType,
    Func<Quest, bool> predicate
) : PersistentCollectionNotificator(storage, iconType)
{
    protected override void OnInitialize(CompositeDisposable subscriptions) =>
        subscriptions.Add(
            state
                .Observe(player => player.QuestData)
                .Subscribe(quests =>
                    SetPossibleNotificationTargets(
                        quests.GetQuests(questType).Where(predicate).Select(quest => quest.Id),
                        setAsConsumed: true
                    )
                )
        );
}

public class BaseNewQuestNotificator(
    INotificationsKeyValueStorage storage,
    IReadOnlyStateContainer<Player> state,
    BadgeNotificationIconType iconType,
    QuestType questType
) : BaseQuestNotificator(storage, state, iconType, questType, quest => !quest.Done)
{
    protected override NotificatorKey GetValueKey => NotificatorKey.NewQuest;
}

public class BaseCompletedQuestNotificator(
    INotificationsKeyValueStorage storage,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    BadgeNotificationIconType iconType,
    QuestType questType
) : BaseQuestNotificator(storage, state, iconType, questType, quest => IsCompleted(quest, mediator))
{
    protected override NotificatorKey GetValueKey => NotificatorKey.CompletedQuest;

    internal static bool IsCompleted(Quest quest, IMediator mediator) =>
        quest.Progress >= mediator.Dispatch(new QuestsQuery.GetQuestCondition(quest.Id));
}
