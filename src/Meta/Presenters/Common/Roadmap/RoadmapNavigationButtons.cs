using Pexa.Meta.Presenters.Rewards;

namespace Pexa.Meta.Presenters.Common;

/// <summary>At the edge of a track; it leads to something out of sight.</summary>
public class RoadmapNavigationButtonControl : BaseControl<IRoadmapNavigationButtonPresentationModel>
{
    public Button Button { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(Button.Clicked.Subscribe(_ => Model.Click()));
}

/// <summary>Shows the reward that waits there.</summary>
public sealed class RoadmapNavigationRewardButtonControl : RoadmapNavigationButtonControl
{
    public RewardControl Reward { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        if (Model is IRoadmapNavigationRewardButtonPresentationModel button)
            Reward.SetBinding(button.RewardModel);
        else
            Log.Error(
                "Attempt to bind not a IRoadmapNavigationRewardButtonPresentationModel, check if this is intended",
                this
            );
    }
}
