/*
 * Shows the title row of a gacha from its model. Roll limit and debug info are optional views:
 * where a layout leaves them null, their bindings are skipped and the rest still works.
 */
namespace Pexa.Meta.Presenters.Modules.Gacha;

public sealed class GachaDetailsTitleControl : BaseControl<IGachaDetailsTitlePresentationModel>
{
    public LabelControl Title { get; set; } = null!;
    public TimerLabelControl Timer { get; set; } = null!;
    public LabelControl? RollLimit { get; set; }
    public DebugInfoControl? DebugInfo { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Title.SetBindingAndSetActive(Model.TitleLabel);
        Timer.SetBindingAndSetActive(Model.TimerLabel);
        RollLimit?.SetBindingAndSetActive(Model.RollLimitLabel);
        DebugInfo?.SetBinding(Model.GachaId);
    }
}
