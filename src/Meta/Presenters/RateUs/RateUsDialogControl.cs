using Pexa.Utils.Reactive;

namespace Pexa.Meta.Presenters.RateUs;

/// <summary>
/// Asks the player to rate the game with stars, for a reward or without one. The dialog never closes itself.
/// </summary>
public sealed class RateUsDialogControl : BaseDialogControl<RateUsData>
{
    const string WithReward = "WithReward",
        Common = "Common";

    [States(WithReward, Common)]
    public StateSwitcher Switcher { get; set; } = null!;
    public RateUsDialogStylePreset CommonPreset { get; set; } = null!;
    public RateUsDialogStylePreset WithRewardPreset { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        DialogModel.Requested = true;
        var (state, preset) = DialogModel.RequestMatch(
            () => (WithReward, WithRewardPreset),
            () => (Common, CommonPreset)
        );
        Switcher.SwitchState(state);

        modelBindings.Add(preset.SubmissionOption.StarSelected.Subscribe(stars => DialogModel.Stars = stars));
        preset.Later.Interactable = true;
        modelBindings.Add(preset.Later.OneShotClicked().Subscribe(_ => DialogModel.AskLater()));
    }
}

public sealed class RateUsDialogStylePreset : SceneBehaviour
{
    public RateUsSubmissionBehaviour SubmissionOption { get; set; } = null!;
    public Button Later { get; set; } = null!;
}

public sealed class BonusRewardDialogControl : BaseDialogControl<BonusRewardData>
{
    public Button Claim { get; set; } = null!;
    public RateUsRewardView Reward { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Reward.Object.Active = true;
        Claim.Interactable = true;
        modelBindings.Add(Claim.OneShotClicked().Subscribe(_ => DialogModel.Claim()));
    }
}
