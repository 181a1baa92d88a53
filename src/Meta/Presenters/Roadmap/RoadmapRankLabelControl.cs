/*
 * Fills the icon, title and points label from the model each time it updates; a part that is left
 * unassigned is skipped.
 */
namespace Pexa.Meta.Presenters.Roadmap;

public sealed class RoadmapRankLabelControl : BaseControl<IRoadmapRankLabelPresentationModel>
{
    public ExtendedImage? Icon { get; set; }
    public LabelControl? Title { get; set; }
    public LabelControl? PointsCount { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Icon?.LoadSpriteByPath(Model.Icon);
        Title?.SetBindingAndSetActive(Model.NameLabel);
        PointsCount?.SetBindingAndSetActive(Model.PointsCountLabel);
    }
}
