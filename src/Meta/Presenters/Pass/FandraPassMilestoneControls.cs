/*
 * Binds two kinds of cells of the pass: a level with a premium and a free reward, and a loot box
 * with a description and a timer. Both are pooled, so one cell shows different milestones in turn.
 * Rewards are bound directly and have to be released in OnUnbind, while subscriptions to the
 * model's streams end with modelBindings.
 */
namespace Pexa.Meta.Presenters.Pass;

public sealed class FandraPassDoubleRewardMilestoneControl
    : PoolableBaseControl<IFandraPassDoubleRewardMilestonePresentationModel>
{
    public PexaTextWrapper Level { get; set; } = null!;
    public FandraPassRoadmapRewardControl Premium { get; set; } = null!;
    public FandraPassRoadmapRewardControl Free { get; set; } = null!;

    [States(
        FandraPassDoubleRewardMilestonePresentationModel.ACTIVE,
        FandraPassDoubleRewardMilestonePresentationModel.INACTIVE
    )]
    public StateSwitcher Number { get; set; } = null!;

    protected override void OnModelUpdate(
        IFandraPassDoubleRewardMilestonePresentationModel model,
        CompositeDisposable modelBindings
    )
    {
        Premium.SetBinding(model.PremiumReward);
        Free.SetBinding(model.FreeReward);
        // The level is read once per binding, while NumberState can switch the look of the number
        // for as long as the cell is bound.
        Level.Set(model.Level);
        modelBindings.Add(model.NumberState.Subscribe(Number.SwitchState));
    }

    /// <summary>
    /// Unbinds the rewards. Otherwise they would show the old level once more when the cell is taken from its pool.
    /// </summary>
    protected override void OnUnbind()
    {
        Premium.Unbind();
        Free.Unbind();
    }
}

public sealed class FandraPassLootBoxMilestoneControl
    : PoolableBaseControl<IFandraPassLootBoxMilestonePresentationModel>
{
    public FandraPassLootBoxRewardControl Chest { get; set; } = null!;
    public TimerLabelControl Timer { get; set; } = null!;
    public LabelControl Description { get; set; } = null!;

    protected override void OnModelUpdate(
        IFandraPassLootBoxMilestonePresentationModel model,
        CompositeDisposable modelBindings
    )
    {
        Chest.SetBinding(model.Reward);
        // Description and timer come through separate streams, so either can change without the
        // other.
        modelBindings.Add(model.DescriptionLabel.Subscribe(Description.SetBindingAndSetActive));
        modelBindings.Add(model.TimerLabel.Subscribe(Timer.SetBindingAndSetActive));
    }

    /// <summary>
    /// Releases the chest for the same reason as the rewards of the other cell: the pool may hand
    /// this one out for a different milestone.
    /// </summary>
    protected override void OnUnbind() => Chest.Unbind();
}
