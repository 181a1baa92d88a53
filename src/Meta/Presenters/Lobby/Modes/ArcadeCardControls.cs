/*
 * Fills two parts of the arcade card: the details control shows the current sub-mode with a
 * countdown to the next one, and the reward control shows either the prize or a note that it has
 * been claimed. The details control redraws whenever the model calls Show through SetupGameMode.
 * The reward control reads its model once per binding, so a change of the claim shows up only
 * after it is bound again.
 */
using Kestro.Localization;

namespace Pexa.Meta.Presenters.Lobby;

/// <summary>Shows which mode the arcade plays, and for how much longer.</summary>
public sealed class ChooseArcadeModeCardDetailsControl : BaseControl<IArcadeModeCardDetailsPresentationModel>
{
    const string TimeAlias = "arcade_mode_time_to_next_game_mode";

    public TimerLabelControl Timer { get; set; } = null!;
    public PexaTextWrapper SubModeName { get; set; } = null!;
    public PexaTextWrapper SubModeDescription { get; set; } = null!;

    TimerLabel.TimeFormatter _timeLeft = null!;

    /// <summary>
    /// Must run before the control is bound, because Show passes this delegate to the timer. The
    /// alias is resolved anew on each call, with the formatted span as its argument.
    /// </summary>
    public void SetDependency(TimeFormatters formatters, ILocalizationProvider localization) =>
        _timeLeft = span => LabelModel.Alias(TimeAlias, formatters.Default(span)).Resolve(localization);

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(Model.SetupGameMode(Show));

    void Show(ArcadeModeInfo info)
    {
        Timer.SetCustomFormatter(_timeLeft);
        Timer.SetBinding(new TimerLabelModel(info.TimeWhenWillBeNextMode));
        SubModeName.SetAlias(info.CurrentModeNameAlias);
        SubModeDescription.SetAlias(info.CurrentModeLongDescriptionAlias);
    }
}

public sealed class ChooseArcadeModeCardRewardControl : BaseControl<IArcadeModeCardRewardPresentationModel>
{
    const string Claimed = "Claimed",
        Available = "Available";

    public CurrencyControl Prize { get; set; } = null!;
    public PexaTextWrapper Note { get; set; } = null!;

    [States(Claimed, Available)]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var isClaimed = Model.RewardClaimed;
        Switcher.SwitchState(isClaimed ? Claimed : Available);
        Note.SetAlias(
            isClaimed ? "arcade_mode_card_panel_claimed_message" : "arcade_mode_card_panel_available_message"
        );
        // The reward is read from the model only while it can still be claimed.
        if (!isClaimed)
            Prize.SetBinding(Model.Reward);
    }
}
