/*
 * Binds a rank's cell on the roadmap to its model. The cell's form and its reward are set once per
 * binding, while the labels, claim state, button and highlight follow the model's streams. Those
 * subscriptions go into modelBindings, because the cell is pooled and can be given another model.
 * The reward is a control of its own, bound through Reward.
 */
using Pexa.Meta.Presenters.Helpers;

namespace Pexa.Meta.Presenters.Roadmap;

/// <summary>Marks the beginning of a rank on the roadmap, and shows the hero that comes with the rank.</summary>
public sealed class OrtellPathMilestoneRankControl : PoolableBaseControl<IRoadmapMilestoneRankPresentationModel>
{
    /// <summary>
    /// Set from MilestoneState once per binding, unlike RankState, which can change while the cell
    /// is shown.
    /// </summary>
    [States(
        RoadmapMilestoneRankPresentationModel.DEFAULT_STATE,
        NewbieRoadmapMilestoneRankPresentationModel.NEWBIE_STATE
    )]
    public StateSwitcher Switcher { get; set; } = null!;

    [States(RoadmapMilestoneRankPresentationModel.DEFAULT_STATE, RoadmapMilestoneRankPresentationModel.CLAIMED_STATE)]
    public StateSwitcher RankState { get; set; } = null!;
    public OrtellPathMilestoneRankRewardControl Reward { get; set; } = null!;

    /// <summary>Labels of the rank, one for each form that the cell can have.</summary>
    public RoadmapRankLabelControl[] RankLabels { get; set; } = [];
    public SceneObject Highlight { get; set; } = null!;
    public Button Claim { get; set; } = null!;
    public PromptButtonsSwitcher PromptButtonsSwitcher { get; set; } = null!;

    protected override void OnModelUpdate(
        IRoadmapMilestoneRankPresentationModel model,
        CompositeDisposable modelBindings
    )
    {
        Switcher.SwitchState(model.MilestoneState);
        Reward.SetBindingAndSetActive(model.RewardPresentationModel);
        // The labels of all forms get each update, so the loop needn't know which form is current.
        foreach (var label in RankLabels)
            modelBindings.Add(model.RankLabelModel.Subscribe(label.SetBinding));
        modelBindings.Add(model.RankState.Subscribe(state => RankState.SwitchState(state)));
        // A click only reaches the model. The button and the claim state change when ShowButton
        // and RankState emit.
        modelBindings.Add(Claim.Clicked.Subscribe(_ => model.Click()));
        modelBindings.Add(model.ShowButton.Subscribe(isShown => Claim.Object.Active = isShown));
        modelBindings.Add(
            model.IsHighlighted.Subscribe(isHighlighted =>
            {
                Highlight.Active = isHighlighted;
                PromptButtonsSwitcher.Switch(isHighlighted);
            })
        );
    }
}

/// <summary>
/// Hands the hero's picture, name, rarity and gradient to their parts when the model is bound, and
/// adds nothing to modelBindings itself.
/// </summary>
public sealed class OrtellPathMilestoneRankRewardControl : BaseControl<OrtellPathMilestoneRankRewardPresentationModel>
{
    public GradientEffect Lightning { get; set; } = null!;
    public ExtendedImage Hero { get; set; } = null!;
    public LabelControl HeroName { get; set; } = null!;
    public RarityLabelControl Rarity { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        BindingHelper.BindGradient(Lightning, Model.LightningGradient);
        Hero.LoadSpriteByPathOrDisable(Model.Image);
        HeroName.SetBinding(Model.RewardLabel);
        Rarity.SetBinding(Model.RarityId);
    }
}
