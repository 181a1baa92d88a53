namespace Pexa.Meta.PresentationModels;

/// <summary>The lobby's panel of the season pass and the daily quests.</summary>
public interface IQuestsWidgetModel
{
    /// <summary>From the bottom of the panel to its top.</summary>
    IObservable<IReadOnlyList<IQuestLabelModel>> Quests { get; }
    IObservable<IProgressBarPresentationModel> ProgressBar { get; }

    /// <summary>Once: "Enable" if all quests are done, else "Disable".</summary>
    IObservable<string> QuestCompleted { get; }
    IObservable<LabelModel> SeasonLabel { get; }
    IObservable<LabelModel> LevelLabel { get; }
    IObservable<BadgeNotificationModel> Notification { get; }

    /// <summary>Once: the way to new quests, if all are done and the day still has one.</summary>
    IObservable<(ButtonModel? Ad, ButtonWithPriceModel? Price)> RefreshButtons { get; }

    /// <summary>A reward window was accepted.</summary>
    IObservable<Unit> OnTriggerSwitch { get; }

    void AllQuestsClick();
    void FandraPassClick();

    /// <summary>Each quest that is claimed from now on.</summary>
    IObservable<(int QuestId, int Amount)> TriggerFlyAnimation();
}
