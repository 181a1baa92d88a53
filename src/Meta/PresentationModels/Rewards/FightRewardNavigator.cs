/*
 * Presents what a match brought: the daily quests' progress first, then the first unaccepted
 * battle order as a reward window. TryOpenBattleReward tells its caller at once whether there is
 * anything to show, but windows are queued only when the returned observable is subscribed to.
 * RewardNavigator does the queueing and accepting, while this class supplies the dialog and
 * reports which button closed it.
 */
using Pexa.Client.UI.BattleUI;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

public enum FightTRewardCloseType
{
    Default,
    PlayAgain,
}

public interface IFightRewardNavigator
{
    /// <summary>
    /// Shows the progress of the daily quests, then the reward of the match. Fires with the button that closed the
    /// reward, or at once if there is nothing to show.
    /// </summary>
    IObservable<FightTRewardCloseType> TryOpenBattleReward(out bool hasReward);
}

public sealed class FightRewardNavigator(
    RewardWindowServices services,
    IDialogDataQueue dialogs,
    IRewardInfoFactory rewardInfos,
    ICurrentRewardInfoProvider storedRewards,
    ILootStorage lootStorage,
    Lazy<INewCharacterWindowDialogFactory> newHeroWindows,
    QuestRefreshEventHandler questEvents,
    IRoundResultUIEventReceiver roundResult,
    IGlobalPendingCurrencyAnimations globalAnimations
) : RewardNavigator(services, dialogs, rewardInfos, storedRewards, lootStorage, newHeroWindows), IFightRewardNavigator
{
    Player Player => Services.State.State;
    IEnumerable<Order> BattleOrders => Player.GetUnacceptedOrders(AssetsChangeReason.BattleReward);

    public IObservable<FightTRewardCloseType> TryOpenBattleReward(out bool hasReward)
    {
        var hasQuests = Player.QuestData.GetQuests(QuestType.DAILY_QUEST).Any();
        // Having any daily quest is enough for true, even if no quest advanced and no battle order
        // is waiting.
        hasReward = hasQuests || BattleOrders.Any();

        // Deferred so that the orders are read once the quest window has closed, not when this
        // method is called.
        var reward = Observable.Defer(OpenBattleReward);
        return hasQuests ? ShowQuestProgress(questEvents.PreBattleQuestProgress).SelectMany(_ => reward) : reward;
    }

    IObservable<FightTRewardCloseType> OpenBattleReward()
    {
        var closeType = FightTRewardCloseType.Default;
        if (BattleOrders.ToList() is not [var order, ..])
            return Observable.Return(closeType);

        globalAnimations.AfterBattleHandle.ScheduleLoot(order.Delta.Loot.ToDto());
        // The lambda reads closeType only when the last window closes, so play again must be
        // raised before that. A reward made up solely of newly unlocked heroes never calls
        // CreateDialog and yields Default.
        return OpenReward(order, CreateDialog).Select(_ => closeType);

        FullScreenPopupData CreateDialog(IRewardInfo info)
        {
            var dialog = new FightRewardsDialogData(Services, info, allowPlayAgain: !roundResult.IsCoop);
            dialog
                .OnShow.Subscribe(_ =>
                    Services.PendingAnimation.Trigger(CurrencyAnimationSourceType.BeforeBattleRewardClaim)
                )
                .AddTo(dialog);
            dialog.OnPlayAgain.Subscribe(_ => closeType = FightTRewardCloseType.PlayAgain).AddTo(dialog);
            return dialog;
        }
    }
}
