namespace Pexa.Meta.PresentationModels;

/// <summary>The lobby's panel with the season pass and the daily quests.</summary>
public interface IQuestsWidgetModel
{
    /// <summary>The quests, in order from the bottom of the panel to its top.</summary>
    IObservable<IReadOnlyList<IQuestLabelModel>> Quests { get; }
    IObservable<IProgressBarPresentationModel> ProgressBar { get; }

    /// <summary>"Enable" if all quests are done at the moment of subscription, else "Disable".</summary>
    IObservable<string> QuestCompleted { get; }
    IObservable<LabelModel> SeasonLabel { get; }
    IObservable<LabelModel> LevelLabel { get; }
    IObservable<BadgeNotificationModel> Notification { get; }

    /// <summary>
    /// The button that gets new quests, for an advertisement or for currency. Both are null unless all quests are done
    /// and the daily limit allows it. Determined once, on subscription.
    /// </summary>
    IObservable<(ButtonModel? Ad, ButtonWithPriceModel? Price)> RefreshButtons { get; }

    /// <summary>Fires when the player has accepted a reward window.</summary>
    IObservable<Unit> OnTriggerSwitch { get; }

    void AllQuestsClick();
    void FandraPassClick();

    /// <summary>Fires for each quest that is claimed after the subscription.</summary>
    IObservable<(int QuestId, int Amount)> TriggerFlyAnimation();
}
