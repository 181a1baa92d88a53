/*
 * Turns dialogs into streams of answers, so that the outcomes of a rating can chain them. Every
 * popup goes through Present, which creates and enqueues the dialog on subscription and removes it
 * on disposal. The buttons, or the claim callback of the bonus dialog, push the answer into the
 * stream.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Carries the answer as a callback, because this dialog isn't built from the common message with
/// buttons.
/// </summary>
public sealed class BonusRewardData(Action claim) : DialogData(backgroundClose: true)
{
    public override DialogType DialogType => DialogType.BonusReward;

    public void Claim() => claim();
}

/// <summary>
/// The popups that follow a rating. Each is opened by subscribing to it, fires once with the player's answer, and
/// closes when the subscription ends.
/// </summary>
public sealed class RateUsPopups(IDialogDataQueue dialogs)
{
    public IObservable<Unit> ThanksForRating() =>
        Present<Unit>(answer =>
            Message("rate_game_reward_popup", (Confirm(ButtonPresentationModel.BUTTON_OK), () => answer(Unit.Default)))
        );

    /// <summary>Asks for feedback. True if the player wants to contact the support.</summary>
    public IObservable<bool> LeaveFeedback() =>
        Present<bool>(answer =>
            Message(
                "rate_game_feedback_popup",
                (ButtonPresentationModel.Secondary("rate_game_feedback_popup_skip"), () => answer(false)),
                (Confirm("support"), () => answer(true))
            )
        );

    public IObservable<Unit> BonusReward() => Present<Unit>(answer => new BonusRewardData(() => answer(Unit.Default)));

    static ButtonPresentationModel Confirm(string alias) =>
        new(ButtonType.Primary, LabelModel.Alias(alias), UiKeyCommand.Confirm);

    /// <summary>
    /// The texts argument is a prefix: "rate_game_feedback_popup" leads to the aliases
    /// "rate_game_feedback_popup_header" and "rate_game_feedback_popup_description". The buttons
    /// keep the order of the choices.
    /// </summary>
    static MessagePopupData Message(string texts, params (ButtonPresentationModel Button, Action Click)[] choices)
    {
        var popup = new MessagePopupData(
            LabelModel.Alias($"{texts}_header"),
            LabelModel.Alias($"{texts}_description"),
            new PoolableButtonsPresentationModel([.. choices.Select(choice => choice.Button)])
        );
        // The click subscriptions belong to the popup and end with it.
        foreach (var (button, click) in choices)
            button.OnClick.Subscribe(_ => click()).AddTo(popup);
        return popup;
    }

    /// <summary>
    /// Take(1) ends the subscription on the first answer, which runs the cleanup and dequeues the
    /// popup. A second click therefore has no effect. The dialog is created inside Create, so each
    /// subscription gets a fresh one.
    /// </summary>
    IObservable<T> Present<T>(Func<Action<T>, DialogData> createDialog) =>
        Observable
            .Create<T>(observer =>
            {
                var popup = createDialog(observer.OnNext);
                dialogs.Enqueue(popup);
                return () => dialogs.Dequeue(popup);
            })
            .Take(1);
}
