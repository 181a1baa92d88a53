using Pexa.Meta.Presenters.Rewards;

namespace Pexa.Meta.Presenters.Common;

/// <summary>A button at the edge of a track that leads to something out of sight.</summary>
public class RoadmapNavigationButtonControl : BaseControl<IRoadmapNavigationButtonPresentationModel>
{
    public Button Button { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(Button.Clicked.Subscribe(_ => Model.Click()));
}

/// <summary>A button at the edge of a track that shows the reward to which it leads.</summary>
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
