/*
 * Fills the gacha details dialog from the data bound to it: background, art, name, prizes, rules
 * and timer. SetDependency has to run before the first binding, because the prize list is built
 * with the size provider stored there.
 */
namespace Pexa.Meta.Presenters.Modules.Gacha;

public sealed class GachaDetailsPopupControl : StaticDialogControl<GachaDetailsDialogData>
{
    IItemSizeProvider _sizes = null!;

    public LabelControl Header { get; set; } = null!;
    public RecycleCollectionControl Elements { get; set; } = null!;
    public CommonCollectionControl Rules { get; set; } = null!;
    public TimerLabelControl Timer { get; set; } = null!;
    public ExtendedImage Machine { get; set; } = null!;
    public Ground Ground { get; set; } = null!;

    public void SetDependency(IItemSizeProvider sizes) => _sizes = sizes;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Ground.SetColor(DialogModel.BackGroundGradientColor);
        Machine.LoadSpriteByPathAndActive(DialogModel.ArtImagePath);
        Header.SetBindingAndSetActive(DialogModel.NameLabel);
        // The prizes are copied into a fresh collection on each update, and keepPosition false
        // means a rebinding does not ask to keep the list where it was.
        Elements.SetBinding(
            new RecycleCollectionPresentationModel([.. DialogModel.Prizes], keepPosition: false, _sizes)
        );
        Rules.SetBinding(DialogModel.Rules);
        Timer.SetBindingAndSetActive(DialogModel.TimerLabel);
    }
}
