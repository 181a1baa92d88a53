using Pexa.Meta.Presenters.Roadmap;

namespace Pexa.Meta.Presenters.Rewards;

/// <summary>Shows the player's rank, with a bar that rises as style points arrive.</summary>
public sealed class LevelUpWidgetControl : BaseControl<LevelUpWidgetModel>
{
    public ProgressBarControl Progress { get; set; } = null!;
    public RoadmapRankLabelControl Rank { get; set; } = null!;
    public FlyableControl Flyable { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Flyable.SetBindingAndSetActive(Model.StylePointModel);
        modelBindings.Add(Model.ObserveStylePoints.Subscribe(Show));
    }

    void Show(int total)
    {
        var (previous, levelCost, nextCost) = Model.GetRewardValue();
        var isLastLevel = nextCost == 0;
        Progress.SetBinding(
            new ProgressBarWithAnimationPresentationModel(
                startAnimationValue: previous,
                currentValue: total,
                maxValue: isLastLevel ? total : nextCost,
                realMaxValue: isLastLevel ? levelCost : 0,
                minValue: levelCost
            )
            {
                // The label stands still until the points have flown to the bar.
                LabelValue = previous,
            }
        );
        Model.CachePrevStylePoints(total);
        Rank.SetBinding(Model.GetRankLabel());
    }
}
