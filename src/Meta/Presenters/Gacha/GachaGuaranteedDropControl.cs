/*
 * Draws the progress towards a guaranteed drop and the row of its milestones. The milestone views
 * are pooled, and each puts its switcher into the state its model holds.
 */
using Pexa.Meta.Platform;

namespace Pexa.Meta.Presenters.Modules.Gacha;

public sealed class GachaGuaranteedDropControl : BaseControl<GachaGuaranteedDropPresentationModel>
{
    public CommonCollectionControl Milestones { get; set; } = null!;
    public PexaTextWrapper Progress { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // The text is made once per binding, so a change of either value shows up only when a
        // model is bound again.
        Progress.Text = FixedStringExtensions.CreateProgress(Model.CurrentValue, Model.TargetValue).ToString();
        Milestones.SetBinding(Model.Milestones);
    }
}

public sealed class GachaMilestoneControl : PoolableBaseControl<GachaMilestonePresentationModel>
{
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(GachaMilestonePresentationModel model, CompositeDisposable modelBindings) =>
        Switcher.SwitchState(model.State);
}
